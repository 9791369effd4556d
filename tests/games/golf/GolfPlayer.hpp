// Plays golf.
#pragma once
#include "games/golf/course/GolfBall.hpp"
#include "games/golf/course/GolfHole.hpp"
#include "games/golf/round/GolfGameController.hpp"
#include "tests/games/TitlePlayer.hpp"

// A scripted golfer on top of TitlePlayer. It plays through presses and moves on the screen, as a
// person would, but reads the round and its session directly.
class GolfPlayer : public TitlePlayer {
public:
    explicit GolfPlayer(std::uint32_t seed, float frameTime = 1 / 60.f) : TitlePlayer("GolfGame", seed, frameTime)
    {
        engine::step(0); // it has started
        // Both are looked up only after the step of zero seconds.
        round = engine::findComponent<GolfGameController>();
        game = GameSession::ActiveGame<GolfGameSession>();
    }
    float waitToShoot(float longest = 20)
    {
        // The summary ends the wait too, or a finished round would be waited for in vain; callers
        // must check which of the two came.
        return waitFor([&] { return round->isShotInputActive() || isShowingSummary(); }, "the next shot", longest);
    }

    // Pulls back and lets go. `force` as the ball gets it, 0 to 1.
    void shoot(float degrees, float force)
    {
        // These limits have to match the club's own, or `force` no longer arrives as given. Half
        // force is a pull of 15.5 percent.
        constexpr float least = 1, most = 30; // percent of the screen's diagonal
        const engine::Vec2 screen = engine::Screen::size(), from = screen * engine::Vec2(0.5f, 0.55f);
        const float pull = engine::blend(least, most, force) / 100 * length(screen), angle = engine::radians(degrees);
        // The ball flies against the pull, so the finger goes the opposite way.
        const engine::Vec2 to = from - engine::Vec2(std::cos(angle), std::sin(angle)) * pull;
        press(from);
        move(to);
        release(to);
    }

    // As somebody does who has held a club before.
    void shootAtHole()
    {
        // With dice from 0 to 1 the factor lies between 0.5 and 1.5, mostly near 1.
        const auto about = [&](float value) { return value * (1 + dice.value() + dice.value()) / 2; };
        constexpr int patience = 6; // then now and then anything may help
        // First true at stroke 9, then at 12, 15 and so on.
        if (game->stageStrokes > patience && game->stageStrokes % 3 == 0) {
            const float degrees = dice.range(25.f, 155.f);
            return shoot(degrees, dice.range(0.3f, 1.f));
        }
        const GolfHole& hole = *round->flag();
        const float distance = hole.currentDistance + 0.25f * hole.currentAltitude;
        // Mirrors the angle if the hole lies to the left: 50 becomes 130.
        const auto aim = [&](float degrees) { return hole.currentDirection ? degrees : 180 - degrees; };
        // The nearer the cup, the likelier a flat putt: at 30 every second time, from 60 on never.
        if (dice.value() * 60 > distance && hole.currentAltitude < 4)
            return shoot(aim(0), std::clamp(about(0.015f * distance), 0.02f, 1.f));
        const float degrees = std::clamp(about(hole.currentAltitude + 50), 20.f, 80.f);
        // A throw reaches as far as force squared times sin(2 * angle), solved here for the force.
        // The clamp to 20 to 80 degrees keeps the sine well above zero.
        const float force = std::sqrt(0.0043f * distance / std::sin(2 * engine::radians(degrees)));
        shoot(aim(degrees), std::clamp(about(force), 0.04f, 1.f));
    }

    // In one stroke: from the middle over the cup, straight up and down again.
    void shootIntoTheCup()
    {
        round->ball()->teleport(round->flag()->transform().position() + engine::Vec3(0, 3, 0));
        shoot(90, 0.05f);
        // Keeps the stage as the wait begins, to compare with the live one.
        waitFor([&, stage = game->stage] { return game->stage > stage; }, "the cup", 3);
    }

    engine::Vec2 place() const { return engine::Vec2(round->ball()->transform().position()); }
    const std::string& title() const { return round->scoreSummaryView->windowTitle->text; }

    engine::Ref<GolfGameController> round;
    std::shared_ptr<GolfGameSession> game;
};
