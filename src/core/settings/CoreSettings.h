#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora {

enum class ServerOption { Production, Development };

/// What this build is, authored in "settings/CoreSettings".
struct CoreSettings {
    std::string Version = "0.0.1";                    // the client version that the servers hear
    ServerOption Target = ServerOption::Development;  // which address book is asked for a gateway
    std::string BuildId = "manual_build";
    std::string UserName;

    static void Describe(Type<CoreSettings>& type) {
        type.Fields<&CoreSettings::Version, &CoreSettings::Target, &CoreSettings::BuildId, &CoreSettings::UserName>();
    }
};

}  // namespace Corvane::Falvora
