#include "tests/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local long TheAllocations = 0;

#if __has_feature(address_sanitizer)

extern "C" void __sanitizer_malloc_hook(const volatile void*, std::size_t) {
    ++TheAllocations;
}

#else

void* operator new(std::size_t size) {
    ++TheAllocations;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

#endif

namespace Kite {

Allocations::Allocations() : _before(TheAllocations) {}

long Allocations::Count() const {
    return TheAllocations - _before;
}

}  // namespace Kite
