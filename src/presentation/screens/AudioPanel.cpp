/*
 * Links the panel's controls to the audio settings. Setters and toggles change the model first and
 * then call updateFromModel, which redraws the controls from it, so the model stays the one source
 * of what is shown. show and hide fade the window and tell the delegate, and share one `fading`
 * handle so that a new fade replaces the old one.
 */
#include "presentation/screens/AudioPanel.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/AudioModel.hpp"

// Holds references only, so it must not outlive the fields it is built from; updateFromModel makes
// one just for the length of a draw call.
struct AudioPanel::Switch {
    const Image &on, &off, &fill, &background;
    const Ref<engine::Button>& button;
};

namespace {

template <class T> void setVisible(const engine::Ref<T>& part, bool visible)
{
    // Parts left unset are skipped, so panels with fewer controls can share this code.
    if (part) part->object().setActive(visible);
}

void tint(const engine::Ref<engine::Image>& image, engine::Color color)
{
    if (image) image->color = color;
}

void tint(const engine::Ref<engine::Button>& button, engine::Color color)
{
    if (button) tint(engine::Ref<engine::Image>(button->object().get<engine::Image>()), color);
}

} // namespace

void AudioPanel::started() { updateFromModel(false); }

void AudioPanel::init(Ref<IAudioPanelDelegate> del)
{
    panelDelegate = del;
    // Comes before the redraw, which reads the track's name.
    if (musicAudioModel) musicAudioModel->initMusicTrack();
    updateFromModel(false);
}

// Both fades go by the unscaled clock: the panel also opens from the pause dialog, while the game's time stands still.
void AudioPanel::show()
{
    // Works as a toggle: a call on an open panel closes it.
    if (isOpen()) return hide();
    isClosing = false;
    fading.stop(); // a panel still closing would switch itself off
    Extensions::Activate(object());
    fading = start(Anims::interpUnscaled(0.3f, Anims::Modes::EaseInOut,
                                         [window = panelWindow](float p) { Tools::setAlpha(window, p); }));
    if (panelDelegate) panelDelegate->audioPanelShown();
}

void AudioPanel::hide()
{
    if (!isOpen()) return;
    isClosing = true;
    // The delegate hears of the closing as the fade begins, not when the object goes off.
    if (panelDelegate) panelDelegate->audioPanelHidden();
    fading.stop();
    // The object is switched off only after the fade, since it has to stay active to be seen
    // fading.
    fading = start(Anims::interpUnscaled(
        0.2f, Anims::Modes::EaseInOut, [window = panelWindow](float p) { Tools::setAlpha(window, 1 - p); },
        [self = Ref<engine::SceneObject>(object())] { Extensions::Deactivate(self); }));
}

void AudioPanel::updateFromModel(bool forceResumeMusic)
{
    if (trackLabel && musicAudioModel) trackLabel->text = musicAudioModel->getTrackName();
    drawHaptics();

    // These two sliders must be set; the speed slider and the track label are optional.
    audioSlider->setValue(AudioModel::audioVolume);
    musicSlider->setValue(AudioModel::musicVolume);
    if (speedSlider) speedSlider->setValue(AudioModel::inputDragSpeed);

    const bool audio = AudioModel::audioEnabled, music = AudioModel::musicEnabled;
    draw({audioOnImage, audioOffImage, audioSliderFill, audioSliderBG, audioToggleBtn}, audio);
    draw({musicOnImage, musicOffImage, musicSliderFill, musicSliderBG, musicToggleBtn}, music);
    // Only setVolumeMusic asks for this, and music that is switched off stays off even then.
    if (music && musicAudioModel && forceResumeMusic) musicAudioModel->ResumeMusic(false);

    // The master image shows "on" while either sound or music is on, and "off" only when both are
    // off.
    for (const auto& image : masterToggleOnImage) setVisible(image, audio || music);
    for (const auto& image : masterToggleOffImage) setVisible(image, !audio && !music);
}

void AudioPanel::draw(const Switch& row, bool on)
{
    const engine::Color color = on ? colorSliderEnabled : colorSliderDisabled;
    setVisible(row.on, on);
    setVisible(row.off, !on);
    tint(row.fill, color);
    // The same colour at a quarter of the opacity sets the track apart from its fill.
    tint(row.background, color.withAlpha(0.25f));
    if (isButtonColoringEnabled) tint(row.button, color);
}

void AudioPanel::drawHaptics()
{
    const bool on = AudioModel::hapticEnabled;
    if (isButtonColoringEnabled) tint(hapticToggleBtn, on ? colorSliderEnabled : colorSliderDisabled);
    // Without hapticOn, the off object and the label are left alone too; only the button's tint
    // has been updated.
    if (!hapticOn) return;
    hapticOn->setActive(on);
    if (hapticOff) hapticOff->setActive(!on);
    // tm_hapticLabel wins if both labels are set.
    if (const auto& label = tm_hapticLabel ? tm_hapticLabel : hapticLabel)
        label->text = on ? hapticOnString : hapticOffString;
}

void AudioPanel::setVolumeAudio(float newVolume)
{
    AudioModel::setVolumeAudio(newVolume);
    updateFromModel(false);
}

void AudioPanel::setVolumeMusic(float newVolume)
{
    // Must be read before the model changes: going from 0 to 0.4 resumes the music, going from 0.4
    // to 0.6 does not.
    const bool wasSilent = AudioModel::musicVolume == 0;
    AudioModel::setVolumeMusic(newVolume);
    updateFromModel(wasSilent && newVolume > 0);
}

void AudioPanel::setDragSpeed(float newVal)
{
    AudioModel::setDragSpeed(newVal);
    updateFromModel(false);
}

void AudioPanel::toggleAudio()
{
    AudioModel::enableAudio(!AudioModel::audioEnabled);
    updateFromModel(false);
}

void AudioPanel::toggleMusic()
{
    AudioModel::enableMusic(!AudioModel::musicEnabled);
    updateFromModel(false);
}

void AudioPanel::toggleHaptic()
{
    AudioModel::enableHaptic(!AudioModel::hapticEnabled);
    updateFromModel(false);
    // Follows the switch, so that the impact is requested under the new setting.
    AudioModel::TriggerImpact(AudioModel::Impact::Medium);
}

void AudioPanel::toggleMusicTrack()
{
    if (musicAudioModel) musicAudioModel->toggleMusicTrack();
    // Redraws because the track's name may have changed.
    updateFromModel(false);
}
