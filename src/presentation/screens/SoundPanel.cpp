/*
 * Builds the sound panel and gives its controls to one `AudioPanel`, whose methods they call.
 * `buildSoundPanel` makes the layer, the window that fades and the panel, lets `Rows` stack the
 * settings downwards, and adds the sounds and the button that closes it. `bindSpeaker` then ties a
 * button outside to the finished panel, and may do so for several buttons.
 */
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
using engine::Ref;
using engine::SceneObject;
using engine::Slider;

namespace {

// A row's box is 6 lower than this: 72 for a slider, 56 for a label.
constexpr float sliderRowHeight = 78, labelRowHeight = 62; // with the space to the next one
constexpr auto left = Label::Align::Left;

// The rows, one below the other. Each hands its controls to the panel's logic.
struct Rows {
    // References only, so a `Rows` must not outlive the build; handlers that stay behind can't
    // capture it.
    AudioPanel& logic;
    SceneObject& panel;
    const Look& look;
    float top; // of the next row

    SceneObject& add(const char* name, float rowHeight)
    {
        const float height = rowHeight - 6;
        // Places count from the middle, `top` from the upper edge. With `top` at 133 a slider row
        // has its middle at 97 and ends at 61, and the next one begins at 55.
        SceneObject& row = addBox(panel, name, {0, top - height / 2, 313, height});
        top -= rowHeight;
        addPicture(row, "box", {0, 0, 313, height}, look.theme.well);
        return row;
    }

    void addIcon(SceneObject& row, const char* icon) { addPicture(row, icon, {-129, 0, 26, 26}, look.theme.highlight); }

    Label& addLabel(SceneObject& row, const std::string& text, float y = 0, float width = 176)
    {
        return addText(row, text, {-104, y, width}, {.size = Type::label, .color = look.theme.text, .align = left});
    }

    SceneObject& addSlider(const char* label, void (AudioPanel::*changed)(float), Ref<Slider>& slider, Ref<Image>& fill)
    {
        SceneObject& row = add(label, sliderRowHeight);
        addLabel(row, label, 15, 170);
        // The whole row answers, not only the thin track.
        SceneObject& area = addBox(row, "Slider", {-19, 0, 186, 72});
        // Invisible, but it gives the slider a surface as large as the area.
        area.add<Image>().color.a = 0;
        addPicture(area, "slider-track", {0, -13, 170, 12});
        fill = addPicture(area, "slider-fill", {0, -13, 166, 8}, Paint::switchedOn);
        Image& knob = addPicture(area, "slider-knob", {0, -15, 40, 42});
        slider = area.add<Slider>();
        // The slider moves these two parts itself. The panel gets `fill` as well, through the
        // caller's ref.
        slider->fill = &fill->rect();
        slider->knob = &knob.rect();
        slider->changed.add(logic, changed);
        return row;
    }

    // `icon` stands for two: "icon-sound" for icon-sound-on and icon-sound-off.
    void addSwitch(SceneObject& row, const std::string& icon, void (AudioPanel::*toggled)(), Ref<Button>& button,
                   Ref<Image>& on, Ref<Image>& off)
    {
        // As high as the row, so that a tap just above or below the small picture still counts.
        SceneObject& area = addBox(row, "Switch", {118, -2, 76, row.rect().height()});
        area.add<Image>().color.a = 0;
        button = area.add<Button>();
        button->clicked.add(logic, toggled);
        on = addPicture(area, "toggle-on", {0, 0, 60, 38});
        // Lies exactly on `on`, so only one of the two should be active at a time.
        off = addPicture(area, "toggle-off", {0, 0, 60, 38});
        // The row's icon belongs to the switch's picture, so that it changes with it.
        addPicture(on->object(), icon + "-on", {-247, 2, 26, 26}, look.theme.highlight);
        // Counted from the switch: 118 - 247 = -129 and -2 + 2 = 0, the place where `addIcon` puts
        // the icon of a row without a switch. If the switch moves, these numbers have to move
        // against it.
        addPicture(off->object(), icon + "-off", {-247, 2, 26, 26}, look.theme.secondText);
    }

    void addEffects()
    {
        SceneObject& row = addSlider("Effects", &AudioPanel::setVolumeAudio, logic.audioSlider, logic.audioSliderFill);
        addSwitch(row, "icon-sound", &AudioPanel::toggleAudio, logic.audioToggleBtn, logic.audioOnImage,
                  logic.audioOffImage);
    }

    void addMusic()
    {
        SceneObject& row = addSlider("Music", &AudioPanel::setVolumeMusic, logic.musicSlider, logic.musicSliderFill);
        addSwitch(row, "icon-music", &AudioPanel::toggleMusic, logic.musicToggleBtn, logic.musicOnImage,
                  logic.musicOffImage);
    }

    void addDragSpeed()
    {
        // The panel has no member for this fill. The ref may go, since the slider points to the
        // picture's rect and not to the ref.
        Ref<Image> fill;
        addIcon(addSlider("Drag speed", &AudioPanel::setDragSpeed, logic.speedSlider, fill), "icon-hand");
    }

