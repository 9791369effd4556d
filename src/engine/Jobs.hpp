// Work spread over the processor's cores.
#pragma once
#include <functional>

namespace engine {

// Calls work(i) for 0 <= i < count in batches, on several threads, and returns when all are done. The first exception
// is thrown to the caller.
void parallelFor(int count, int batch, const std::function<void(int)>& work);

} // namespace engine
