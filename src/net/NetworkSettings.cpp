#include "net/NetworkSettings.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/keeping/KeptFile.h"

namespace Corvane::Falvora::Services {

void NetworkSettings::Describe(Type<NetworkSettings>& type) {
    using Self = NetworkSettings;
    type.Fields<&Self::ProductionProxies, &Self::DevelopmentProxies>();
    type.Fields<&Self::GatewayCertificate, &Self::ConnectTimeLimit, &Self::ProfileTimeLimit,
                &Self::PurchaseTimeLimit>();
}

std::string NetworkSettings::ReadGatewayCertificate() const {
    if (GatewayCertificate.empty()) return {};
    std::filesystem::path file = UserDataFolder() / GatewayCertificate;  // a full path stays as it is
    auto certificate = ReadFile(file);
    if (!certificate) Log::Warning("The gateway's certificate can't be read: " + file.string());
    return certificate.value_or("");
}

}  // namespace Corvane::Falvora::Services