    // All of it leads to the next track: the name fades over, and the arrow hops ahead.
    void addTrack()
    {
        constexpr float time = 0.15f, way = 4;
        SceneObject& track = add("Track", labelRowHeight);
        addIcon(track, "icon-music-on");
        Label& name = addLabel(track, "Track");
        logic.trackLabel = name;
        SceneObject& chip = addPicture(track, "chip", {118, -1, 66, 42}, look.theme.chip).object();
        Image& arrow = addPicture(chip, "icon-arrow-right", {0, 2, 22, 22});
        SceneObject& area = addLayer(track, "Next");
        area.add<Image>().color.a = 0;
        // Runs long after the build, so it holds refs of its own to what it needs.
        area.add<Button>().clicked.add([panel = Ref(logic), name = Ref(name), arrow = Ref(arrow)] {
            panel->toggleMusicTrack();
            panel->start(Anims::fadeIn(name, time));
            // `rest` repeats the place given to the arrow above; if one changes, so must the
            // other. The arrow starts 4 to the right and slides back to it.
            const engine::Vec3 rest{0, 2, 0}, ahead{way, 2, 0};
            panel->start(Anims::localMove(arrow->transform(), ahead, rest, time, 0, Anims::Modes::EaseIn));
        });
    }

    void addHaptics()
    {
        SceneObject& row = add("Haptics", labelRowHeight);
        logic.tm_hapticLabel = addLabel(row, logic.hapticOnString);
        // The panel keeps the objects of these two pictures and not the images, so the refs are
        // needed only here.
        Ref<Image> on, off;
        addSwitch(row, "icon-haptic", &AudioPanel::toggleHaptic, logic.hapticToggleBtn, on, off);
        logic.hapticOn = on->object();
        logic.hapticOff = off->object();
    }
};

// There is one music track for all models, so any will do for it. This one also lets the levels be heard: that of the
// music only while it stands still, as behind the pause dialog.
void addSounds(AudioPanel& logic)
{
    auto& sounds = logic.object().add<RoundAudioModel>();
    auto& tap = logic.object().add<engine::AudioSource>();
    tap.clip = engine::AudioClip::find("tap");
    // Without a clip of that name the source keeps its own volume.
    if (tap.clip) tap.authoredVolume = tap.clip->volume;
    sounds.buttonTapped = tap;
    sounds.audioPanel = logic;
    logic.musicAudioModel = sounds;
    logic.audioSlider->changed.add(sounds, &RoundAudioModel::PlayAudioSliderDing);
    // The ding sounds if there is no music or it isn't playing; otherwise the music itself lets
    // the new level be heard.
    logic.musicSlider->changed.add([sounds = Ref(sounds)](float) {
        const Sound& music = *AudioModel::activeMusic;
        if (!music || !music->isPlaying()) sounds->PlayMusicSliderDing();
    });
}

} // namespace

AudioPanel& buildSoundPanel(SceneObject& parent, const Look& look, const SoundPanelRows& rows)
{
    const float extra = (rows.hasDragSpeed ? sliderRowHeight : 0) + (rows.hasMusicTrack ? labelRowHeight : 0);
    // With both optional rows `extra` is 78 + 62 = 140: the ribbon and the first row go up by 70,
    // and the Done button goes down by 70.
    const float up = extra / 2;

    SceneObject& object = addLayer(parent, "AudioPanel");
    AudioPanel& logic = object.add<AudioPanel>();
    SceneObject& window = addLayer(object, "Window");
    window.add<engine::CanvasGroup>();
    // The window fades and not the panel's own object, which carries the logic and the sounds.
    logic.panelWindow = window;
    addDim(window).object().add<BackdropBlur>();
    SceneObject& panel = addMiddleGroup(window, "Panel", 205 + up, -186 - up);
    addPicture(panel, look.theme.panel, {0, -2, 355, 366 + extra}).takesHits = true;
    const Label& title = addRibbon(panel, "Sound", {0, 174 + up, 236, 60}, look.accent.base, look.onAccent);
    // The title's parent is animated, so that the text doesn't pop up alone.
    popIn(*title.transform().parent(), 1);

    Rows build{logic, panel, look, 133 + up};
    build.addEffects();
    build.addMusic();
    if (rows.hasDragSpeed) build.addDragSpeed();
    if (rows.hasMusicTrack) build.addTrack();
    build.addHaptics();
    // Has to come after the effects and music rows, because it adds handlers to their sliders.
    addSounds(logic);

    Button& done = addButton(panel, {.label = "Done", .size = Type::primary}, {0, -130 - up, 319, 68});
    done.clicked.add(logic, &AudioPanel::hide);

    logic.colorSliderEnabled = Paint::switchedOn;
    logic.colorSliderDisabled = Paint::switchedOff;
    logic.isButtonColoringEnabled = false;
    // Switched off last, when everything is wired; a button bound to `show` opens it.
    object.setActive(false);
    return logic;
}

void bindSpeaker(Button& button, AudioPanel& panel)
{
    button.clicked.add(panel, &AudioPanel::show);
    // The button needs a face with an image at or below it, as the result is used unchecked.
    Image& on = *button.face->object().getBelow<Image>(true);
    // A copy under the same parent takes over place and size, so only the sprite has to be
    // changed.
    Image& off = engine::copy(on, on.transform().parent());
    off.sprite = engine::Sprite::find("icon-sound-off");
    off.object().setActive(false);
    // Both lists grow together, so that the same index means the same button in each.
    panel.masterToggleOnImage.push_back(on);
    panel.masterToggleOffImage.push_back(off);
}
