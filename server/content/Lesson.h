#pragma once

#include <compare>

namespace Corvane::Falvora::Server {

/// A sequence of the client's tutorial.
struct Lesson {
    int id = 0, step = 0;
    auto operator<=>(const Lesson&) const = default;
};

}  // namespace Corvane::Falvora::Server
