#pragma once

#include "core/Namespaces.h"
#include "engine/base/Errors.h"

namespace Corvane::Falvora::Services::Taurel {

/// The battle link's own failures, told apart from all others.
class TaurelException : public Kite::Error {
public:
    using Error::Error;
    const char* Kind() const override { return "TaurelException"; }
};

}  // namespace Corvane::Falvora::Services::Taurel
