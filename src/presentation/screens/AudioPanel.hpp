// The sound settings: switches and sliders for effects and music, haptics, and where a title has them drag speed and
// music tracks. Its scene wires the controls; what is marked optional may be left out.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/scene/Component.hpp"
#include <string>
#include <vector>

namespace engine {
class Button;
class Image;
class Label;
class Slider;
} // namespace engine
class AudioModel;

// Whoever opened the panel; a round stands still meanwhile.
class IAudioPanelDelegate {
public:
    virtual ~IAudioPanelDelegate() = default;
    virtual void audioPanelShown() = 0;
    virtual void audioPanelHidden() = 0;
};

class AudioPanel : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Image = Ref<engine::Image>;

    Ref<IAudioPanelDelegate> panelDelegate;
    Ref<engine::SceneObject> panelWindow;                         // what fades
    Ref<AudioModel> musicAudioModel;                              // optional: knows the tracks
    std::vector<Image> masterToggleOnImage, masterToggleOffImage; // one of each on all buttons that open it
    Image audioOnImage, audioOffImage, musicOnImage, musicOffImage;
    Ref<engine::Button> audioToggleBtn, musicToggleBtn;
    Ref<engine::Slider> audioSlider, musicSlider;
    Image audioSliderFill, audioSliderBG, musicSliderFill, musicSliderBG; // backgrounds optional
    Ref<engine::Slider> speedSlider;                                      // optional
    Ref<engine::Label> trackLabel;                                        // optional
    Ref<engine::Button> hapticToggleBtn;                                  // optional
    Ref<engine::SceneObject> hapticOn, hapticOff;                         // optional, both or none
    Ref<engine::Label> hapticLabel, tm_hapticLabel;                       // optional; the second goes first
    engine::Color colorSliderEnabled = Colors::green(), colorSliderDisabled = Colors::red();
    bool isButtonColoringEnabled = true;
    std::string hapticOnString = "Haptic feedback ON";
    std::string hapticOffString = "Haptic feedback OFF";

    void init(Ref<IAudioPanelDelegate> del);
    void updateFromModel(bool forceResumeMusic);
    void show(); // closes it if it is open
    void hide();
    bool isOpen() const { return !isClosing && isActiveAndEnabled(); }

    // For the controls.
    void setVolumeAudio(float newVolume);
    void setVolumeMusic(float newVolume);
    void setDragSpeed(float newVal);
    void toggleAudio();
    void toggleMusic();
    void toggleHaptic();
    void toggleMusicTrack();

protected:
    void started() override;
    void disabled() override { isClosing = false; }

private:
    struct Switch; // what shows one of the two settings
    bool isClosing = false;
    engine::RoutineHandle fading;

    void draw(const Switch& row, bool on);
    void drawHaptics();
};
