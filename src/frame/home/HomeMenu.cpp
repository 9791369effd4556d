/*
 * Builds the menu behind the home screen and the means to get there and back. The menu becomes a
 * sibling of the home layer, so it stays in place while that layer moves aside. Its rows are
 * handed to the frame as the same buttons that the corners would otherwise supply, and
 * HomePanelViewAnimator gets both panels, both icons and the two buttons that toggle it. A rim
 * around the home screen follows the movement by itself.
 */
#include "frame/home/HomeMenu.hpp"
#include "engine/scene/World.hpp"
#include "frame/home/HomePanelViewAnimator.hpp"
#include "frame/home/HomeScreen.hpp"
#include <algorithm>

using namespace engine;

namespace {

// The rim of the home screen, as far as that has stepped aside.
class Rim : public Component {
public:
    Ref<Transform> panel;

private:
    void update() override
    {
        constexpr float seenAfter = 60;
        // Follows the position rather than the animation's time, so it works both ways: at x = 30
        // the rim is half visible, from 60 on fully, and at 0 it is gone.
        object().need<CanvasGroup>().alpha = clamp01(panel->localPosition().x / seenAfter);
    }
};

Button& addRow(SceneObject& menu, const char* label, std::string_view icon, int number)
{
    constexpr float first = -128, step = 66;
    // Rows go down in steps of 66: row 0 lies at -128, row 2 at -260. The number is also passed to
    // popIn().
    const Place place{-46, first - step * float(number), 254, 60, From::Top};
    Button& button = popIn(addButton(menu, {.picture = "button-secondary"}, place), number);
    button.object().name = label;
    SceneObject& face = button.face->object();
    addPicture(face, icon, {-98, 0, 24, 24});
    addText(face, label, {-74, 0, 180}, {.align = Label::Align::Left});
    return button;
}

SceneObject& addBackPanel(SceneObject& parent, const Look& look, const std::string& name)
{
    SceneObject& menu = addLayer(parent, "Menu");
    // First among its siblings, so that it lies behind the home screen.
    menu.transform().setFirstSibling();
    MeshGraphic& ground = addGround(menu, look);
    ground.mesh.colors = {look.groundBottom, look.accent.ink, look.accent.ink, look.groundBottom};
    addRays(menu, {-40, 120, 760, 760}, look.accent.base.withAlpha(0.3f));
    constexpr float drawnHeight = 440;
    SceneObject& sheet = addBox(addSafeLayer(menu, "Safe"), "Sheet", {0, 0, 0, 0, From::Top});
    // The sheet shrinks on low screens but is never enlarged: a height of 330 gives 330 / 440 =
    // 0.75.
    sheet.transform().setLocalScale(std::min(1.f, parent.rect().height() / drawnHeight));
    addPicture(sheet, look.emblem(), {-131, -52, 64, 64, From::Top});
    addText(sheet, name, {-94, -50, 170, 0, From::Top},
            {.size = Type::heading, .color = look.theme.text, .align = Label::Align::Left});
    return menu;
}

// In the strip that stays on the screen.
float returnPlace(const SceneObject& panel) { return 50 - panel.rect().width() / 2; }

// Covers the whole panel: what is still seen of it leads back and does nothing else.
Button& addReturnButton(SceneObject& panel)
{
    SceneObject& area = addLayer(panel, "Return");
    area.add<Image>().color.a = 0;
    auto& button = area.add<Button>();
    addPicture(area, "button-round", {returnPlace(panel), 0, 48, 52});
    return button;
}

} // namespace

HomePanelViewAnimator& addHomeMenu(HomeFrame& frame, bool hasScoreGuide)
{
    SceneObject& front = *frame.home;
    SceneObject& menu = addBackPanel(*front.parent(), frame.look, frame.name);
    SceneObject& sheet = *menu.find("Safe/Sheet");
    // Counted up as rows are added, so no gap stays where the score guide is left out: Sound is
    // then row 1 instead of 2.
    int row = 0;
    frame.help = addRow(sheet, "How to play", "icon-help", row++);
    if (hasScoreGuide) frame.scoreGuide = addRow(sheet, "Score guide", "icon-trophy", row++);
    frame.sound = addRow(sheet, "Sound", "icon-sound-on", row++);
    frame.moreGames = addRow(sheet, "More games", "shell/icon-games", row++);
    frame.news = addRow(sheet, "Get our news", "icon-newsletter", row++);

    auto& animator = frame.system->add<HomePanelViewAnimator>();
    Button& open = popIn(addRoundButton(*frame.buttons, "shell/icon-menu", {35.5f, -36, 48, 52, From::TopLeft}), 5);
    open.object().name = "Open menu";
    Button& back = addReturnButton(front);
    // One method serves both directions, as the animator knows which side it is on.
    for (Button* button : {&open, &back}) button->clicked.add(animator, &HomePanelViewAnimator::togglePanel);
    const float height = front.rect().height(), width = front.rect().width();
    SceneObject& rim =
        addPicture(front, "shell/frame", {0, -4, width + 30, height + 37}, frame.look.accent.base, 1.25f).object();
    rim.add<CanvasGroup>().alpha = 0;
    rim.add<Rim>().panel = front.transform();

    animator.frontPanel = front;
    animator.frontReturnButton = back.object();
    animator.backPanel = menu;
    animator.hamburgerIcon = open.object().get<Image>(); // all of the button
    animator.backIcon = addPicture(back.object(), "icon-arrow-left", {returnPlace(front), 4, 24, 24});
    animator.animTimeToFront = animator.animTimeToBack = 0.45f;
    return animator;
}
