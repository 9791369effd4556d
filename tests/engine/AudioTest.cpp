/*
 * Checks sound on two levels. AudioSource is driven by step() alone, so its playing time can be
 * counted in frames, and heardDuring() turns what it starts and stops into text. Mixer gets its
 * commands directly and renders through an OpenAL loopback device into a vector, whose peak tells
 * the volume and whose largest step tells of clicks. There the member now is the shared clock:
 * listen() advances it by the time that it renders, and commands carry it. The mixer tests run
 * twice, with the file streamed and loaded whole.
 */
#include "engine/sound/Audio.hpp"
#include "engine/scene/World.hpp"
#include "tests/engine/Heard.hpp"
#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <cmath>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <numbers>
#include <sndfile.h>
#include <unistd.h>

using namespace engine;

namespace {

class AudioSourceTest : public testing::Test {
protected:
    const AudioClip tick{.name = "tick", .length = 0.5f};
    AudioSource* source = nullptr;

    void SetUp() override
    {
        resetWorld();
        source = &newObject("speaker").add<AudioSource>();
        source->clip = &tick;
    }
    void TearDown() override { resetWorld(); }
    // How many frames of 0.1 s until it ends; 99 if it doesn't.
    int framesToEnd()
    {
        // The frame in which the source ends is counted too, so a clip of 0.5 s at pitch 1 gives
        // 5.
        int frames = 0;
        while (source->isPlaying() && frames < 99) step(0.1f), frames++;
        return frames;
    }
};

TEST_F(AudioSourceTest, PlaysForItsLengthOnTheFramesClock)
{
    source->play();
    EXPECT_EQ(framesToEnd(), 5);
    // A new pitch applies to what is left of the clip. One frame at pitch 2 uses up 0.2 s of the
    // 0.5 s, and the remaining 0.3 s take 0.6 s at pitch 0.5, which is 6 frames.
    source->setPitch(2);
    source->play();
    step(0.1f);
    source->setPitch(0.5f); // 0.3 s of the clip are left
    EXPECT_EQ(framesToEnd(), 6);
    source->setPitch(1);
    // The source counts as playing during its delay as well: 0.25 s and 0.5 s are 0.75 s, which
    // end within the eighth frame.
    source->playDelayed(0.25f);
    EXPECT_EQ(framesToEnd(), 8);
    source->isLooping = true;
    source->play();
    EXPECT_EQ(framesToEnd(), 99);
}

TEST_F(AudioSourceTest, PlayGoesOnAfterAPauseAndRestartsOtherwise)
{
    source->play();
    step(0.3f);
    source->pause();
    EXPECT_FALSE(source->isPlaying());
    // Time spent in a pause uses up nothing of the clip: 0.3 s were played before it, so 2 frames
    // are left however long it lasts.
    step(5);
    source->play();
    EXPECT_EQ(framesToEnd(), 2);
    // This call comes after the clip has ended and the next one while it still sounds. Both begin
    // at the start, so the last count is 5 and not 2.
    source->play();
    step(0.3f);
    source->play();
    EXPECT_EQ(framesToEnd(), 5);
}

TEST_F(AudioSourceTest, AskedForTwiceInAFrameItIsHeardOnce)
{
    // Two calls within a frame give one line. The call in the next frame cuts the sound off and
    // starts it anew, hence a stop and a play at the same time. What still sounds when the
    // recording ends gets no stop line.
    const std::string heard = heardDuring([&] {
        for (int i = 0; i < 2; i++) source->play(), source->play(), step(0.1f);
    });
    EXPECT_EQ(heard, "0.000 play tick\n0.100 stop tick\n0.100 play tick\n");
}

TEST_F(AudioSourceTest, BeginsWhereTheSourceIsThatItContinues)
{
    AudioSource& before = newObject("before").add<AudioSource>();
    before.clip = &tick;
    before.isLooping = true;
    // The other source isn't playing yet, so there is no place to take over and the clip runs its
    // full 5 frames.
    source->continues = before;
    source->play();
    EXPECT_EQ(framesToEnd(), 5);
    before.play();
    for (int i = 0; i < 8; i++) step(0.1f); // once around and 0.3 s on
    // 0.8 s into a loop of 0.5 s is 0.3 s after its beginning, which leaves 0.2 s of this source,
    // as it doesn't loop itself.
    source->play();
    EXPECT_EQ(framesToEnd(), 2);
}

TEST_F(AudioSourceTest, FallsSilentWithItsObjectAndWithoutAClip)
{
    source->play();
    // Hiding the object ends the sound, and what is asked for meanwhile is dropped and not kept
    // for later: showing the object again starts nothing.
    source->object().setActive(false);
    EXPECT_FALSE(source->isPlaying());
    source->play();
    source->playDelayed(1);
    EXPECT_FALSE(source->isPlaying());
    source->object().setActive(true);
    EXPECT_FALSE(source->isPlaying());
    source->clip = nullptr;
    // With no clip to look at, each of the three calls has to cope with the null pointer.
    source->play();
    source->pause();
    source->stop();
    EXPECT_FALSE(source->isPlaying());
}

// Mixes into memory instead of a device. The sound is a sine that ends where it begins, so that a seam, a cut and a
// jump of the volume all show as a step that no sine of its height makes.
class MixerTest : public testing::TestWithParam<bool> {
protected:
    static constexpr int rate = 44100, wave = 100;
    // A sine changes most where it crosses zero, by its height times 2 pi over the samples of a
    // wave: about 0.031 from one sample to the next. The tests allow 10 or 20 percent more.
    static constexpr float height = 0.5f, steepest = height * 2 * std::numbers::pi_v<float> / wave;
    // The process id keeps test programs that run at the same time from overwriting or deleting
    // each other's file.
    const std::filesystem::path file = std::filesystem::temp_directory_path() / fmt::format("wave-{}.wav", getpid());
    ALCdevice* device = alcLoopbackOpenDeviceSOFT(nullptr);
    std::unique_ptr<Mixer> mixer;
    std::vector<float> heard; // the left side, as high as the sound at full volume
    double now = 0;
    using Kind = Mixer::Command::Kind;

