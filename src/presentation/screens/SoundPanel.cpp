#include "presentation/screens/SoundPanel.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/World.hpp"
#include "engine/sound/Audio.hpp"
#include "presentation/kit/BackdropBlur.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/sound/RoundAudioModel.hpp"

using engine::Button;
using engine::Image;
using engine::Label;
using engine::SceneObject;
using engine::Slider;

namespace {

constexpr float sliderRowHeight = 78, labelRowHeight = 62; // with the space to the next one
constexpr auto left = Label::Align::Left;

// Builds the rows one below the other.
struct Builder {
    SceneObject& panel;
    const Look& look;
    float top; // of the next row

    SceneObject& addRow(const char* name, float rowHeight)
    {
        const float height = rowHeight - 6;
        SceneObject& row = addBox(panel, name, {0, top - height / 2, 313, height});
        top -= rowHeight;
        addPicture(row, "box", {0, 0, 313, height}, look.theme.well);
        return row;
    }

    void addIcon(SceneObject& row, const char* icon) { addPicture(row, icon, {-129, 0, 26, 26}, look.theme.highlight); }

    struct SliderRow {
        SceneObject& object;
        Slider& slider;
        Image& fill;
    };
    SliderRow addSlider(const char* label, void (AudioPanel::*changed)(float), AudioPanel& logic)
    {
        SceneObject& row = addRow(label, sliderRowHeight);
        addText(row, label, {-104, 15, 170}, {.size = Type::label, .color = look.theme.text, .align = left});
        // The whole row answers, not only the thin track.
        SceneObject& area = addBox(row, "Slider", {-19, 0, 186, 72});
        Image& touch = area.add<Image>();
        touch.color.a = 0;
        addPicture(area, "slider-track", {0, -13, 170, 12});
        Image& fill = addPicture(area, "slider-fill", {0, -13, 166, 8}, Paint::switchedOn);
        Image& knob = addPicture(area, "slider-knob", {0, -15, 40, 42});
        Slider& slider = area.add<Slider>();
        slider.fill = &fill.rect();
        slider.knob = &knob.rect();
        slider.changed.add(logic, changed);
        return {row, slider, fill};
    }

    struct Switch {
        Button& button;
        Image &on, &off;
    };
    Switch addSwitch(SceneObject& row, const char* iconOn, const char* iconOff, void (AudioPanel::*toggled)(),
                     AudioPanel& logic)
    {
        SceneObject& area = addBox(row, "Switch", {118, -2, 76, row.rect().height()});
        Image& touch = area.add<Image>();
        touch.color.a = 0;
        Button& button = area.add<Button>();
        button.clicked.add(logic, toggled);
        Image& on = addPicture(area, "toggle-on", {0, 0, 60, 38});
        Image& off = addPicture(area, "toggle-off", {0, 0, 60, 38});
        // The row's icon belongs to the switch's picture, so that it changes with it.
        addPicture(on.object(), iconOn, {-247, 2, 26, 26}, look.theme.highlight);
        addPicture(off.object(), iconOff, {-247, 2, 26, 26}, look.theme.secondText);
        return {button, on, off};
    }
};

// All of it leads to the next track: the name fades over, and the arrow hops ahead.
void addTrackRow(Builder& build, const TextStyle& style, AudioPanel& logic)
{
    constexpr float time = 0.15f, way = 4;
    SceneObject& track = build.addRow("Track", labelRowHeight);
    build.addIcon(track, "icon-music-on");
    Label& name = addText(track, "Track", {-104, 0, 176}, style);
    logic.trackLabel = name;
    SceneObject& chip = addPicture(track, "chip", {118, -1, 66, 42}, build.look.theme.chip).object();
    Image& arrow = addPicture(chip, "icon-arrow-right", {0, 2, 22, 22});
    SceneObject& area = addLayer(track, "Next");
    area.add<Image>().color.a = 0;
    area.add<Button>().clicked.add([panel = engine::Ref(logic), name = engine::Ref(name), arrow = engine::Ref(arrow)] {
        panel->toggleMusicTrack();
        panel->start(Anims::fadeIn(name, time));
        const engine::Vec3 rest{0, 2, 0};
        panel->start(
            Anims::localMove(arrow->transform(), rest + engine::Vec3(way, 0, 0), rest, time, 0, Anims::Modes::EaseIn));
    });
}

// There is one music track for all models, so any will do for it. This one also lets the level of the effects be heard.
RoundAudioModel& addSounds(AudioPanel& logic)
{
    auto& sounds = logic.object().add<RoundAudioModel>();
    auto& tap = logic.object().add<engine::AudioSource>();
    tap.clip = engine::AudioClip::find("tap");
    if (tap.clip) tap.authoredVolume = tap.clip->volume;
    sounds.buttonTapped = tap;
    sounds.audioPanel = logic;
    return sounds;
}

} // namespace

