// Does what no one would think of, for play scripts. Half of the time it aims at things that answer.
#pragma once
#include "engine/base/Random.hpp"
#include "engine/play/PlayScript.hpp"

namespace engine {

class Monkey {
public:
    Monkey(PlayScript& script, std::uint32_t seed) : script(script), chance(seed) {}
    void play(float seconds);

private:
    void doSomething();
    Vec2 somewhere();
    void tapSomewhere();
    void dragSomewhere();
    void rest(float seconds);

    PlayScript& script;
    Random chance;
    float left = 0;
};

} // namespace engine
