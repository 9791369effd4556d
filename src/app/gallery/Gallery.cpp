#include "app/gallery/Gallery.hpp"
#include "app/gallery/Sections.hpp"
#include "engine/scene/World.hpp"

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

} // namespace

} // namespace gallery

void buildGallery(engine::Scene& scene)
{
    using namespace gallery;
    const Look& look = isLight ? Look::of("golf") : Look::of("");
    engine::Camera& camera = addCamera(scene.add("Camera"));

    engine::SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<engine::Canvas>().camera = camera;
    addGround(canvas, look);
    Page page(canvas, look);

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
    addSounds(page);
}
