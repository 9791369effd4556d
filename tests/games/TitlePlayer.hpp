// Plays a title through its real scene and the real input, as fast as the machine can. Each title's player adds what
// its game needs; tests and benches share them.
#pragma once
#include "core/chance/RandomSequence.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/round/RoundController.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "sdk/MatchDesk.hpp"
#include <functional>
#include <stdexcept>
#include <vector>

// How a player sits down at a title.
struct Opening {
    std::vector<std::pair<const char*, int>> settings = {};
    engine::Vec2 screen{0}; // none: the usual one
    // The tournament's desk draws a code when it is first asked: before the seed is set, or in play.
    bool asksDesk = false;
    bool isMatch = false; // by the rules of one, not of the practice
};

class TitlePlayer {
public:
    TitlePlayer(const std::string& scene, std::uint32_t seed, float frameTime, const Opening& how = {})
        : dice(seed), frameTime(frameTime), isOwner(true)
    {
        engine::resetWorld();
        if (how.screen.x > 0) engine::Screen::fixSize(how.screen);
        for (const auto& [name, value] : how.settings) engine::Store::setInt(name, value);
        if (how.asksDesk) MultiplayerModel::IsMatchInProgress();
        if (how.isMatch) sdk::MatchDesk::instance().begin();
        setChance(seed);
        engine::loadScene(scene);
        engine::step(0);
        course = engine::findComponent<RoundController>();
    }
    // Sits down at the game that is running.
    explicit TitlePlayer(float frameTime)
        : dice(1), frameTime(frameTime), course(engine::findComponent<RoundController>())
    {
    }
    virtual ~TitlePlayer()
    {
        if (isOwner) engine::resetWorld();
    }
    TitlePlayer(const TitlePlayer&) = delete;
    TitlePlayer& operator=(const TitlePlayer&) = delete;

    static void setChance(std::uint32_t seed)
    {
        engine::Random::match().setSeed(seed);
        engine::Random::local().setSeed(seed);
        RandomSequence::SetSeed(int(seed));
    }

    // ---- time
    void step(int frames = 1)
    {
        for (; frames > 0; frames--) {
            engine::step(frameTime);
            check();
        }
    }
    virtual void check() {} // throws if the board is one that can't be
    void wait(float seconds)
    {
        for (; seconds > 0; seconds -= frameTime) step();
    }
    bool until(const std::function<bool()>& isDone, float within)
    {
        for (; within > 0 && !isDone(); within -= frameTime) step();
        return isDone();
    }
    float waitFor(const std::function<bool()>& isDone, const char* what, float longest = 1000) // the seconds it took
    {
        float time = 0;
        for (; !isDone(); time += frameTime) {
            if (time > longest) throw std::runtime_error(std::string("waited in vain for ") + what);
            step();
        }
        return time;
    }
    bool isShowingSummary() const { return course->scoreSummaryView->object().isActive(); }
    void playAgain() // from the summary
    {
        const auto isGone = [this] { return course->scoreSummaryView->newGame(), !isShowingSummary(); };
        waitFor(isGone, "the new round", 20);
    }

    // ---- hands
    static engine::Vec2 onScreen(engine::Vec3 place)
    {
        return engine::Camera::worldToScreen(place, engine::Camera::main());
    }
    void press(engine::Vec2 at, int finger = engine::mousePointer)
    {
        engine::InputFeed::press(finger, at);
        settle();
    }
    void move(engine::Vec2 at, int finger = engine::mousePointer)
    {
        engine::InputFeed::move(finger, at);
        settle();
    }
    void release(engine::Vec2 at, int finger = engine::mousePointer)
    {
        engine::InputFeed::release(finger, at);
        settle();
    }
    void tap(engine::Vec2 at, int finger = engine::mousePointer)
    {
        press(at, finger);
        release(at, finger);
    }

    engine::Random dice;
    float frameTime;

private:
    // Until the scene has seen the touch: between two of its frames there may be several steps.
    void settle()
    {
        do step();
        while (!engine::InputFeed::isEmpty());
    }

    bool isOwner = false;
    engine::Ref<RoundController> course;
};
