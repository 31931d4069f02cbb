/*
 * Replaces the global operator new and delete, so that each allocation made through them raises
 * the count that Allocations reads.
 */
#include "apps/bench/allocations.h"

#include <cstdlib>
#include <new>

int64_t Allocations::count = 0;

void* operator new(size_t i_Size) {
    ++Allocations::count;
    if (void* memory = std::malloc(i_Size ? i_Size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* i_Memory) noexcept {
    std::free(i_Memory);
}
void operator delete(void* i_Memory, size_t) noexcept {
    std::free(i_Memory);
}
