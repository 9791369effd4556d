/*
 * Builds the cards shown around a stage and hands their parts to the card components. Both intro
 * cards come from buildCard, then add their title pipe and rows; the outro is a window of its own
 * in the effects layer. Parts that vary are built for each case at one spot and collected in
 * lists, whose order tells them apart. The cards are left inactive until something shows them.
 */
#include "games/pipe/round/PipeCards.hpp"
#include "games/pipe/training/PipeTrainingModel.hpp"
#include "presentation/kit/Effects.hpp"

using namespace engine;
using Row = PipeRoundIntro::Row;

namespace {

constexpr float rowWidth = 287, rowHeight = 42;

// The CanvasGroup lets the layer fade as a whole, with everything in it.
SceneObject& addFading(SceneObject& parent, const char* name)
{
    SceneObject& layer = addLayer(parent, name);
    layer.add<CanvasGroup>();
    return layer;
}

// Five lengths of pipe that fill while the card waits.
void addTitlePipe(PipeIntroCard& card, SceneObject& window, float y)
{
    constexpr int lengths = 5;
    constexpr float length = 54, bore = 17;
    SceneObject& title = addFading(window, "Title");
    card.titleParent = title;
    const Place way{0, y, lengths * length, bore};
    card.foregroundImages.push_back(addPicture(title, "pipe/flow", way));
    // This copy lies over the one in foregroundImages and is filled from one end, so a smaller
    // fill amount uncovers the picture beneath.
    Image& empty = addPicture(title, "pipe/flow", way);
    empty.fill = Image::Fill::Horizontal;
    empty.fillOrigin = 1;
    card.titleOverlay = empty;
    card.titleGlow = addPicture(title, "fx-disc", {0, y, 28, 28}, Color{}.withAlpha(0.85f));
    // Drawn last, so that the pipe lies over its water. The integer division gives 2, which puts
    // the centres at -108, -54, 0, 54 and 108.
    for (int i = 0; i < lengths; i++)
        addPicture(title, "pipe/run-straight", {length * float(i - lengths / 2), y, length, length})
            .transform()
            .setLocalAngles({0, 0, 90});
}

// Backdrop, panel with its seal, title pipe, "Start". Its rows the card adds itself.
template <class Card> Card& buildCard(SceneObject& overlay, const Look& look, const char* name, float height)
{
    SceneObject& object = addLayer(overlay, name);
    object.transform().setFirstSibling();
    Card& card = object.add<Card>();

    SceneObject& background = addFading(object, "Background");
    card.background = background;
    Image& wall = addPicture(background, "pipe/fx-wall", {0, 0, 375, 812});
    wall.takesHits = true; // nothing below can be touched
    card.backgroundImages.push_back(wall);

    // Edges of the panel, whose middle is at -4: a height of 440 gives 216 and -224.
    const float top = -4 + height / 2, bottom = -4 - height / 2;
    // The seal stands out above the panel: its centre at top - 4 plus half of 84 is top + 38, the
    // upper edge of this group.
    SceneObject& window = addFading(addMiddleGroup(object, "Fit", top + 38, bottom), "Window");
    card.window = window;
    addPicture(window, look.theme.panel, {0, -4, 331, height});
    SceneObject& seal = addPicture(window, "badge", {0, top - 4, 84}).object();
    card.foregroundImages.push_back(seal.get<Image>());
    card.roundNumber = addText(seal, "1", {0, 3, 60}, {.size = Type::banner, .rim = 2.5f, .rimColor = look.theme.rim});

    SceneObject& input = addFading(window, "Input");
    card.inputParent = input;
    // At a height of 440 the button reaches from -197 to -129, below the last row of the round's
    // card, which ends at -112.
    Button& start = addButton(input, {.label = "Start", .icon = "icon-play", .size = Type::primary},
                              {0, bottom + 61, rowWidth, 68});
    start.clicked.add([self = Ref(card)] { self->hide(); });
    object.setActive(false);
    return card;
}

SceneObject& addRowBox(SceneObject& window, const char* name, float y, const Look& look)
{
    SceneObject& row = addBox(window, name, {0, y, rowWidth, rowHeight});
    // A group for each row, so that rows can fade one by one.
    row.add<CanvasGroup>();
    addPicture(row, "box", {0, 0, rowWidth, rowHeight}, look.theme.well);
    return row;
}

// Needs card.window, which buildCard has set. The row comes back without icons; the caller adds
// them.
Row addRow(PipeIntroCard& card, const char* name, float y, const Look& look)
{
    SceneObject& box = addRowBox(*card.window, name, y, look);
    Row row;
    row.parent = box;
    row.label = addText(box, name, {-98, 0, 110}, {.color = look.theme.secondText, .align = Label::Align::Left});
    row.value = addText(box, "", {128, 0, 110},
                        {.size = Type::primary, .color = look.theme.text, .align = Label::Align::Right});
    card.hueLabels.push_back(row.label);
    return row;
}

struct Icon {
    float x, size;
};
// Each call makes one group and appends it to iconParents, so the order of the calls gives the
// groups their indices.
void addIcons(Row& row, const char* icon, std::initializer_list<Icon> places, const Look& look)
{
    SceneObject& group = addLayer(*row.parent, "Icons");
    for (const Icon& place : places)
        addPicture(group, icon, {place.x, 0, place.size, place.size}, look.theme.highlight);
    row.iconParents.push_back(group);
}

// Once, twice, three times, as the stages get harder.
void addRisingIcons(Row& row, const char* icon, const Look& look)
{
    // The groups share the centre -120, and the icons shrink as they multiply: 22 wide alone, 14 +
    // 17 = 31 for two, 22 + 14 = 36 for three.
    addIcons(row, icon, {{-120, 22}}, look);
    addIcons(row, icon, {{-127, 17}, {-113, 17}}, look);
    addIcons(row, icon, {{-131, 14}, {-120, 14}, {-109, 14}}, look);
}

} // namespace

