#include "games/oddwick/round/OddwickMatchConfigView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

void OddwickMatchConfigView::show(const OddwickRules& rules, const OddwickTileModel& victory)
{
    constexpr float delay = 0.5f, step = 0.5f;
    wasHidden = false;
    stopRoutines();
    object().setActive(true);
    moveParent->setLocalPosition(Vec3(0));
    Tools::Show(Ref(moveParent->object()));
    labelMode->text = rules.name;
    labelTime->text = Formatter::asTime(rules.time, true);
    goal.show(victory, rules.goalRank);
    for (const auto& [images, count] :
         {std::pair(&starImages, rules.help), std::pair(&bombImages, rules.help), std::pair(&mobImages, rules.mobs)})
        for (std::size_t i = 0; i < images->size(); i++)
            (*images)[i]->color = int(i) < count ? 0x8BC53D_rgb : 0x56627E_rgb;
    for (std::size_t i = 0; i < parents.size(); i++) {
        Tools::Hide(parents[i]);
        start(Anims::fadeIn(parents[i], 0.3f, delay + step * float(i)));
    }
}

void OddwickMatchConfigView::hide()
{
    constexpr float way = 100, time = 0.5f;
    if (std::exchange(wasHidden, true) || !isActiveAndEnabled()) return;
    start(Anims::fadeOut(Ref(moveParent->object()), fadeTime));
    start(Anims::localMove(moveParent, Vec3(0), {0, way, 0}, time, 0, Anims::Modes::EaseIn, [panel = Ref(object())] {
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
    return view;
}
