#pragma once

#include "server/content/Content.h"

namespace Corvane::Falvora::Server {

/// What no single file can tell: whether the tables fit together, and whether everything is
/// there that the client names in its own code. Throws a ContentError.
void CheckContentRules(const Content& content);

}  // namespace Corvane::Falvora::Server
