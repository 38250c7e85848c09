#pragma once

namespace Kite {

/// Counts how often this thread takes memory from the heap, from its making on.
class Allocations {
public:
    Allocations();
    long Count() const;

private:
    long _before;
};

}  // namespace Kite
