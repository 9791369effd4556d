/*
 * Fills the panel, fades its parts in one after the other and slides it away. A round calls setup
 * before show, since setup puts the panel back in its place and lets hide work once more. The hide
 * comes from outside or from the delay that show starts, whichever is first, and it tells the
 * spawner to show the key.
 */
#include "games/oddwick/round/OddwickMatchConfigView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"

using namespace engine;

void OddwickMatchConfigView::setup(const std::string& modeName, float timeMax, const OddwickTileModel& victory,
                                   int rankMax, int stars, int bombs, int mobs)
{
    wasHidden = false;
    // A slide or a timed hide left from the last round would otherwise go on and take the new
    // panel away.
    stopRoutines();
    labelMode->text = modeName;
    labelTime->text = Formatter::asTime(timeMax, true);
    goal.show(victory, rankMax);
    const auto light = [this](const std::vector<Ref<Image>>& images, int count) {
        // The first `count` icons light up: with 2 of three, indexes 0 and 1. A count above the
        // row's length lights the whole row, one of 0 or less none.
        for (std::size_t i = 0; i < images.size(); i++) images[i]->color = int(i) < count ? colorMobOn : colorMobOff;
    };
    light(starImages, stars);
    light(bombImages, bombs);
    light(mobImages, mobs);
    // Measured only once, because by the next setup the slide has moved the panel and its place
    // would be lost.
    if (!startPos) startPos = moveParent->localPosition();
    moveParent->setLocalPosition(*startPos);
    Tools::Show(Ref(moveParent->object()));
}

void OddwickMatchConfigView::show()
{
    object().setActive(true);
    float delay = parentShowDelay;
    for (const auto& part : parents) {
        // Each part is hidden at once, as its fade starts only after its delay: with the defaults
        // at 0.5, 1 and 1.5 seconds for three parts.
        Tools::Hide(part);
        start(Anims::fadeIn(part, 0.3f, delay));
        delay += parentShowTime;
    }
    start(Anims::delay(showDelay, [self = Ref(this)] { self->hide(true); }));
}

void OddwickMatchConfigView::hide(bool animated)
{
    constexpr float fadeTime = 0.25f; // then its place is free
    // The exchange sets the flag on the first call, so the timed hide does nothing when another
    // hide came before it.
    if (std::exchange(wasHidden, true) || !isActiveAndEnabled()) return;
    spawner().showKey(animated ? fadeTime / 2 : 0);
    if (!animated) return object().setActive(false);
    start(Anims::fadeOut(Ref(moveParent->object()), fadeTime));
    // The slide switches the panel off, not the fade: with 0.5 against 0.25 seconds it ends later.
    // Its target is a fixed local position, not a distance from where the panel is.
    start(Anims::localMove(moveParent, moveParent->localPosition(), {0, moveDist, 0}, moveTime, 0, moveMode,
                           [panel = Ref(object())] {
                               if (panel) panel->setActive(false);
                           }));
}

// ---- the scene's part

OddwickMatchConfigView& addModePanel(SceneObject& hud, const Look& look)
{
    SceneObject& panel = addBox(hud, "ModePanel", {0, -95, 367, 70, From::Top});
    panel.transform().setFirstSibling();
    auto& view = panel.add<OddwickMatchConfigView>();
    SceneObject& body = addLayer(panel, "Body");
    body.add<CanvasGroup>();
    view.moveParent = body.transform();
    addPicture(body, look.theme.panel, {0, 0, 367, 70}, {}, 0.62f);
    const auto addPart = [&](const char* name) -> SceneObject& {
        SceneObject& part = addLayer(body, name);
        part.add<CanvasGroup>();
        // The order in which the parts are added here, mode, goal and company, is the order in
        // which show fades them in.
        view.parents.emplace_back(part);
        return part;
    };
    SceneObject& mode = addPart("Mode");
    view.labelMode = addText(mode, "", {-162, 12, 130},
                             {.size = Type::heading, .color = look.theme.text, .align = Label::Align::Left});
    addPicture(mode, "icon-clock", {-153, -12, 17, 17}, look.theme.highlight);
    view.labelTime =
        addText(mode, "", {-139, -12, 60},
                {.color = look.theme.secondText, .align = Label::Align::Left, .figures = Label::Figures::Compact});

    SceneObject& goal = addPart("Goal");
    addText(goal, "GOAL", {-6, 2, 60},
            {.size = Type::caption, .color = look.theme.highlight, .align = Label::Align::Right})
        .letterSpacing = 0.08f;
    addRays(goal, {24, 2, 64, 64}, Colors::sunRamp.base.withAlpha(0.6f));
    view.goal = addPieceFace(goal, {24, 3, 48});

    SceneObject& company = addPart("Company");
    const auto addRow = [&](std::string_view icon, float y) {
        std::vector<Ref<Image>> row;
        for (const float x : {113.f, 133.f, 153.f}) row.emplace_back(addPicture(company, icon, {x, y, 16, 16}));
        return row;
    };
    view.starImages = addRow("icon-star", 19);
    view.bombImages = addRow("oddwick/icon-bomb", 2);
    view.mobImages = addRow("oddwick/icon-mob", -15);
    view.moveDist = 100;
    view.colorMobOff = 0x56627E_rgb;
    // It stays off until show switches it on.
    panel.setActive(false);
    return view;
}
