/*
 * Builds what a home screen shows of other games and of updates: a strip of tiles at the lower
 * edge, two hidden prompts, and a pulldown with all games and a newsletter form. The strip has to
 * come before the prompts, because it makes the PromoLoader into which addUpdatePrompts puts them.
 * The pulldown depends on neither. Taps are wired here to methods of XPromoButton,
 * PromoPulldownGameButton and PromoPulldownPanel, which do the work later.
 */
#include "frame/home/promo/PromoScreens.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/ServicesSettings.hpp"
#include "engine/ui/Layout.hpp"
#include "frame/home/promo/NewsletterForm.hpp"
#include "presentation/kit/BackdropBlur.hpp"
#include "presentation/screens/Dialogs.hpp"
#include <algorithm>

using namespace engine;
using Title = AppModel::GameConfig;

// ---- the strip

namespace {

// Each tile is anchored a tenth of the strip further to the right than the one before: that tells its place in the
// analytics. It stands where it was drawn.
class TileRow : public LayoutGroup {
public:
    void arrange() override
    {
        constexpr float anchorStep = 0.1f, first = -118, step = 118, height = 28;
        const float width = rect().width();
        float place = 0;
        for (RectTransform* tile : members()) {
            const float anchor = anchorStep * place;
            tile->setAnchor({anchor, 0});
            // The offset takes back what the anchor adds, so the tiles stand 118 apart around the
            // middle whatever their anchors are. On a strip 375 wide the second tile has anchor
            // 0.1, which is 37.5, and offset 150: together 187.5, half the width.
            tile->setAnchoredPosition({width * (0.5f - anchor) + first + step * place++, height});
        }
    }
};

SceneObject& addTileTemplate(Scene& scene, const Look& look)
{
    SceneObject& tile = scene.addRectTemplate("Tile", {116, 50});
    auto& logic = tile.add<XPromoButton>();
    Image& mask = addPicture(tile, "board", {0, 0, 116, 50}, {}, 0.5f);
    mask.takesHits = true;
    logic._mask = mask;
    addPicture(tile, "box", {0, 1.2f, 107, 40}, look.theme.card, 0.6f);
    logic._image = addPicture(tile, "white", {-34, 1.5f, 34, 34});
    logic._image->keepsAspect = true;
    logic._text = addText(tile, "", {17, 1.5f, 64}, {.size = Type::note, .color = look.theme.text});
    auto& button = tile.add<Button>();
    button.target = mask;
    button.isTinting = true;
    button.clicked.add(logic, &XPromoButton::openUrlOnClick);
    return tile;
}

} // namespace

PromoLoader& addPromoStrip(Scene& scene, SceneObject& canvas, const Look& look)
{
    SceneObject& strip = addBox(canvas, "PromoStrip", {0, 0, 375, 0, From::Bottom});
    const Vec2 screen = canvas.rect().rect().size();
    if (screen.x > screen.y) { // below the buttons, which stand on the right
        // A screen 560 wide gives about 0.9, so the strip moves 140 to the right and shrinks to
        // about 0.72. From 620 on it stays at 155 and 0.8.
        const float scale = std::min(1.f, screen.x / 620);
        strip.rect().setAnchoredPosition({155 * scale, 0});
        strip.transform().setLocalScale(0.8f * scale);
    }
    strip.add<CanvasGroup>();
    strip.add<TileRow>();
    // The picture is a child of the strip too, so it is marked as ignored, or the row would place
    // it like a tile.
    addPicture(strip, look.theme.panel, {0, -23, 395, 162, From::Bottom}).object().add<LayoutIgnored>();
    auto& loader = strip.add<PromoLoader>();
    loader.buttonTemplate = addTileTemplate(scene, look);
    return loader;
}

// ---- a new version

static SceneObject& addPrompt(SceneObject& overlay, const Look& look, bool isForced)
{
    DialogParts parts;
    // Both panels have their upper edge at 72, as -46 + 236 / 2 and -78 + 300 / 2 show. The taller
    // one grows downwards for the second button, so everything above keeps its place in both.
    const Place panel = isForced ? Place{0, -46, 323, 236} : Place{0, -78, 323, 300};
    addDialogBox(parts, overlay, look, isForced ? "ForcedUpdate" : "Update", panel);
    SceneObject& box = *parts.box;
    box.parent()->need<MiddleGroup>().top = 168; // the emblem stands above the panel
    addRays(box, {0, 124, 560, 560}, Paint::gold.withAlpha(0.34f)).transform().setFirstSibling();
    popIn(addPicture(box, look.emblem(), {0, 100, 132, 132}), 1);
    SceneObject& seal = popIn(addSeal(box, "", {48, 64, 50}, Paint::gold, {}), 2);
    addPicture(seal, "shell/icon-update", {0, 3, 24, 24}, Paint::onGold);
    addText(box, isForced ? "Time to update" : "A new version is here", {0, 8},
            {.size = Type::heading, .color = look.theme.text});
    addText(box,
            isForced ? "Matches need the new version.\nGet it from the store to play on."
                     : "Get it from the store,\nit takes only a moment.",
            {0, -33, 290, 50}, {.color = look.theme.secondText, .font = "Medium"});
    Button& update =
        addButton(box, {.label = "Update", .icon = "shell/icon-update", .size = Type::primary}, {0, -99, 279, 68});
    update.clicked.add(update.object().add<XPromoButton>(), &XPromoButton::openUrlOnClickNoTrack);
    // The forced prompt gets no button that would close it.
    if (!isForced)
        addButton(box, {.label = "Later", .icon = "icon-clock", .picture = "button-secondary"}, {0, -170, 279, 60})
            .clicked.add([prompt = parts.object] { prompt->setActive(false); });
    // Hidden from the start: whoever holds the prompt has to activate it.
    parts.object->setActive(false);
    return *parts.object;
}

