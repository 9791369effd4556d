// For developers: everything that the engine can do, at work on one scrolling page. Tests, pictures and the benchmark
// use it too.
#pragma once

namespace gallery {

void registerScenes(); // "Gallery", and "Range", which it opens

} // namespace gallery
