/*
 * Assembles the help panel from its description: a strip of pages lying side by side in a scroll
 * view, with the controls in front of it. The first page gets an intro whose parts can be revealed
 * one by one, the others a picture with text or a drawing of their own. Upright and wide screens
 * share the same parts; only rooms and columns are placed differently. The large button asks the
 * scroll view each frame where it is, so swipes, dots and clicks all keep it up to date.
 */
#include "frame/help/HowToPlay.hpp"
#include "engine/ui/Layout.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/screens/PageControl.hpp"

using engine::Label;
using engine::SceneObject;

namespace {

constexpr float wideX = 178; // of the texts and buttons beside the picture, across a wide screen

SceneObject& addPage(SceneObject& strip, std::size_t number)
{
    SceneObject& page = addLayer(strip, "Page");
    // The anchors count in widths of the strip: page 2 lies between 2 and 3. With the offsets at 0
    // it is exactly as large as the view.
    page.rect().setAnchors({number, 0}, {number + 1, 1}); // one view to the right for each
    page.rect().setOffsets({0, 0}, {0, 0});
    return page;
}

// The room between heading and buttons.
SceneObject& addRoom(SceneObject& page, float top, float bottom)
{
    // `top` and `bottom` count on upright screens only; a wide one has the same room for each
    // page.
    if (!isWide(page)) return addMiddleGroup(page, "Fit", top, bottom, 62, 122);
    SceneObject& room = addMiddleGroup(page, "Fit", 125, -162, 62, 16);
    room.need<MiddleGroup>().width = 667;
    return room;
}

// Drawn for upright screens, where the texts stand below the picture. Across a wide one they stand beside it.
SceneObject& addColumn(SceneObject& page, engine::Vec2 placeIfWide)
{
    SceneObject& column = addLayer(page, "Column");
    if (isWide(page)) column.rect().setAnchoredPosition(placeIfWide);
    return column;
}

void addHeading(SceneObject& page, const std::string& text, const Look& look)
{
    constexpr float room = 240; // beside the round button
    addText(page, text, {0, -34, room, 0, From::Top}, {.size = Type::primary, .color = look.theme.text});
}

InstructionPage& addIntro(SceneObject& strip, const Look& look, const HelpPages& help)
{
    SceneObject& page = addRoom(addPage(strip, 0), 208, -162);
    auto& intro = page.add<InstructionPageIntro>();
    SceneObject& title = addColumn(page, {-155, -120});
    addRays(title, {0, 130, 440, 440}, look.accent.base.withAlpha(0.5f));
    engine::Image& icon = addPicture(title, look.emblem(), {0, 130, 150, 150});
    // The intro fades the icon through this group.
    icon.object().add<engine::CanvasGroup>();
    intro.dorvoIcon = icon;
    addText(title, help.name, {0, 24}, {.size = Type::banner, .color = look.theme.text});

    SceneObject& lines = addColumn(page, {wideX, 135});
    float y = -42;
    for (const HelpPages::Line& line : help.lines) {
        SceneObject& row = addBox(lines, "Line", {0, y, 303, 42});
        // The order of this list is the order in which the lines appear. Each row gets a group, so
        // that box, icon and text fade as one.
        intro.animateObjs.push_back(row.add<engine::CanvasGroup>());
        addPicture(row, "box", {0, 0, 303, 42}, look.theme.well);
        addPicture(row, line.icon, {-126, 0, 22, 22}, look.theme.highlight);
        addText(row, line.text, {-104, 0, 246}, {.color = look.theme.text, .align = Label::Align::Left});
        // Rows are 42 high and 48 apart, which leaves a gap of 6: their middles lie at -42, -90,
        // -138 and so on.
        y -= 48;
    }
    return intro;
}

// Returns the page component, which sits on the room within the page and not on the page itself. A
// rule with `drawPage` wins over one with a picture: its `sentence` and `draw` are then ignored.
InstructionPage& addRule(SceneObject& strip, std::size_t number, const Look& look, const HelpPages::Rule& rule)
{
    SceneObject& whole = addPage(strip, number);
    if (rule.drawPage) {
        addHeading(whole, rule.heading, look);
        SceneObject& room = addRoom(whole, 270, -210);
        rule.drawPage(room);
        // This page has no title or subtitle set, so showing it leaves the colours of the drawing
        // alone.
        return room.add<InstructionPage>();
    }
    SceneObject& object = addRoom(whole, 208, -180);
    auto& page = object.add<InstructionPage>();
    const bool wide = isWide(whole);
    SceneObject& picture = addColumn(object, {-130, -75.5f});
    addPicture(picture, "board", {0, 53.5f, wide ? 344.f : 332.f, 279}, look.accent.base);
    addPicture(picture, "box", {0, 56, 308, wide ? 236.f : 248.f}, look.theme.tray, 1.5f);
    // Picture and box share the middle at 56. Upright, the drawing gets 300 x 240 inside the box
    // of 308 x 248; across a wide screen it fills the box of 308 x 236.
    if (rule.draw) rule.draw(addBox(picture, "Picture", wide ? Place{0, 56, 308, 236} : Place{0, 56, 300, 240}));
    SceneObject& text = addColumn(object, {wideX, 182});
    page.title = addText(text, rule.heading, {0, -112, 340}, {.size = Type::heading, .color = look.theme.text});
    page.subtitle = addText(text, rule.sentence, {0, -152, 340, 50}, {.color = look.theme.text, .font = "Medium"});
    return page;
}

PageControl& addDots(SceneObject& parent, const Look& look, std::size_t count)
{
    SceneObject& row = addBox(parent, "Dots", {0, 106, 200, 12, From::Bottom});
    row.add<engine::HorizontalLayout>().spacing = {4, 0};
    // One picture for each page, so `count` has to be the number of pages; they all start as
    // inactive dots.
    for (std::size_t i = 0; i < count; i++) addPicture(row, "dot-off", {});
    auto& dots = row.add<PageControl>();
    dots.numPages = int(count);
    dots.activePageColor = look.theme.text;
    dots.inactivePageColor = look.theme.text.withAlpha(0.4f);
    dots.activeSprite = engine::Sprite::find("dot-on");
    dots.inactiveSprite = engine::Sprite::find("dot-off");
    return dots;
}

// With a mouse few people think of drawing a page aside: a click beside the dots' middle turns it as well.
void addPageTurns(SceneObject& parent, PagedScrollView& pages)
{
    constexpr float width = 70;
    // `side` is -1 or 1 and puts the middle of the area at -35 or 35. The two meet at 0 and reach
    // 70 to each side.
    const auto addTurn = [&](std::string name, float side, void (PagedScrollView::*turn)(bool)) {
        SceneObject& area = addBox(parent, std::move(name), {side * width / 2, 110, width, 44, From::Bottom});
        // An image with alpha 0 can't be seen but gives the button an area to be hit.
        area.add<engine::Image>().color.a = 0;
        area.add<engine::Button>().clicked.add([pages = engine::Ref(pages), turn] { ((*pages).*turn)(true); });
    };
    addTurn("Previous page", -1, &PagedScrollView::prevPage);
    addTurn("Next page", 1, &PagedScrollView::nextPage);
}

// Sits on the large button and makes it lead through the pages. Whether it turns the page or
// closes the help is decided at the press, from the page the scroll view is on then. `view` has to
// be set before the first update, which reads it without a check.
class LeadsThrough : public engine::Component {
public:
    engine::Ref<InstructionsView> view;