void addUpdatePrompts(SceneObject& overlay, const Look& look, PromoLoader& loader)
{
    loader.versionUpdatePopup = addPrompt(overlay, look, false);
    loader.forcedVersionUpdatePopup = addPrompt(overlay, look, true);
}

// ---- more games and news

namespace {

// Rows of four, five and four; the longest names stand in the rows of four. The last one takes the place that the
// running title leaves free.
std::vector<Title> shelfOf(Title running)
{
    using enum AppModel::GameConfig;
    // Places in the list below: 4 to 8 are the row of five, and 12 ends the second row of four
    // with a name short enough for the narrower row.
    constexpr std::size_t firstOfFive = 4, lastOfFive = 8, shortName = 12;
    std::vector<Title> titles{Tumbro, Backgammon, Halvek, Morrin,    Bubble,   Golf,    Pipe,
                              Marble, Sweeper,    Pawnik, MergeGame, Rookdash, Oddwick, MatchGame};
    const std::size_t free = std::size_t(std::find(titles.begin(), titles.end(), running) - titles.begin());
    if (free >= titles.size()) return titles;
    // A gap in the row of five is filled from place 12, and the last title moves up to 12. With
    // Golf running, 5 gets Oddwick, 12 gets MatchGame and 13 gets Golf. Elsewhere one swap is
    // enough: with Morrin running, 3 gets MatchGame and 13 gets Morrin.
    if (free >= firstOfFive && free <= lastOfFive) {
        std::swap(titles[free], titles[shortName]);
        std::swap(titles[shortName], titles.back());
    } else
        std::swap(titles[free], titles.back());
    return titles;
}

void addGame(SceneObject& panel, const Look& look, Title title, const Place& place)
{
    Image& emblem = addPicture(panel, "emblems/" + AppModel::Emblem(title), place);
    emblem.takesHits = true;
    emblem.object().name = AppModel::ProductName(title);
    addText(emblem.object(), AppModel::ProductName(title), {0, -42, 84}, {.size = 12, .color = look.theme.text});
    auto& game = emblem.object().add<PromoPulldownGameButton>();
    game.appTitle = AppModel::AppTitle(title);
    auto& button = emblem.object().add<Button>();
    button.isTinting = true;
    button.clicked.add(game, &PromoPulldownGameButton::loadApp);
}

void addGames(SceneObject& panel, const Look& look)
{
    constexpr float size = 70;
    struct Row {
        int count;
        float step, height;
    };
    constexpr Row rows[] = {{4, 84, -102}, {5, 71, -189}, {4, 84, -276}, {1, 0, -276}}; // the last one hides itself
    const std::vector<Title> titles = shelfOf(AppModel::ActiveConfig());
    // Runs on through all rows, whose counts add up to the 14 titles of the shelf. A new title
    // needs a place in the rows, and a place without a title would read past the end. The middles
    // in a row of four lie at -126, -42, 42 and 126.
    std::size_t next = 0;
    for (const Row& row : rows)
        for (int i = 0; i < row.count; i++)
            addGame(panel, look, titles[next++],
                    {(float(i) - float(row.count - 1) / 2) * row.step, row.height, size, size, From::Top});
}

} // namespace

PromoPulldownPanel& addPromoPulldown(SceneObject& overlay, const Look& look)
{
    constexpr float drawnHeight = 575;
    SceneObject& object = addLayer(overlay, "Pulldown");
    auto& panel = object.add<PromoPulldownPanel>();
    SceneObject& background = addLayer(object, "Background");
    background.add<CanvasGroup>();
    addDim(background).object().add<BackdropBlur>();
    panel.background = background;

    const float height = overlay.rect().height();
    SceneObject& main = addLayer(object, "MainPanel");
    // One overlay height up, so the panel waits out of sight above the screen.
    main.rect().setAnchoredPosition({0, height});
    panel.mainPanel = &main.rect();
    SceneObject& sheet = addBox(main, "Sheet", {0, 0, 0, 0, From::Top});
    // An overlay 460 high scales the sheet to 0.8, and from 575 on it keeps its drawn size. The
    // scale sits on the sheet, so the main panel around it still slides in the overlay's own
    // units.
    sheet.transform().setLocalScale(std::min(1.f, height / drawnHeight));
    addPicture(sheet, look.theme.panel, {0, -262, 395, 610, From::Top}).takesHits = true;
    addText(sheet, "More games", {0, -34, 240, 0, From::Top}, {.size = Type::primary, .color = look.theme.text});
    addRoundButton(sheet, "icon-close", {152, -36, 0, 0, From::Top})
        .clicked.add(panel, &PromoPulldownPanel::togglePanel);
    addGames(sheet, look);
    panel.signupAddress = ServicesSettings::instance().form("newsletter");
    addNewsletterForm(sheet, look, panel);
    return panel;
}
