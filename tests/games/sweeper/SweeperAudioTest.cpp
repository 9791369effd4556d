/*
 * Checks when the game's sounds may be heard: the rising notes of quick flags, the gap between
 * repeats of one sound, and the order of music changes. A fixture builds a small world with one
 * audio model and its sounds. The tests then move time on with engine::step and ask which sounds
 * are playing, so the step lengths are what they really test.
 */
#include "engine/scene/World.hpp"
#include "engine/sound/Audio.hpp"
#include "frame/Sounds.hpp"
#include "games/sweeper/board/SweeperAudioModel.hpp"
#include <gtest/gtest.h>

namespace {

// The world is shared by all tests, so it is reset both before the sounds are made and after each
// test.
class SweeperAudioTest : public testing::Test {
protected:
    SweeperAudioTest()
    {
        engine::resetWorld();
        engine::step(1);
        engine::SceneObject& object = engine::newObject("sounds");
        sounds = object.add<SweeperAudioModel>();
        sounds->flagPlaced = addSounds(object, "flag");
        // The scale test looks at the indices 0 to 2 and expects the third note to be the last.
        sounds->flagPlaced.resize(3);
        sounds->chordFailed = addSound(object, "error");
        for (const char* track : {"sweeper", "home", "golf"}) tracks.push_back(addSound(object, track, true));
    }
    ~SweeperAudioTest() override { engine::resetWorld(); }

    engine::Ref<SweeperAudioModel> sounds;
    Sounds tracks;
};

TEST_F(SweeperAudioTest, QuickFlagsClimbAScale)
{
    // Stops all notes first, so that the one found playing was started by this call. Returns its
    // index, or -1 for silence.
    const auto heard = [&] {
        for (const Sound& each : sounds->flagPlaced) each->stop();
        sounds->playFlagPlaced(sounds->flagPlaced);
        for (int i = 0; i < 3; i++)
            if (sounds->flagPlaced[std::size_t(i)]->isPlaying()) return i;
        return -1;
    };
    // Flags 0.3 seconds apart climb and then stay on the top note. After the last one 0.3 + 0.1
    // seconds pass, and the scale starts over.
    for (const int note : {0, 1, 2, 2}) {
        EXPECT_EQ(heard(), note);
        engine::step(0.3f);
    }
    engine::step(0.1f);
    EXPECT_EQ(heard(), 0);
}

TEST_F(SweeperAudioTest, TheSameSoundKeepsItsDistance)
{
    sounds->PlayButNotTooMuch(sounds->chordFailed, true);
    EXPECT_TRUE(sounds->chordFailed->isPlaying());
    sounds->chordFailed->stop();
    engine::step(0.03f);
    sounds->PlayButNotTooMuch(sounds->chordFailed, true);
    EXPECT_FALSE(sounds->chordFailed->isPlaying());
    // Now 0.06 seconds after the sound that was heard, but only 0.03 after the refused one: a
    // refused request doesn't start the gap anew.
    engine::step(0.03f);
    sounds->PlayButNotTooMuch(sounds->chordFailed, true);
    EXPECT_TRUE(sounds->chordFailed->isPlaying());
}

// A track asked for while two are changing places has its turn afterwards.
TEST_F(SweeperAudioTest, MusicChangesOneAfterTheOther)
{
    for (const Sound& track : tracks) sounds->swapMusic(track);
    EXPECT_TRUE(tracks[0]->isPlaying());
    EXPECT_FALSE(tracks[1]->isPlaying() || tracks[2]->isPlaying());
    // Three seconds in small steps give both changes time to run, one after the other.
    for (int i = 0; i < 30; i++) engine::step(0.1f);
    EXPECT_FALSE(tracks[0]->isPlaying());
    EXPECT_TRUE(tracks[2]->isPlaying());
}

} // namespace
