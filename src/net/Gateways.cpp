#include "net/Gateways.h"

#include <algorithm>

#include "core/settings/PlayerPreferences.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "net/signin/AuthenticationCache.h"

namespace Corvane::Falvora::Services {

const Gateway Gateway::Empty;

static const std::string& ChooseProxy(const NetworkSettings& settings, ServerOption buildOption) {
    switch (buildOption) {
        case ServerOption::Production:
            return Random::Shared().Element(settings.ProductionProxies);
        case ServerOption::Development:
            if (!settings.DevelopmentProxies.empty()) return settings.DevelopmentProxies.front();
            throw InvalidOperationError("No proxy is set for development");
    }
    throw ArgumentError("Unknown server option: " + EnumToText(buildOption));
}

std::string ProxyGate::GetServerApiAddress(const NetworkSettings& settings, ServerOption buildOption,
                                           const std::string& buildVersion) {
    return ChooseProxy(settings, buildOption) + "google?version=" + buildVersion;
}

Gateways::Gateways() {
    auto& preferences = World::Need<Preferences>();
    _cachedCode = preferences.GetString(PlayerPreferences::GATEWAY);
    preferences.Delete(PlayerPreferences::GATEWAYS_CACHE);
}

void Gateways::SetAdressBook(const std::string& jsonString) {
    Json answer = Json::Parse(jsonString);
    if (!answer.Has("domain") || !answer.Has("list")) throw InvalidOperationError("Gateway data is currupted");
    std::string domain = answer["domain"].Text();
    const Json& list = answer["list"];
    if (!list.IsObject()) throw InvalidCastError("The list of gateways is no JSON object");
    if (list.Count() == 0) throw InvalidOperationError("no data in adress book");

    _array.clear();
    for (const auto& [code, address] : list.Members()) {
        Gateway gateway{code, address.Text()};
        if (gateway.Address == domain) _recommended = gateway;
        _array.push_back(std::move(gateway));
    }

    if (IsCacheValid()) {
        _current = *Find(_cachedCode);
    } else {
        _current = _recommended;
        PrepareNewGateway(_recommended);
    }
}

bool Gateways::IsGatewayCached() const {
    return World::Need<Preferences>().Has(PlayerPreferences::GATEWAY);
}

bool Gateways::IsCacheValid() const {
    return IsGatewayCached() && Find(_cachedCode);
}

const Gateway* Gateways::Find(const std::string& code) const {
    auto found = std::ranges::find(_array, code, &Gateway::Code);
    return found == _array.end() ? nullptr : &*found;
}

void Gateways::PrepareNewGateway(const Gateway& gateway) {
    AuthenticationCache::Drop();
    World::Need<Preferences>().SetString(PlayerPreferences::GATEWAY, gateway.Code);
}

void Gateways::DropCache() {
    World::Need<Preferences>().Delete(PlayerPreferences::GATEWAY);
    World::Need<Preferences>().Delete(PlayerPreferences::GATEWAYS_CACHE);
}

}  // namespace Corvane::Falvora::Services
