#include <cstdlib>
#include <new>
#include "tests/drive/cost.h"

// Replaces the program's own, so that it can be counted. Apart from all code that allocates: g++ would mix the two up.

static thread_local size_t allocations = 0;
#ifndef __SANITIZE_ADDRESS__               // which brings its own, and they see more
void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif

size_t Allocations() { return allocations; }