PipeRoundIntro& buildRoundIntro(SceneObject& overlay, const Look& look)
{
    auto& card = buildCard<PipeRoundIntro>(overlay, look, "RoundIntro", 440);
    SceneObject& window = *card.window;
    const auto addPart = [&](Label::Align align) {
        return Ref(
            addText(window, "", {0, 148, 200}, {.size = Type::heading, .color = look.theme.text, .align = align}));
    };
    card.roundLabel = addPart(Label::Align::Right);
    card.roundLabel->text = "STAGE"; // a round has three, and "End round" ends them all
    card.roundValue = addPart(Label::Align::Left);
    // This replaces the whole list, so it must come before the rows: addRow appends their labels
    // to it.
    card.hueLabels = {card.roundLabel, card.roundValue};
    addTitlePipe(card, window, 101);

    // Rows are 46 apart at a height of 42, which leaves a gap of 4.
    card.time = addRow(card, "Time left", 47, look);
    addPicture(*card.time.parent, "icon-clock", {-120, 0, 22, 22}, look.theme.highlight);
    card.speed = addRow(card, "Flow", 1, look);
    addRisingIcons(card.speed, "icon-play", look);
    card.spill = addRow(card, "Gaps", -45, look);
    // Three groups again, to match the other rows; the last two look the same.
    for (const char* icon : {"icon-submit", "icon-warning", "icon-warning"})
        addIcons(card.spill, icon, {{-120, 22}}, look);
    card.score = addRow(card, "Points", -91, look);
    addRisingIcons(card.score, "icon-star", look);
    return card;
}