    void SetUp() override
    {
        // listen() relies on this format: floats, two to a frame, at the same rate as the file.
        mixer = std::make_unique<Mixer>(device,
                                        std::vector<int>{ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                                                         ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, rate});
        std::vector<float> samples(wave * 200 * 2); // 0.45 s, in stereo
        // Both channels of a frame get the same value, as i / 2 is the frame. Dividing by the
        // master gain cancels what the mixer applies, so that a voice with gain 1 is heard with
        // the amplitude height.
        for (std::size_t i = 0; i < samples.size(); i++)
            samples[i] = height / Mixer::masterGain * std::sin(float(i / 2) * 2 * std::numbers::pi_v<float> / wave);
        SF_INFO info{};
        info.samplerate = rate, info.channels = 2, info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
        SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
        sf_writef_float(out, samples.data(), sf_count_t(samples.size() / 2));
        sf_close(out);
    }
    void TearDown() override { std::filesystem::remove(file); }

    void play(int voice, float gain, bool isLooping = true)
    {
        mixer->follow({.kind = Kind::Play,
                       .voice = voice,
                       .gain = gain,
                       .file = file,
                       .isLooping = isLooping,
                       .isStreamed = GetParam()},
                      now);
    }
    // Forgets what was heard before.
    void listen(double seconds)
    {
        heard.clear();
        constexpr int frames = 441;
        // A block of 441 frames is 10 ms, and the mixer is served before each one. The millisecond
        // taken off the end keeps rounding errors in now from adding a block: 0.1 s gives 10 of
        // them.
        for (const double end = now + seconds - 0.001; now < end; now += double(frames) / rate) {
            float buffer[frames * 2];
            mixer->service(now);
            alcRenderSamplesSOFT(device, buffer, frames);
            for (int i = 0; i < frames; i++) heard.push_back(buffer[i * 2]);
        }
    }
    float loudest() const
    {
        // Needs a listen() before it, since an empty vector has no largest element to read.
        return std::abs(
            *std::max_element(heard.begin(), heard.end(), [](float a, float b) { return std::abs(a) < std::abs(b); }));
    }
    float steepestStep() const
    {
        float most = 0;
        // Compares only within one listen(): a jump between the last sample of one call and the
        // first of the next goes unnoticed.
        for (std::size_t i = 1; i < heard.size(); i++) most = std::max(most, std::abs(heard[i] - heard[i - 1]));
        return most;
    }
};

TEST_P(MixerTest, LoopsWithoutASeam)
{
    play(1, 1);
    listen(0.1); // the limiter looks ahead, so that nothing is heard at first
    listen(2);
    EXPECT_NEAR(loudest(), height, 0.01);
    EXPECT_LT(steepestStep(), steepest * 1.1f);
    // A gap at the seam would show as a run of quiet samples. The sine passes through the band of
    // 0.02 around zero so fast that no more than two in a row fall into it.
    int silent = 0, longest = 0;
    for (float sample : heard) longest = std::max(longest, silent = std::abs(sample) < 0.02f ? silent + 1 : 0);
    EXPECT_LT(longest, 5);
}

TEST_P(MixerTest, TheVolumeHoldsFromTheFirstSampleAndGlidesLater)
{
    play(1, 0.1f);
    listen(0.1);
    // A voice that began at full volume and glided down to 0.1 would give a higher peak here.
    EXPECT_NEAR(loudest(), height * 0.1f, 0.005);
    // Changed at once, the gain could make a step of up to 0.9 * 0.5 = 0.45, while the limit below
    // is about 0.038.
    mixer->follow({.kind = Kind::Adjust, .voice = 1, .gain = 1}, now);
    listen(0.2);
    EXPECT_NEAR(loudest(), height, 0.01);
    EXPECT_LT(steepestStep(), steepest * 1.2f);
}

TEST_P(MixerTest, StopsPausesAndGoesOnWithoutAClick)
{
    play(1, 1);
    listen(0.1);
    mixer->follow({.kind = Kind::Pause, .voice = 1}, now);
    listen(0.2);
    EXPECT_LT(steepestStep(), steepest * 1.2f);
    // The fade lies within the 0.2 s heard before, so from here on the silence must be exact.
    listen(0.1);
    EXPECT_EQ(loudest(), 0);
    mixer->follow({.kind = Kind::Resume, .voice = 1}, now);
    listen(0.2);
    EXPECT_NEAR(loudest(), height, 0.01);
    EXPECT_LT(steepestStep(), steepest * 1.2f);
    mixer->follow({.kind = Kind::Stop, .voice = 1}, now);
    listen(0.2);
    EXPECT_LT(steepestStep(), steepest * 1.2f);
    EXPECT_TRUE(mixer->isIdle());
}

TEST_P(MixerTest, ASoundEndsByItselfAndManyMakeRoom)
{
    play(1, 1, false);
    // The file lasts 20000 frames, about 0.45 s. The voice is still busy after 0.4 s and must be
    // free after 0.6 s.
    listen(0.4);
    EXPECT_FALSE(mixer->isIdle());
    listen(0.2);
    EXPECT_TRUE(mixer->isIdle());
    // 98 voices are asked for at the same moment. Whether or not each finds room, none may be left
    // once the length of the file has passed.
    for (int voice = 2; voice < 100; voice++) play(voice, 0.01f, false);
    listen(0.6);
    EXPECT_TRUE(mixer->isIdle());
}

TEST_P(MixerTest, ASoundCanBeginExactlyWhereAnotherIs)
{
    play(1, 0.4f);
    listen(0.5); // into the second turn, and half a wave beside its beginning
    // Joins voice 1 through along. 0.5 s are 22050 frames, so voice 1 is 2050 frames or 20.5 waves
    // into its second turn. Begun at the start of the file, the new voice would run against it and
    // nearly cancel it.
    mixer->follow({.kind = Kind::Play,
                   .voice = 2,
                   .gain = 0.4f,
                   .file = file,
                   .isLooping = true,
                   .isStreamed = GetParam(),
                   .along = 1},
                  now);
    listen(0.6);
    EXPECT_NEAR(loudest(), 0.8f * height, 0.01); // in step: together they are twice as high
}

TEST_P(MixerTest, ManyLoudSoundsStayWithinWhatADeviceCanPlay)
{
    // Eight equal voices in step would add up to 8 * 0.5 = 4. The result must be held to 1 and
    // still use most of that range.
    for (int voice = 1; voice <= 8; voice++) play(voice, 1);
    listen(0.5);
    EXPECT_GT(loudest(), 0.9f);
    EXPECT_LE(loudest(), 1);
}

INSTANTIATE_TEST_SUITE_P(, MixerTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Streamed" : "Whole"; });

} // namespace
