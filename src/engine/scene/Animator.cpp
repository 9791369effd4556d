/*
 * Moves one current state through its clip and hands the time to that state's tracks, which write
 * the values. An update first advances the clock and settles the clip's end, then looks for a
 * transition, so a state that was stopped or holds its last frame can still be left. Activation
 * goes back to the first state and drops pending triggers, while the values set for conditions
 * stay.
 */
#include "engine/scene/Animator.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>
#include <charconv>

namespace engine {

int Animator::indexOf(std::string_view state) const
{
    for (std::size_t i = 0; i < states.size(); i++)
        if (states[i].name == state) return int(i);
    return -1;
}

void Animator::enabled() { reset(); }

void Animator::reset()
{
    pending.clear();
    enter(states.empty() ? -1 : 0, 0);
}

void Animator::enter(int state, float start)
{
    current = state;
    time = start;
    isPlaying = state >= 0;
    if (isPlaying) apply();
}

void Animator::play(std::string_view state, float normalizedTime)
{
    const int index = indexOf(state);
    if (index < 0 || !isActiveAndEnabled()) return;
    // 0.5 in a state of length 2 starts it at time 1.
    enter(index, normalizedTime * states[std::size_t(index)].length);
}
void Animator::stop() { isPlaying = false; }

void Animator::trigger(std::string_view name)
{
    if (name.empty() || !isActiveAndEnabled()) return;
    const bool isKnown =
        std::any_of(transitions.begin(), transitions.end(), [&](auto& t) { return t.trigger == name; });
    const bool isPending = std::find(pending.begin(), pending.end(), name) != pending.end();
    if (isKnown && !isPending) pending.emplace_back(name);
}
void Animator::resetTrigger(std::string_view name) { std::erase(pending, name); }

void Animator::setInt(std::string_view name, int value)
{
    for (auto& [known, held] : values)
        if (known == name) return void(held = value);
    // An empty name is never stored, so a transition with an empty trigger reads 0 and never
    // fires.
    if (!name.empty()) values.emplace_back(name, value);
}
int Animator::getInt(std::string_view name) const
{
    for (const auto& [known, held] : values)
        if (known == name) return held;
    return 0;
}
void Animator::setBool(std::string_view name, bool value) { setInt(name, value); }
bool Animator::getBool(std::string_view name) const { return getInt(name) != 0; }

bool Animator::isMet(const std::string& condition) const
{
    const std::string_view text = condition;
    if (std::find(pending.begin(), pending.end(), text) != pending.end()) return true;
    if (text.starts_with('!')) return !getBool(text.substr(1));
    const std::size_t sign = text.find_first_of("=<>");
    if (sign == text.npos) return getBool(text);
    // "Count<3" splits into "Count" and 3. A value never set counts as 0, so this condition is met
    // from the start.
    int wanted = 0;
    std::from_chars(text.data() + sign + 1, text.data() + text.size(), wanted);
    const int value = getInt(text.substr(0, sign));
    return text[sign] == '=' ? value == wanted : text[sign] == '<' ? value < wanted : value > wanted;
}

void Animator::followTransitions()
{
    for (const Transition& transition : transitions) {
        const int to = indexOf(transition.to);
        const bool isTrigger = std::find(pending.begin(), pending.end(), transition.trigger) != pending.end();
        // A trigger plays its state again; a lasting condition must not.
        const bool isFrom = transition.from.empty()
                                ? isTrigger || to != current
                                : current >= 0 && states[std::size_t(current)].name == transition.from;
        if (to < 0 || !isFrom || !isMet(transition.trigger)) continue;
        // Uses up this trigger only; the first fitting transition ends the search, and other
        // pending ones wait for a later update.
        std::erase(pending, transition.trigger);
        return enter(to, 0);
    }
}

void Animator::update()
{
    if (current >= 0 && isPlaying) {
        const State& state = states[std::size_t(current)];
        time += Time::delta();
        if (time >= state.length) {
            const int next = indexOf(state.next);
            // Length 2 and time 2.1 go on at 0.1. A looping state of length 0 has no remainder to
            // take, so it ends like any other.
            if (state.isLooping && state.length > 0)
                time = std::fmod(time, state.length);
            else if (next >= 0) {
                // The old state's last frame is applied first, as a long step may have jumped over
                // it. The overshoot carries over: at 0.6 in a state of length 0.5, the next one
                // starts at 0.1.
                const float rest = time - state.length;
                time = state.length;
                apply();
                enter(next, rest);
            } else {
                time = state.length;
                isPlaying = false;
            }
        }
        apply();
        // Leaves before the transitions, so that none enters a state on the object just switched
        // off.
        if (!isPlaying && states[std::size_t(current)].deactivatesAtEnd) return object().setActive(false);
    }
    if (!transitions.empty()) followTransitions();
}

void Animator::apply()
{
    for (const Track& track : states[std::size_t(current)].tracks) track.set(track.curve.at(time));
}

const std::string& Animator::state() const
{
    static const std::string none;
    return current < 0 ? none : states[std::size_t(current)].name;
}
void Animator::describe(Description& description) const { description("state", state()); }

} // namespace engine
