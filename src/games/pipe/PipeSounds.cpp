/*
 * Puts one object with the audio model under the given parent, fills the model with the title's
 * clips and returns it. Single clips and lists are all added to that same object. Lists can come
 * back short or empty, so their size is tested before an element is taken out.
 */
#include "games/pipe/PipeSounds.hpp"
#include "frame/Sounds.hpp"

PipeAudioModel& addPipeSounds(engine::SceneObject& parent)
{
    engine::SceneObject& object = parent.add("TitleSounds");
    auto& sounds = object.add<PipeAudioModel>();
    const auto one = [&object](std::string_view clip) { return addSound(object, clip); };
    const auto series = [&object](std::string_view stem) { return addSounds(object, stem); };
    sounds.music = {addSound(object, "pipe", true)};
    sounds.buttonTapped = one("tap");
    sounds.buttonTappedFFWDGo = one("toggle-on");
    sounds.buttonTappedFFWDStop = one("toggle-off");

    sounds.timeStartingIn = series("countdown"); // three, two, one, go
    // The last clip moves out of the countdown: of four, the fourth becomes flowBegins and three
    // stay. An empty list has no back() to take, so both steps are skipped.
    if (!sounds.timeStartingIn.empty()) {
        sounds.flowBegins = sounds.timeStartingIn.back();
        sounds.timeStartingIn.pop_back();
    }
    sounds.flowPathClosed = one("power-up");
    sounds.cantPlace = one("spill");
    sounds.enterBonusShape = one("magic");

    sounds.shapeAppear = series("spawn");
    sounds.shapePickup = one("pickup");
    sounds.shapeDropped = one("drop");
    sounds.shapePlaced = one("place");
    sounds.shapePlacedStart = sounds.shapePlacedEnd = one("lock");

    sounds.shapeFill = series("fill");
    sounds.shapeFillGoal = one("splash");
    sounds.shapeFillLoop = addSound(object, "flow", true);
    // The fill clips in reverse order, so a, b, c becomes c, b, a. It must follow the loading of
    // shapeFill, or it would copy an empty list.
    sounds.shapeSpill.assign(sounds.shapeFill.rbegin(), sounds.shapeFill.rend());
    sounds.shapeExplode = series("break");
    sounds.shapeBonus = series("bonus");

    sounds.goalBonus = one("complete");
    sounds.goalBonusFlipToCounter = one("flip");
    sounds.goalBonusCashIn = one("coin");
    // Only the third clip is kept; with fewer, goalBonusPerfectFit stays as the model made it.
    if (const Sounds stars = series("star"); stars.size() >= 3) sounds.goalBonusPerfectFit = stars[2];

    sounds.roundIntroShow = one("panel-in");
    sounds.roundIntroLine = series("reveal");
    sounds.roundIntroHide = one("panel-out");
    sounds.timesUp = one("time-up");
    sounds.gameDoneTimeout = sounds.gameDoneManual = one("round-end");
    sounds.gameDoneNoMoves = one("out-of-moves");
    sounds.gameDoneComplete = one("win");
    return sounds;
}