    void turn() { isLast() ? view->hideInstructions() : view->scrollView->nextPage(true); }

protected:
    void update() override
    {
        auto& button = object().need<engine::Button>();
        // Set anew each frame, because the page also changes without this button and
        // `leadsToRound` may be set after the panel was built.
        setButtonLabel(button, !isLast() ? "Got it" : view->leadsToRound ? "Play" : "Done");
        setButtonIcon(button, !isLast() ? "icon-arrow-right" : view->leadsToRound ? "icon-play" : "icon-submit");
    }

private:
    // With a single page this holds from the start (0 >= 0), so the button closes the help at
    // once.
    bool isLast() const { return view->scrollView->curPage >= view->scrollView->maxPages - 1; }
};

void addMainButton(SceneObject& parent, InstructionsView& view)
{
    // The label and icon are for the first frame; LeadsThrough replaces them.
    const ButtonStyle style{.label = "Got it", .icon = "icon-arrow-right", .size = Type::primary};
    engine::Button& button = popIn(addButton(parent, style, {0, 0, 240, 68}), 1);
    auto& leader = button.object().add<LeadsThrough>();
    leader.view = view;
    button.clicked.add(leader, &LeadsThrough::turn);
}

} // namespace

// Builds from back to front, as later siblings lie above earlier ones: ground, pages, then dots,
// heading, cross and large button. Those have to stay behind the pages in this order, or the
// invisible touch image would lie over them.
InstructionsView& buildHowToPlay(SceneObject& parent, const Look& look, const HelpPages& help)
{
    SceneObject& panel = addLayer(parent, "Help");
    panel.add<engine::CanvasGroup>();
    panel.add<engine::Clip>(); // the other pages
    auto& view = panel.add<InstructionsView>();
    addGround(panel, look).takesHits = true;
    SceneObject& safe = addSafeLayer(panel, "HowToPlay");

    SceneObject& window = addLayer(safe, "Pages");
    engine::Image& touch = window.add<engine::Image>(); // the finger may draw the strip anywhere
    touch.color.a = 0;
    auto& scroll = window.add<PagedScrollView>();
    SceneObject& strip = addLayer(window, "Strip");
    scroll.content = strip.transform();
    view.scrollView = scroll;

    // Without rules the intro is made even if it isn't wanted, so there is at least one page.
    if (help.hasIntro || help.rules.empty()) view.pages.push_back(addIntro(strip, look, help));
    // The number is the count of pages so far: the first rule gets 1 after an intro and 0 without
    // one.
    for (const HelpPages::Rule& rule : help.rules) view.pages.push_back(addRule(strip, view.pages.size(), look, rule));
    scroll.maxPages = int(view.pages.size());
    // Across a wide screen the controls stand in the column beside the picture; upright they hang
    // on the safe layer itself.
    SceneObject& controls = isWide(panel) ? addColumn(addRoom(safe, 0, 0), {wideX, 26}) : safe;
    // A single page needs neither dots nor turns, and `pageControl` then stays unset.
    if (view.pages.size() > 1) {
        scroll.pageControl = addDots(controls, look, view.pages.size());
        addPageTurns(controls, scroll);
    }

    // Outside the strip, so it stands still while the pages move under it.
    addHeading(safe, help.heading, look);
    addRoundButton(safe, "icon-close", {-35.5f, -36, 0, 0, From::TopRight})
        .clicked.add(view, &InstructionsView::hideInstructions);
    addMainButton(addInvitation(controls, {0, 50, 240, 68, From::Bottom}), view);
    panel.setActive(false);
    return view;
}
