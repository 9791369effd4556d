/*
 * Drives the sound panel from its opener's side and from its controls, with frames stepped by
 * hand. The panel is built on the stage's canvas, and its delegate notes what it is told. The
 * settings are static in AudioModel, so the fixture loads them before init, and the tests read
 * them there after moving a slider or pressing a button. Fades need frames to run, while the
 * delegate is told during the call itself.
 */
#include "Stage.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "presentation/screens/SoundPanel.hpp"
#include "presentation/sound/AudioModel.hpp"

using testing::ElementsAre;

namespace {

// Keeps the calls in order, so one comparison shows both a missing or doubled call and a wrong
// order.
struct Opener : engine::Component, IAudioPanelDelegate {
    std::vector<std::string> heard;
    void audioPanelShown() override { heard.push_back("shown"); }
    void audioPanelHidden() override { heard.push_back("hidden"); }
};

struct AudioPanelTest : Stage {
    Opener& opener = make<Opener>();
    // Needs the canvas, which the Stage constructor has already loaded by the time the members are
    // initialised.
    AudioPanel& panel = buildSoundPanel(*engine::findObject("Canvas"), Look::of("golf"), {.hasDragSpeed = true});

    AudioPanelTest()
    {
        AudioModel::loadSettings();
        panel.init(&opener);
    }
    float windowAlpha() const { return panel.panelWindow->get<engine::CanvasGroup>()->alpha; }
};

TEST_F(AudioPanelTest, OpensAndClosesAndTellsEachOnce)
{
    panel.show();
    seconds(0.5f);
    EXPECT_EQ(windowAlpha(), 1);
    // The panel is already open, so this call must not tell the opener a second time.
    panel.show();
    panel.hide();
    EXPECT_THAT(opener.heard, ElementsAre("shown", "hidden"));
    seconds(0.5f);
    EXPECT_FALSE(panel.object().isActive());
}

TEST_F(AudioPanelTest, OpenedAgainWhileItClosesItStays)
{
    panel.show();
    seconds(0.5f);
    panel.hide();
    // Six frames, so the closing is still under way when the panel is shown again. The full second
    // afterwards would reveal a leftover closing that still switches the object off.
    seconds(0.1f);
    panel.show();
    seconds(1);
    EXPECT_THAT(opener.heard, ElementsAre("shown", "hidden", "shown"));
    EXPECT_TRUE(panel.object().isActive());
    EXPECT_EQ(windowAlpha(), 1);
}

TEST_F(AudioPanelTest, OpensAndClosesWhileTheGamesTimeStandsStill)
{
    // Frames go on being stepped, but scaled time no longer advances, so a fade that counted it
    // would never end.
    engine::Time::setScale(0);
    panel.show();
    seconds(0.5f);
    EXPECT_EQ(windowAlpha(), 1);
    panel.hide();
    seconds(0.5f);
    EXPECT_FALSE(panel.object().isActive());
}

TEST_F(AudioPanelTest, BackWithItsScreenItCanStillBeClosed)
{
    engine::SceneObject& screen = *engine::findObject("Canvas");
    panel.show();
    // No frame has passed since show(), so the screen goes off in the middle of the opening.
    screen.setActive(false);
    screen.setActive(true);
    panel.hide();
    seconds(0.5f);
    EXPECT_FALSE(panel.object().isActive());
}

TEST_F(AudioPanelTest, ItsControlsChangeTheSettingsAndShowThem)
{
    panel.show();
    seconds(0.5f);
    panel.audioSlider->setValue(0.5f);
    panel.speedSlider->setValue(0.9f);
    EXPECT_FLOAT_EQ(AudioModel::audioVolume, 0.5f);
    EXPECT_FLOAT_EQ(AudioModel::inputDragSpeed, 0.9f);

    panel.audioToggleBtn->press();
    panel.hapticToggleBtn->press();
    EXPECT_FALSE(AudioModel::audioEnabled || AudioModel::hapticEnabled);
    EXPECT_TRUE(panel.audioOffImage->object().isActive());
    EXPECT_FALSE(panel.audioOnImage->object().isActive());
    EXPECT_EQ(panel.audioSliderFill->color, panel.colorSliderDisabled);
    EXPECT_EQ(panel.tm_hapticLabel->text, "Haptic feedback OFF");
    EXPECT_TRUE(panel.musicOnImage->object().isActive());
}

TEST_F(AudioPanelTest, MusicRaisedFromNothingPlaysAgain)
{
    AudioModel& model = make<AudioModel>(); // of the scene: the panel doesn't know it
    engine::AudioSource& track = make<engine::AudioSource>();
    track.clip = engine::AudioClip::find("home");
    track.isLooping = true;
    // At volume 0 PlayMusic leaves the track silent, and raising the slider later has to start it.
    AudioModel::setVolumeMusic(0);
    model.PlayMusic(track, false);
    EXPECT_FALSE(track.isPlaying());
    panel.show();
    panel.musicSlider->setValue(0.4f);
    EXPECT_TRUE(track.isPlaying());
}

TEST_F(AudioPanelTest, LevelsCanBeHeardWhileTheyAreSet)
{
    panel.show();
    auto& ding = *panel.object().get<engine::AudioSource>();
    for (const auto& slider : {panel.audioSlider, panel.musicSlider}) {
        // The first wait covers the opening, the second lets the ding of the slider before run
        // out.
        seconds(0.5f);
        EXPECT_FALSE(ding.isPlaying());
        slider->setValue(0.5f);
        EXPECT_TRUE(ding.isPlaying());
        EXPECT_EQ(ding.volume(), AudioModel::EffectiveVolume(0.5f));
    }
}

TEST_F(AudioPanelTest, EverySpeakerIsCrossedOutWhileNothingIsHeard)
{
    std::vector<engine::Button*> speakers;
    for (int i = 0; i < 2; i++) {
        speakers.push_back(&addRoundButton(*engine::findObject("Canvas"), "icon-sound-on", {}));
        bindSpeaker(*speakers.back(), panel);
    }
    speakers.back()->press();
    EXPECT_TRUE(panel.isOpen());
    const auto shown = [&] {
        std::vector<std::string> icons;
        for (engine::Button* speaker : speakers)
            icons.push_back(speaker->face->object().getBelow<engine::Image>()->sprite->name);
        return icons;
    };
    // Only the effects go off here. Music can still be heard, so the icons stay until it is off
    // too.
    panel.toggleAudio();
    EXPECT_THAT(shown(), testing::Each(testing::HasSubstr("icon-sound-on")));
    panel.toggleMusic();
    EXPECT_THAT(shown(), testing::Each(testing::HasSubstr("icon-sound-off")));
}

} // namespace
