#pragma once

#include "server/content/Content.h"

namespace Corvane::Falvora::Server {

class Field;

/// What something costs, and the level from which players can buy it: {"soft": 900, "level": 3}.
struct Price {
    static Price Read(const Field& field);

    int amount = 0;
    Currency currency = Currency::Soft;
    int level = 1;
};

}  // namespace Corvane::Falvora::Server
