// A small state machine for authored movements: states play clips, triggers move between them.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/scene/Component.hpp"
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Animator : public Component {
public:
    // A track sets one value over the state's time; capture a Ref for what it moves.
    struct Track {
        Curve curve;
        std::function<void(float)> set;
    };
    struct State {
        std::string name{};
        float length = 0;
        bool isLooping = false;
        std::string next{}; // entered at the end; none: holds its last frame
        std::vector<Track> tracks{};
        bool deactivatesAtEnd = false; // for one-shot effects
    };
    // From "" = any other state. What fires it is a trigger's name or a condition on a value: "IsTop", "!IsTop" for
    // bools, "Count=3", "Count<3", "Count>3" for numbers.
    struct Transition {
        std::string from, trigger, to;
    };
    std::vector<State> states; // the first is the default state and plays by itself on activation
    std::vector<Transition> transitions;

    // A trigger stays pending until used or reset. Unknown or empty names and inactive objects: ignored.
    void trigger(std::string_view name);
    void resetTrigger(std::string_view name);
    void setBool(std::string_view name, bool value);
    void setInt(std::string_view name, int value);
    bool getBool(std::string_view name) const;
    int getInt(std::string_view name) const;
    void play(std::string_view state, float normalizedTime = 0);
    void stop();
    void reset(); // to the default state; drops pending triggers
    const std::string& state() const;
    void describe(Description&) const override;

protected:
    void enabled() override;
    void update() override;

private:
    int indexOf(std::string_view state) const;
    bool isMet(const std::string& condition) const;
    void enter(int state, float time);
    void followTransitions();
    void apply();
    int current = -1;
    float time = 0;
    bool isPlaying = false; // else the state holds, and leaves what it moved to others
    std::vector<std::string> pending;
    std::vector<std::pair<std::string, int>> values;
};

} // namespace engine
