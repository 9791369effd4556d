#include "app/gallery/Gallery.hpp"
#include "app/gallery/Sections.hpp"
#include "engine/scene/World.hpp"
#include "presentation/screens/Dialogs.hpp"
#include "presentation/screens/SoundPanel.hpp"

namespace gallery {

namespace {

engine::Static<bool> isLight{false};

void changeTheme()
{
    isLight = !isLight.get();
    engine::loadScene("Gallery");
}

void addHeading(Page& page)
{
    engine::SceneObject& space = page.addSpace("Heading", 170);
    addRays(space, {0, -14, 330, 330}, page.look.accent.base.withAlpha(.35f));
    addLogo(space, "Gallery", {0, -10}, page.look);
    addRoundButton(space, "icon-settings", {148, 50}).clicked.add(changeTheme);
    addText(space, "Everything the engine can do, at work", {0, -56},
            {.size = Type::label, .color = page.look.theme.secondText, .font = "Medium"});
}

// The dialogs that all titles share, over the blurred page.
void addDialogs(Page& page, engine::SceneObject& overlay)
{
    PauseParts pause = buildPauseDialog(overlay, page.look);
    AlertDialog& dialog = makeDialog<AlertDialog>(pause);
    EndParts end = buildEndDialog(overlay, page.look);
    AlertDialog& ending = makeDialog<AlertDialog>(end);
    AudioPanel& sound = buildSoundPanel(overlay, page.look);

    const auto show = [](AlertDialog& which) { return [ref = engine::Ref<AlertDialog>(which)] { ref->show(true); }; };
    const auto hide = [](AlertDialog& which) { return [ref = engine::Ref<AlertDialog>(which)] { ref->hide(true); }; };
    for (auto& button : {pause.resume, pause.endRound, pause.sound, pause.help}) button->clicked.add(hide(dialog));
    for (auto& button : {end.keepPlaying, end.endRound}) button->clicked.add(hide(ending));

    engine::SceneObject& card = page.addCard("Dialogs", 176);
    const auto add = [&](const char* label, const char* icon, Place place) -> engine::Button& {
        return addButton(card, {.label = label, .icon = icon, .picture = "button-secondary"}, place);
    };
    add("Pause", "icon-pause", {-82, 40, 155, 60}).clicked.add(show(dialog));
    add("End round", "icon-end-round", {82, 40, 155, 60}).clicked.add(show(ending));
    add("Sound", "icon-sound-on", {0, -36, 319, 60}).clicked.add([ref = engine::Ref<AudioPanel>(sound)] {
        ref->show();
    });
}

} // namespace

} // namespace gallery

void buildGallery(engine::Scene& scene)
{
    using namespace gallery;
    const Look& look = isLight ? Look::of("golf") : Look::of("");
    engine::SceneObject& eye = scene.add("Camera");
    eye.transform().setLocalPosition({0, 0, -100});
    engine::Camera& camera = eye.add<engine::Camera>();

    engine::SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<engine::Canvas>().camera = camera;
    addGround(canvas, look);
    Page page(canvas, look);

    engine::SceneObject& overlay = scene.addRect("Overlay");
    overlay.add<engine::Canvas>();

    addHeading(page);
    addButtons(page);
    addControls(page);
    addFills(page);
    addTexts(page);
    addColors(page);
    addEasings(page);
    addMoves(page);
    addParticles(page);
    addTrails(page);
    addPhysics(page);
    addPictures(page);
    addDialogs(page, overlay);
    addSounds(page);
}
