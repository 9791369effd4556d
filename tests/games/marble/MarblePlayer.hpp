// Plays Marble: with a good eye, as a beginner, or not at all.
#pragma once
#include "core/helpers/BezierSpline.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "games/marble/board/Cannon.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/MarbleSpawner.hpp"
#include "games/marble/board/MovePath.hpp"
#include "games/marble/round/MarbleGameController.hpp"
#include "tests/games/TitlePlayer.hpp"
#include <fmt/format.h>
#include <set>

// Aims by reading the board directly and shoots through real pointer input. Tests call playRound
// for whole rounds or the single shots for their own cases, while check() compares the marbles
// with the distances their blocks should have.
class MarblePlayer : public TitlePlayer {
public:
    explicit MarblePlayer(std::uint32_t seed, bool isMatch = false)
        : TitlePlayer("MarbleGame", seed, 1 / 30.f, {.settings = {{"FTUE_seen_marble", 1}}, .isMatch = isMatch})
    {
        // The base class has loaded the scene by now, so its objects can be found. Only the first
        // path is played and checked.
        round = engine::findComponent<MarbleGameController>();
        path = round->movePaths.front();
    }
    // Takes the longest run of the loaded colour that nothing covers, and aims where it will be; swaps if the other
    // colour does better.
    void shootWell()
    {
        Target target = best(round->cannon->activeMarble);
        // Swaps only for a strictly longer run. A tap on the cannon at the centre does it, and as
        // taps take no game time, the target found beforehand still holds.
        if (const Target other = best(round->cannon->nextMarble); other.length > target.length) {
            tap({0, 0});
            target = other;
        }
        if (target.length)
            tap(target.place);
        else
            shootAnywhere(); // neither colour is left: the next one will be
    }
    void shootAnywhere() { tap({dice.range(-250.f, 250.f), dice.range(-400.f, 400.f)}); }

    // To the summary. A shot every so many seconds, one in `wild` anywhere (0: none).
    void playRound(float pause, int wild)
    {
        if (isShowingSummary()) playAgain();
        // Scene time rather than real time, so the limit of 400 seconds doesn't depend on the
        // machine.
        const float start = engine::Time::scene();
        while (!isShowingSummary()) {
            if (engine::Time::scene() - start > 400) throw std::runtime_error("the round doesn't end");
            // With `wild` at 0 no dice are thrown at all. A pause of 0 means that nobody shoots,
            // and the round just runs on in steps of a second.
            if (pause > 0 && round->isInputActive()) wild&& dice.range(0, wild) == 0 ? shootAnywhere() : shootWell();
            wait(pause > 0 ? pause : 1);
        }
    }

    // Whether one of the cannon's marbles could make a set behind a gap.
    bool seesGapShot() const
    {
        bool sees = false;
        forEachElement([&](const MarbleBlock& block, const PathElement& element) {
            const engine::Vec3 place = element.transform().localPosition();
            // Where a marble would touch this one: a diameter nearer to the cannon, which stands
            // at the origin. For one at (0, 300) with radius 25 that is (0, 250).
            const engine::Vec3 hit = place - engine::normalized(place) * (2 * element.radius);
            GapData gaps[10];
            // Needs two or more of the same colour together, so that the shot completes a set, and
            // at least one gap on the way there. Either place in the cannon can be empty.
            for (const auto& loaded : {round->cannon->activeMarble, round->cannon->nextMarble})
                sees = sees || (loaded && element.namedColor().name == loaded->namedColor().name &&
                                block.GetSetLength(element).length > 1 && isInSight(element) &&
                                path->TryFindGapsInPath({}, hit, gaps) > 0);
        });
        return sees;
    }

