/*
 * Turns by `spin` times the length of the frame, so the speed doesn't hang on the frame rate: 90
 * degrees a second makes 9 in a frame of 0.1 s.
 */
#include "presentation/Spinner.hpp"
#include "engine/Time.hpp"
#include "engine/Transform.hpp"

void Spinner::update() { transform().setAngles(transform().angles() + spin * engine::Time::delta()); }
