/*
 * Adds the frame's share of `spin` to the angles on each update.
 */
#include "presentation/motion/Spinner.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"

void Spinner::update() { transform().setAngles(transform().angles() + spin * engine::Time::delta()); }
