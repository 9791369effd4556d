// Counts every allocation of the program. For one source file: a bench is no more than that.
#pragma once
#include <cstdlib>

static long allocations;
extern "C" void* __libc_malloc(std::size_t size);
extern "C" void* malloc(std::size_t size)
{
    allocations++;
    return __libc_malloc(size);
}