AudioPanel& buildSoundPanel(SceneObject& parent, const Look& look, const SoundPanelRows& rows)
{
    const float extra = (rows.hasDragSpeed ? sliderRowHeight : 0) + (rows.hasMusicTrack ? labelRowHeight : 0);
    const float up = extra / 2;

    SceneObject& object = addLayer(parent, "AudioPanel");
    AudioPanel& logic = object.add<AudioPanel>();
    RoundAudioModel& sounds = addSounds(logic);
    logic.musicAudioModel = sounds;
    SceneObject& window = addLayer(object, "Window");
    window.add<engine::CanvasGroup>();
    logic.panelWindow = window;
    addDim(window).object().add<BackdropBlur>();
    SceneObject& panel = addMiddleGroup(window, "Panel", 205 + up, -186 - up);
    addPicture(panel, look.theme.panel, {0, -2, 355, 366 + extra}).takesHits = true;
    popIn(addRibbon(panel, "Sound", {0, 174 + up, 236, 60}, look.accent.base, look.onAccent)
              .object()
              .parent()
              ->transform(),
          1);

    Builder build{panel, look, 133 + up};
    const auto effects = build.addSlider("Effects", &AudioPanel::setVolumeAudio, logic);
    const auto effectsSwitch =
        build.addSwitch(effects.object, "icon-sound-on", "icon-sound-off", &AudioPanel::toggleAudio, logic);
    effects.slider.changed.add(sounds, &RoundAudioModel::PlayAudioSliderDing);
    logic.audioSlider = effects.slider;
    logic.audioSliderFill = effects.fill;
    logic.audioToggleBtn = effectsSwitch.button;
    logic.audioOnImage = effectsSwitch.on;
    logic.audioOffImage = effectsSwitch.off;

    const auto music = build.addSlider("Music", &AudioPanel::setVolumeMusic, logic);
    const auto musicSwitch =
        build.addSwitch(music.object, "icon-music-on", "icon-music-off", &AudioPanel::toggleMusic, logic);
    logic.musicSlider = music.slider;
    logic.musicSliderFill = music.fill;
    logic.musicToggleBtn = musicSwitch.button;
    logic.musicOnImage = musicSwitch.on;
    logic.musicOffImage = musicSwitch.off;

    if (rows.hasDragSpeed) {
        const auto speed = build.addSlider("Drag speed", &AudioPanel::setDragSpeed, logic);
        logic.speedSlider = speed.slider;
        build.addIcon(speed.object, "icon-hand");
    }

    const TextStyle rowLabel{.size = Type::label, .color = look.theme.text, .align = left};
    if (rows.hasMusicTrack) addTrackRow(build, rowLabel, logic);
    SceneObject& haptics = build.addRow("Haptics", labelRowHeight);
    logic.tm_hapticLabel = addText(haptics, logic.hapticOnString, {-104, 0, 176}, rowLabel);
    const auto hapticSwitch =
        build.addSwitch(haptics, "icon-haptic-on", "icon-haptic-off", &AudioPanel::toggleHaptic, logic);
    logic.hapticToggleBtn = hapticSwitch.button;
    logic.hapticOn = hapticSwitch.on.object();
    logic.hapticOff = hapticSwitch.off.object();

    Button& done = addButton(panel, {.label = "Done", .size = Type::primary}, {0, -130 - up, 319, 68});
    done.clicked.add(logic, &AudioPanel::hide);

    logic.colorSliderEnabled = Paint::switchedOn;
    logic.colorSliderDisabled = Paint::switchedOff;
    logic.isButtonColoringEnabled = false;
    object.setActive(false);
    return logic;
}

void bindSpeaker(Button& button, AudioPanel& panel)
{
    button.clicked.add(panel, &AudioPanel::show);
    Image& on = *button.face->object().getBelow<Image>(true);
    Image& off = engine::copy(on, on.transform().parent());
    off.sprite = engine::Sprite::find("icon-sound-off");
    off.object().setActive(false);
    panel.masterToggleOnImage.push_back(on);
    panel.masterToggleOffImage.push_back(off);
}
