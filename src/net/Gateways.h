#pragma once

#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "core/settings/CoreSettings.h"
#include "net/NetworkSettings.h"

namespace Corvane::Falvora::Services {

/// A region's entrance to everything that is asked over HTTPS.
struct Gateway {
    static const Gateway Empty;

    bool IsTesting() const { return Code == "TEST"; }
    bool IsDevelopment() const { return Code == "DEV"; }
    bool operator==(const Gateway&) const = default;

    std::string Code;
    std::string Address;  // without "https://"; paths are appended to it
};

namespace ProxyGate {

/// Where this build asks for the address book; one of several proxies by chance.
std::string GetServerApiAddress(const NetworkSettings& settings, ServerOption buildOption,
                                const std::string& buildVersion);

}  // namespace ProxyGate

/// The address book of regional gateways, and which of them serves this run: the player's choice, or else the one that
/// the proxy recommends.
class Gateways {
public:
    Gateways();

    /// Takes the proxy's answer. Throws, and changes nothing, if there is no gateway to be found in it.
    void SetAdressBook(const std::string& jsonString);

    /// Empty until there is an address book.
    const Gateway& Current() const { return _current; }
    const Gateway& Recommended() const { return _recommended; }
    const std::vector<Gateway>& Array() const { return _array; }
    const std::string& GatewayCode() const { return _current.Code; }
    bool IsGatewayInitialized() const { return _current != Gateway::Empty; }

    /// The player's choice as it was when this run began.
    const std::string& CachedGatewayCode() const { return _cachedCode; }
    bool IsGatewayCached() const;
    bool IsCacheValid() const;

    /// From the application's next start on. The sign-in is not valid there.
    static void PrepareNewGateway(const Gateway& gateway);
    static void DropCache();

private:
    const Gateway* Find(const std::string& code) const;

    Gateway _current;
    Gateway _recommended;
    std::vector<Gateway> _array;
    std::string _cachedCode;
};

}  // namespace Corvane::Falvora::Services