    // Goes through the blocks in order and can't be stopped early, so callers keep their result in
    // a variable. The work must not add or remove marbles, as that would upset the loops.
    template <class Work> void forEachElement(const Work& work) const
    {
        for (const auto& block : path->marbleBlocks)
            for (const auto& element : block->blockElements) work(*block, *element);
    }
    // The path's own description as text, for the error messages of check().
    std::string chain() const
    {
        engine::Description values;
        path->describe(values);
        return values.values.front().second;
    }
    // Rebuilds where each marble should be from its block's start and the radii. A block at 100
    // with marbles of radius 25 has centres at 125 and 175 and ends at 200. Throws at the first
    // marble or block that doesn't fit.
    void check() override
    {
        constexpr float roomThatOpens = 16; // for a shot; the others make way in the next frame
        std::set<const PathElement*> seen;
        float last = -1e9f;
        for (const auto& block : path->marbleBlocks) {
            float edge = block->startDistance;
            // Blocks may overlap by up to 60: after an end at 200, a start at 140 passes and 139
            // doesn't. Empty blocks take no room and are passed over.
            if (!block->isEmpty() && edge < last - 60)
                throw std::runtime_error(fmt::format("blocks overlap: {} before {}, {}", edge, last, chain()));
            for (const auto& element : block->blockElements) {
                if (!seen.insert(element.get()).second) throw std::runtime_error("a marble is in two places");
                // Marbles beyond either end of the path are held at that end, so their expected
                // place is limited too.
                const float place = std::clamp(edge + element->radius, 0.f, path->length());
                if (path->isRunning && std::abs(element->distanceAlongPath() - place) > roomThatOpens)
                    throw std::runtime_error(fmt::format("marbles don't touch: {} at {}, not {}", seen.size(),
                                                         element->distanceAlongPath(), place));
                edge += 2 * element->radius;
            }
            if (!block->isEmpty()) last = edge;
        }
    }

    void tap(engine::Vec2 place) // in the play area's units
    {
        // Goes from the play area through the world to the screen, since the input feed works with
        // screen positions.
        const engine::Vec2 at = onScreen(round->transform().toWorld({place, 0}));
        engine::InputFeed::press(engine::mousePointer, at);
        engine::step(0); // the marbles roll on only when it has been seen
        engine::InputFeed::release(engine::mousePointer, at);
        engine::step(0);
    }

    engine::Ref<MarbleGameController> round;
    engine::Ref<MovePath> path;

private:
    // A length of 0 means that nothing was found, and `place` then has no meaning.
    struct Target {
        int length = 0;
        engine::Vec2 place{0};
    };
    Target best(const engine::Ref<MarbleElement>& loaded) const
    {
        Target found;
        if (!loaded) return found;
        forEachElement([&](const MarbleBlock& block, const PathElement& element) {
            if (element.namedColor().name != loaded->namedColor().name || !isInSight(element)) return;
            const int length = block.GetSetLength(element).length;
            // Among equally long runs the first one found stays.
            if (length <= found.length) return;
            // The block rolls on while the shot flies: 300 units at a speed of 1500 take 0.2
            // seconds, in which a block of speed 50 moves by 10. That distance is turned into a
            // share of the path, the unit of pathPosition.
            const float flight = engine::length(element.transform().localPosition()) / round->cannon->shotSpeed;
            const float there = element.pathPosition + path->GetDistanceAsPercent(block.speed * flight);
            found = {length, engine::Vec2(path->spline->GetPoint(there, true, true))};
        });
        return found;
    }
    // Checks a straight lane from the cannon at the origin to the target.
    bool isInSight(const PathElement& target) const
    {
        const engine::Vec3 way = target.transform().localPosition();
        const float far = engine::length(way);
        if (target.pathPosition < 0.03f) return false; // under the gate
        bool isClear = true;
        forEachElement([&](const MarbleBlock&, const PathElement& other) {
            const engine::Vec3 at = other.transform().localPosition();
            // How far along the lane the other marble lies. Those behind the cannon can't block,
            // and the last 40 units are left out because the target itself and its neighbours are
            // there.
            const float along = engine::dot(at, way) / far;
            if (along <= 0 || along >= far - 40) return;
            // The distance from the middle of the lane. With the target at (0, 300), a marble at
            // (30, 100) is 30 off and blocks the shot; at (60, 100) it doesn't.
            if (engine::length(at - way * (along / far)) < 46) isClear = false;
        });
        return isClear;
    }
};
