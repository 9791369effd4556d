/*
 * Creates one object that holds the clips of the pipe game and assigns them to the fields of its
 * audio model. Single clips go through one, numbered series through series, and both attach the
 * clips to that same object.
 */
#include "games/pipe/PipeAudioModel.hpp"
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

    sounds.timeStartingIn = {one("countdown-01"), one("countdown-02"), one("countdown-03")};
    sounds.flowBegins = one("countdown-04");
    sounds.flowPathClosed = one("power-up");
    sounds.cantPlace = one("spill");
    sounds.enterBonusShape = one("magic");

    sounds.shapeAppear = series("spawn");
    sounds.shapePickup = one("pickup");
    sounds.shapeDropped = one("drop");
    sounds.shapePlaced = one("place");
    // Both ends share a single sound, so changing the clip here changes START and END together.
    sounds.shapePlacedStart = sounds.shapePlacedEnd = one("lock");

    sounds.shapeFill = series("fill");
    sounds.shapeFillGoal = one("splash");
    sounds.shapeFillLoop = addSound(object, "flow", true);
    // Spilling plays the fill series backwards: clips 1, 2, 3 become 3, 2, 1. shapeFill must
    // therefore be assigned before this line, or the spill would stay silent.
    sounds.shapeSpill.assign(sounds.shapeFill.rbegin(), sounds.shapeFill.rend());
    sounds.shapeExplode = series("break");
    sounds.shapeBonus = series("bonus");

    sounds.goalBonus = one("complete");
    sounds.goalBonusFlipToCounter = one("flip");
    sounds.goalBonusCashIn = one("coin");
    sounds.goalBonusPerfectFit = one("star-03");

    sounds.roundIntroShow = one("panel-in");
    sounds.roundIntroLine = series("reveal");
    sounds.roundIntroHide = one("panel-out");
    sounds.timesUp = one("time-up");
    sounds.gameDoneTimeout = sounds.gameDoneManual = one("round-end");
    sounds.gameDoneNoMoves = one("out-of-moves");
    sounds.gameDoneComplete = one("win");
    return sounds;
}
