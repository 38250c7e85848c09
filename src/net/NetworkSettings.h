#pragma once

#include <string>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Services {

/// Where the servers are, authored in "settings/Network". As it stands here, the server of this machine.
struct NetworkSettings {
    static void Describe(Type<NetworkSettings>& type);

    /// Whom the game asks for the address book of gateways: addresses that end in "/".
    std::vector<std::string> ProductionProxies = {"https://127.0.0.1:8443/", "https://localhost:8443/"};
    std::vector<std::string> DevelopmentProxies = {"https://127.0.0.1:8443/"};

    /// A certificate that is trusted beside the system's: a file, relative to where programs keep the user's data.
    std::string GatewayCertificate = "falvora-server/gateway.crt";
    /// What the file holds; empty if it can't be read.
    std::string ReadGatewayCertificate() const;

    /// For the game server, in seconds: until it takes the connection, and until it answers the sign-in with a profile.
    float ConnectTimeLimit = 5;
    float ProfileTimeLimit = 15;
    /// And until it answers a purchase.
    float PurchaseTimeLimit = 10;
};

}  // namespace Corvane::Falvora::Services
