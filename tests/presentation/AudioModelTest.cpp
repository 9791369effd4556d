/*
 * Checks how the audio model keeps the player's settings and applies them to effects, music and
 * loops, including fades that overlap. Settings are static and stored as whole percentages; levels
 * pass through EffectiveVolume before they reach a source. The current music track is also shared
 * by all models, so starting one in any of them ends the other. Tests with fades run the clock
 * past the fade's length, so that a leftover of an older fade would show.
 */
#include "presentation/sound/AudioModel.hpp"
#include "Stage.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/system/Store.hpp"
#include "presentation/sound/CrossfadeControl.hpp"
#include "presentation/sound/RoundAudioModel.hpp"

using engine::AudioSource;
using engine::Store;

namespace {

constexpr float fullMusic = 0.2f; // what a level of 60 gives

// Static settings outlast a test, so the constructor loads them anew for each one. The sources
// loop, so a clip that reaches its end cannot be mistaken for one that was stopped.
struct AudioModelTest : Stage {
    AudioModel& model = make<AudioModel>("model");
    AudioSource& first = makeSource("first");
    AudioSource& second = makeSource("second");

    AudioModelTest() { AudioModel::loadSettings(); }
    static AudioSource& makeSource(const char* name)
    {
        AudioSource& source = make<AudioSource>(name);
        source.clip = engine::AudioClip::find("home");
        source.isLooping = true;
        return source;
    }
};

TEST_F(AudioModelTest, AFreshInstallHasItsDefaultsAndALaterStartWhatThePlayerChose)
{
    EXPECT_TRUE(AudioModel::hapticEnabled && AudioModel::audioEnabled && AudioModel::musicEnabled);
    EXPECT_FLOAT_EQ(AudioModel::audioVolume, 0.75f);
    EXPECT_FLOAT_EQ(AudioModel::musicVolume, 0.6f);
    EXPECT_FLOAT_EQ(AudioModel::inputDragSpeed, 0.3f);
    EXPECT_FALSE(Store::has("AudioVolume")) << "reading writes nothing";

    AudioModel::setVolumeAudio(1.4f);
    AudioModel::setVolumeMusic(1.4f);
    AudioModel::setDragSpeed(0.555f);
    AudioModel::enableMusic(false);
    AudioModel::enableHaptic(false);
    // The effects level is stored as given and cut to 1 on loading, while the music level is cut
    // before it is stored.
    EXPECT_EQ(Store::getInt("AudioVolume"), 140);
    EXPECT_EQ(Store::getInt("MusicVolume"), 100);
    EXPECT_FALSE(Store::has("AudioEnabled")) << "it has not changed";

    // Memory is filled with other values so that the right ones can only come from the store, as
    // after a restart.
    AudioModel::musicEnabled = true;
    AudioModel::hapticEnabled = true;
    AudioModel::inputDragSpeed = 0.f;
    AudioModel::audioVolume = 0.f;
    AudioModel::musicVolume = 0.f;
    AudioModel::loadSettings();
    EXPECT_FLOAT_EQ(AudioModel::audioVolume, 1) << "no more than all";
    EXPECT_FLOAT_EQ(AudioModel::musicVolume, 1);
    // The expected value is read from the store, which leaves open whether 55.5 percent is rounded
    // up or down.
    EXPECT_FLOAT_EQ(AudioModel::inputDragSpeed, Store::getInt("DragSpeed") / 100.f);
    EXPECT_FALSE(AudioModel::musicEnabled || AudioModel::hapticEnabled);
}

TEST(AudioLevels, FollowWhatTheEarHears)
{
    // Volume rises slowly at first and steeply near the top: level 0.5 gives only 0.134. Levels
    // above 1 count as 1. The table is rounded, hence the tolerance.
    for (const auto& [level, volume] : {std::pair{0.f, 0.f},
                                        {0.5f, 0.134f},
                                        {0.6f, 0.2f},
                                        {0.75f, 0.3386f},
                                        {0.9f, 0.5641f},
                                        {1.f, 1.f},
                                        {1.4f, 1.f}})
        EXPECT_NEAR(AudioModel::EffectiveVolume(level), volume, 5e-4f);
}

TEST_F(AudioModelTest, PlaysEffectsOnlyWhileThePlayerWantsThem)
{
    EXPECT_FALSE(model.Play(Sound()));
    EXPECT_FALSE(model.Play(Sounds()));
    EXPECT_TRUE(model.Play(Sounds{first, second}, 7)) << "beyond the end is the end";
    EXPECT_TRUE(second.isPlaying() && !first.isPlaying());
    EXPECT_NEAR(second.volume(), 0.3386f, 1e-4f);
    // At level 0 an effect is refused, not played silently. The level then goes back to 1, so that
    // the next refusal is due to the switch alone.
    AudioModel::setVolumeAudio(0);
    EXPECT_FALSE(model.Play(first));
    AudioModel::setVolumeAudio(1);
    AudioModel::enableAudio(false);
    EXPECT_FALSE(model.PlayDelayed(first, 0.1f));
}

TEST_F(AudioModelTest, PitchGoesBySteps)
{
    // Ten steps are the normal pitch. Two more raise it by 0.05 each at size 1, to 1.1, and by
    // 0.02 each at size 0, to 1.04.
    for (const auto& [steps, size, pitch] : {std::tuple{10, 0, 1.f}, {12, 1, 1.1f}, {12, 0, 1.04f}}) {
        model.PlayPitched(first, steps, size);
        EXPECT_FLOAT_EQ(first.pitch(), pitch);
    }
}

TEST_F(AudioModelTest, OneTrackPlaysInTheWholeProgram)
{
    EXPECT_TRUE(model.PlayMusic(first, false));
    EXPECT_FALSE(model.PlayMusic(first, false)) << "goes on";
    // The third argument starts a track from anew even though it is already the current one.
    EXPECT_TRUE(model.PlayMusic(first, false, true));
    EXPECT_TRUE(make<AudioModel>("another").PlayMusic(second, false));
    EXPECT_FALSE(first.isPlaying());
    EXPECT_TRUE(second.isPlaying());
    EXPECT_NEAR(second.volume(), fullMusic, 1e-4f);
}

TEST_F(AudioModelTest, MusicThatIsOffWaitsForItsSwitch)
{
    AudioModel::enableMusic(false);
    EXPECT_FALSE(model.PlayMusic(first, true));
    EXPECT_FALSE(first.isPlaying());
    // The refused track was remembered, and the switch starts it at full level at once, although
    // the request had asked for a fade.
    AudioModel::enableMusic(true);
    EXPECT_TRUE(first.isPlaying());
    EXPECT_NEAR(first.volume(), fullMusic, 1e-4f);
}

// The sound panel, with its choice of tracks, also opens from the pause dialog.
TEST_F(AudioModelTest, TracksChangeWhileTheGameStandsStill)
{
    auto& round = make<RoundAudioModel>("round");
    // At scale 0 game time does not advance, so the change of tracks has to run on real time.
    engine::Time::setScale(0);
    for (AudioSource* track : {&first, &second}) {
        round.swapMusic(*track);
        seconds(2);
        EXPECT_TRUE(track->isPlaying());
    }
}

// A fade that ends late must not silence what was started again meanwhile.
TEST_F(AudioModelTest, StartingAgainEndsOlderFades)
{
    struct {
        const char* name;
        void (*quieten)(AudioModel&);
        void (*again)(AudioModel&, AudioSource&);
    } cases[] = {
        {"stopped and played", [](AudioModel& m) { m.StopMusic(true); },
         [](AudioModel& m, AudioSource& s) { m.PlayMusic(s, true, true); }},
        {"paused and resumed", [](AudioModel& m) { m.PauseMusic(true); },
         [](AudioModel& m, AudioSource&) { m.ResumeMusic(false); }},
        {"stopped and switched on", [](AudioModel& m) { m.StopMusic(true); },
         [](AudioModel&, AudioSource&) { AudioModel::enableMusic(false), AudioModel::enableMusic(true); }},
    };
    for (const auto& [name, quieten, again] : cases) {
        SCOPED_TRACE(name);
        // Each round begins with a forced start, since first is still playing from the round
        // before and would otherwise be left as it is.
        model.PlayMusic(first, false, true);
        quieten(model);
        // A quarter of a second lands inside the fade, which the lower volume confirms; the full
        // second after the restart is long enough for the old fade to have done its harm.
        seconds(0.25f);
        EXPECT_LT(first.volume(), fullMusic);
        again(model, first);
        seconds(1);
        EXPECT_TRUE(first.isPlaying());
        EXPECT_NEAR(first.volume(), fullMusic, 1e-4f);
    }
}

TEST_F(AudioModelTest, WhatLoopsStandsStillWithTheGameAndGoesOnUnlessItHasEndedMeanwhile)
{
    for (const Sound& loop : {Sound(first), Sound(second)}) model.PlayLoop(loop, false);
    engine::Time::setScale(0);
    frames(1);
    EXPECT_FALSE(first.isPlaying() || second.isPlaying());
    // Stopped while it stands still, the loop must also be dropped from those that go on when time
    // does.
    model.StopLoop(second, false);
    engine::Time::setScale(1);
    frames(1);
    EXPECT_TRUE(first.isPlaying());
    EXPECT_FALSE(second.isPlaying());
}

TEST_F(AudioModelTest, WhatLoopsKeepsToTheSettings)
{
    model.PlayLoop(first, true);
    // The level changes while the loop is still fading in, so the fade has to end at the new level
    // and not at the one it set out for.
    AudioModel::setVolumeAudio(0.5f);
    seconds(1);
    EXPECT_EQ(first.volume(), AudioModel::EffectiveVolume(0.5f));
    AudioModel::enableAudio(false);
    EXPECT_EQ(first.volume(), 0);
    AudioModel::enableAudio(true);
    EXPECT_EQ(first.volume(), AudioModel::EffectiveVolume(0.5f));
}

TEST_F(AudioModelTest, ALoopThatFadesOutCanBeStartedAgainAndEndsHoweverOftenItIsStopped)
{
    model.PlayLoop(first, false);
    model.StopLoop(first, true);
    seconds(0.25f);
    EXPECT_TRUE(model.PlayLoop(first, true));
    seconds(1);
    EXPECT_TRUE(first.isPlaying());
    // One stop for every frame, over a second. If each call began the fade afresh, the volume
    // would never get down to silence and the loop would play on.
    for (int i = 0; i < 60; i++) {
        model.StopLoop(first, true);
        frames(1, 1 / 60.f);
    }
    EXPECT_FALSE(first.isPlaying());
}

TEST_F(AudioModelTest, ResumedMusicRisesFromSilence)
{
    model.PlayMusic(first, false);
    model.PauseMusic(false);
    model.ResumeMusic(true);
    // Read before any frame has run: the volume has to be 0 as soon as ResumeMusic returns.
    EXPECT_EQ(first.volume(), 0) << "no tick at the level before";
    seconds(0.6f);
    EXPECT_NEAR(first.volume(), fullMusic, 1e-4f);
}

TEST_F(AudioModelTest, TracksWithACrossfadeFadeFromWhereTheyAre)
{
    auto& control = first.object().add<CrossfadeControl>();
    first.setVolume(0.8f);
    first.play();
    model.FadeOutAnimated(first, 1);
    seconds(0.5f);
    const float half = first.volume();
    EXPECT_LT(half, 0.8f);
    EXPECT_GT(half, 0);
    // Takes over halfway through the fade out. The source must still be playing afterwards, so the
    // fade replaced may no longer stop it.
    control.fadeTo(0.8f, 0.5f);
    seconds(0.6f);
    EXPECT_FLOAT_EQ(first.volume(), 0.8f);
    EXPECT_TRUE(first.isPlaying());
    model.FadeOutAnimated(first, 0);
    seconds(0.6f);
    EXPECT_FALSE(first.isPlaying());

    // Switched off on the way: the next fade starts all the same.
    control.fadeTo(0.1f, 0.5f);
    // Deactivating cuts the fade to 0.1 off before it can finish. A control that still took it for
    // running would not reach 0.8 below.
    control.object().setActive(false);
    control.object().setActive(true);
    control.fadeTo(0.8f, 0.5f);
    seconds(0.6f);
    EXPECT_FLOAT_EQ(first.volume(), 0.8f);
}

} // namespace
