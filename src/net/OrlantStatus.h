#pragma once

#include "core/Namespaces.h"
#include "engine/base/EnumNames.h"

namespace Corvane::Falvora::Services {

/// How the gateway answers. The last two are the client's own: a transfer that failed, and an answer that the game
/// can't use.
enum class OrlantStatus : int {
    OK = 0,
    INVALID_PARAMETERS = -1,
    INVALID_OPERATION = -2,
    ADV_ERROR = -5,
    MISSING_PARAMETER = -10,
    LINK_ACCOUNT_EXIST = -12,
    VERSION_OUTDATED = -20,
    SERVER_MAINTENANCE = -99,
    INVALID_PARAMETERS_2 = -200,
    CLIENT_ERROR = -1000,
    HTTPS_ERROR = -1001
};

}  // namespace Corvane::Falvora::Services

template <>
struct Kite::EnumMembers<Corvane::Falvora::Services::OrlantStatus> {
    static EnumTable Read() {
        using enum Corvane::Falvora::Services::OrlantStatus;
        return ReadEnumTable<OK, INVALID_PARAMETERS, INVALID_OPERATION, ADV_ERROR, MISSING_PARAMETER,
                             LINK_ACCOUNT_EXIST, VERSION_OUTDATED, SERVER_MAINTENANCE, INVALID_PARAMETERS_2,
                             CLIENT_ERROR, HTTPS_ERROR>();
    }
};