PipeTrainingIntro& buildTrainingIntro(SceneObject& overlay, const Look& look)
{
    auto& card = buildCard<PipeTrainingIntro>(overlay, look, "TrainingIntro", 310);
    addTitlePipe(card, *card.window, 70);
    // The goal rows below use addRowBox, which registers no label, so the seal's number stays the
    // only entry.
    card.hueLabels = {card.roundNumber};
    addText(*card.window, "Drag pipes to free cells. You can still move them.", {0, -44, rowWidth},
            {.size = Type::note, .color = look.theme.secondText, .font = "Medium"});
    // One row for each level, all at the same height; their order in goalRowParents is that of the
    // settings.
    for (const auto& level : PipeTrainingModel::load().settings) {
        SceneObject& row = addRowBox(*card.window, "Goal", -4, look);
        addPicture(row, "icon-flag", {-120, 0, 22, 22}, look.theme.highlight);
        addText(row, level.goalText, {-98, 0, 230},
                {.size = Type::primary, .color = look.theme.text, .align = Label::Align::Left});
        card.goalRowParents.push_back(row);
    }
    return card;
}

PipeRoundOutro& buildRoundOutro(SceneObject& fxLayer, const Look& look)
{
    SceneObject& object = addLayer(fxLayer, "RoundOutro");
    auto& card = object.add<PipeRoundOutro>();
    SceneObject& window = addBox(object, "Window", {0, 0, 188, 128});
    window.add<CanvasGroup>().blocksInput = false;
    card.window = window;

    // Built before the board, so that rays and confetti come out from behind it.
    SceneObject& feast = addLayer(window, "Feast");
    addRays(feast, {0, 0, 330, 330}, Paint::gold.withAlpha(0.34f));
    auto& confetti = feast.add<Particles>();
    confetti.sprite = Sprite::find("fx-confetti");
    for (const auto* ramp : {&Colors::coralRamp, &Colors::sunRamp, &Colors::leafRamp, &Colors::skyRamp,
                             &Colors::violetRamp, &Colors::pinkRamp})
        confetti.colors.push_back(ramp->base);
    confetti.burst = confetti.most = 34;
    confetti.shapeRadius = 60;
    confetti.speed = {90, 260}, confetti.drag = 2;
    confetti.gravity = 60;
    confetti.lifetime = {1.6f, 3};
    confetti.size = {9, 14};
    confetti.angle = {0, 360}, confetti.spin = {-200, 200};
    card.feast = feast;

    // An assignment, which would drop earlier entries: the water of the bonus pipe has to be
    // appended after it.
    card.backgroundImages = {addPicture(window, "board", {0, 0, 188, 128}, {}, 0.8f)};
    addPicture(window, "box", {0, 2, 166, 104}, look.theme.card);
    for (const char* praise : {"Well done!", "Great!", "Brilliant!"}) {
        card.titleParents.push_back(addLayer(window, praise));
        addText(*card.titleParents.back(), praise, {0, 3, 156}, {.size = Type::heading});
    }

    SceneObject& bonus = addFading(window, "Bonus");
    card.pipeBonusParents = {bonus}; // the same for all stages
    addText(bonus, "0", {24, 3, 80}, {.size = Type::banner, .figures = Label::Figures::Compact});
    addText(bonus, "PIPES FILLED", {0, 36, 150}, {.size = Type::caption, .color = look.theme.secondText})
        .letterSpacing = 0.08f;
    constexpr float pipe = 40;
    // 40 x 0.3125 = 12.5 high, nearly the proportions of the title pipe, 17 to 54.
    card.backgroundImages.push_back(addPicture(bonus, "pipe/flow", {-34, 3, pipe, pipe * 0.3125f}));
    addPicture(bonus, "pipe/run-straight", {-34, 3, pipe, pipe}).transform().setLocalAngles({0, 0, 90});
    card.scoreValue = addText(bonus, "", {0, -32, 150},
                              {.size = Type::primary, .color = Paint::gold, .figures = Label::Figures::Compact});
    card.endMove = {0, 374};
    card.endScale = {0.3f, 1};
    object.setActive(false);
    return card;
}
