// The lobby's scene, upright and across a wide screen.
#include "core/helpers/Formatter.hpp"
#include "core/titles/AppModel.hpp"
#include "frame/Sounds.hpp"
#include "frame/covers/Covers.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "shell/Fields.hpp"
#include "shell/MatchCountdown.hpp"
#include "shell/MatchLobby.hpp"
#include "shell/Wording.hpp"
#include <fmt/format.h>

using engine::Button;
using engine::Image;
using engine::Label;
using engine::Ref;
using engine::SceneObject;
using sdk::MatchDesk;

namespace {

// A tap empties it, since a code is typed as a whole.
class CodeField : public engine::TextField {
public:
    // The focus is checked before the base class handles the click. A tap that starts the typing
    // empties the field, while one inside a text being typed leaves it.
    void pointerClicked(const engine::PointerEvent& event) override
    {
        if (!isFocused()) setText("");
        engine::TextField::pointerClicked(event);
    }
};

// Makes the lobby's cards and stores the widgets in the lobby's fields. The upright and the wide
// layout call the same methods and differ in parents and places. It holds references and lives as
// long as buildMatchLobby() runs, so nothing that stays in the scene may refer to the builder
// itself.
struct LobbyBuilder {
    const Look& look;
    const Look::Theme& theme = look.theme;
    MatchLobby& lobby;
    // Copied into the tap handlers, which are called long after the builder is gone.
    Ref<MatchLobby> self = lobby;

    void addBack(SceneObject& canvas, const Place& place)
    {
        addRoundButton(canvas, "icon-arrow-left", place).clicked.add(lobby, &MatchLobby::leave);
    }
    void addHeading(SceneObject& parent, const Place& place)
    {
        // An empty purse means that nothing was lost, and the plain heading is shown. The notice
        // takes x, y and edge from the place but brings its own box of 210 by 44, as both layouts
        // pass a size of 0 by 0.
        const sdk::Purse lost = sdk::ScoreBook::takeLost();
        if (lost == sdk::Purse{})
            addText(parent, "Match", place, {.size = Type::primary, .color = theme.text});
        else
            addText(parent, fmt::format("You left your last match, which cost {}.", textOf(lost)),
                    {place.x, place.y, 210, 44, place.from}, {.color = theme.text});
    }
    void addStart(SceneObject& parent, const Place& place)
    {
        const ButtonStyle style{.label = "Start match", .icon = "icon-play", .size = Type::primary};
        popIn(addButton(parent, style, place), 7).clicked.add(lobby, &MatchLobby::play);
    }

    void addPlayer(SceneObject& parent, float y)
    {
        SceneObject& card = popIn(addBox(parent, "Player", {0, y, 355, 76}), 1);
        Image& panel = addPicture(card, theme.panel, {0, 0, 355, 76});
        SceneObject& seal = addSeal(card, "M", {-136, 2, 50}, Colors::violetRamp.base, {});
        // The label inside the seal. Its "M" stands until showName() runs in started() and
        // editName() puts the player's initial there.
        lobby.initial = seal.getBelow<Label>(true);
        addCaption(card, "PLAYING AS", -102, 15);
        addPicture(card, "icon-edit", {140, 2, 22, 22}, theme.secondText);
        lobby.name = addField(
            panel, addText(card, "", {-102, -6, 220}, {.size = 20, .color = theme.text, .align = Label::Align::Left}));
        lobby.name->maxLength = MatchDesk::longestName;
        // showName() leaves the field empty for a player without a name, so this text appears
        // instead, and editName() takes the initial from it.
        lobby.name->placeholder = MatchDesk::nobody;
    }
    void addCaption(SceneObject& parent, std::string text, float x, float y) const
    {
        addText(parent, std::move(text), {x, y},
                {.size = Type::caption, .color = theme.secondText, .align = Label::Align::Left})
            .letterSpacing = 0.08f;
    }
    // Built in layers, not card by card: all panels, then the one frame, then the contents of the
    // cards, then the tick. So the frame can slide from card to card above the panels without
    // covering icons and prices.
    void addEntries(SceneObject& parent)
    {
        constexpr float step = 118;
        const auto& entries = MatchDesk::instance().entries();
        constexpr float top = 135; // the chosen card's tick reaches up to it
        addCaption(parent, "ENTRY", -167, top);
        addPurse(parent, 167, top);
        for (std::size_t i = 0; i < entries.size(); i++) {
            // Centres the cards around 0: three entries stand at -118, 0 and 118, two at -59 and
            // 59. The order must stay that of the desk's entries, since showEntry() uses an
            // entry's position there as the index here.
            lobby.cards.push_back((float(i) - float(entries.size() - 1) / 2) * step);
            Image& panel =
                popIn(addPicture(parent, theme.panel, {lobby.cards[i], MatchLobby::cardHeight, 119, 146}), 2 + int(i));
            panel.takesHits = true;
            panel.object().add<Button>().clicked.add([self = self, i] { self->chooseEntry(i); });
        }
        SceneObject& frame = popIn(addBox(parent, "Chosen", {0, MatchLobby::cardHeight}), 3);
        addPicture(frame, "board", {0, -0.5f, 125, 159}, Paint::switchedOn);
        addPicture(frame, "box", {0, 2, 101, 128}, theme.card, 1.3f);
        lobby.frame = frame.rect();
        for (std::size_t i = 0; i < entries.size(); i++) {
            SceneObject& card =
                popIn(addBox(parent, "Entry", {lobby.cards[i], MatchLobby::cardHeight, 0, 0}), 2 + int(i));
            addEntry(card, entries[i]);
            // A faded card can still be tapped, as its button is on the panel below; chooseEntry()
            // then shakes the purse. What can be paid is read once, while the scene is built.
            if (!MatchDesk::instance().purse().canPay(entries[i])) card.add<engine::CanvasGroup>().alpha = 0.4f;
        }
        SceneObject& tick = popIn(addBox(parent, "Tick", {0, MatchLobby::cardHeight}), 3);
        addSeal(tick, "icon-submit", {47, 64, 32}, Paint::switchedOn, {});
        lobby.tick = tick.rect();
    }
    // What there is to pay with; it ends at `right`.
    void addPurse(SceneObject& parent, float right, float y)
    {
        // Laid out from right to left, because the width of a figure is known only after its text
        // is made. If the first figure ends at 167 and is 40 wide, its icon is centred at 114 (40
        // + 4 + 9 further left) and the next figure ends at 93 (another 9 + 12).
        SceneObject& box = addBox(parent, "Purse", {0, y});
        lobby.purse = box.rect();
        constexpr float icon = 18, gap = 4, between = 12;
        const sdk::Purse purse = MatchDesk::instance().purse();
        const std::pair<std::string_view, std::string> parts[] = {
            {"icon-cash", fmt::format("{:.2f}", float(purse.cents) / 100)},
            {"icon-coin", Formatter::commaSep(int(purse.points))}};
        for (const auto& [picture, amount] : parts) {
            const Label& figure =
                addText(box, amount, {right, 0},
                        {.color = theme.text, .align = Label::Align::Right, .figures = Label::Figures::Compact});
            right -= figure.preferredSize().x + gap + icon / 2;
            addPicture(box, picture, {right, 0, icon, icon}, theme.secondText);
            right -= icon / 2 + between;
        }
        addText(box, "YOU HAVE", {right, 0},
                {.size = Type::caption, .color = theme.secondText, .align = Label::Align::Right})
            .letterSpacing = 0.08f;
    }
    void addEntry(SceneObject& card, const MatchDesk::Entry& entry)
    {
        // Starts as a free entry, which the prices below replace. Cash is looked at last, so an
        // entry with both prices is shown with its cash.
        std::string_view icon = "icon-play", unit = "no entry";
        std::string price = "Free";
        const Colors::Ramp* ramp = &Colors::leafRamp;
        if (entry.points)
            icon = "icon-coin", ramp = &Colors::sunRamp, price = Formatter::commaSep(*entry.points), unit = "points";
        if (entry.cash)
            icon = "icon-cash", ramp = &Colors::violetRamp, price = fmt::format("{:.2f}", *entry.cash),
            unit = "play money";
        const bool isFigure = entry.points || entry.cash;
        addSeal(card, icon, {0, 26, 62}, ramp->base, entry.cash ? engine::Color{} : ramp->ink);
        addText(card, price, {0, -23, 100},
                {.size = Type::heading,
                 .color = theme.text,
                 .figures = isFigure ? Label::Figures::Compact : Label::Figures::Usual});
        addText(card, std::string(unit), {0, -45, 100}, {.size = Type::note, .color = theme.secondText});
    }

    // index is the position in the desk's choices and must also become the row's position in
    // lobby.rows: showAll() pairs the two lists by index, and chooseOption() gets the same number.
    // So rows have to be added in order from 0, as both layouts do.
    void addChoice(SceneObject& parent, std::size_t index, float y)
    {
        const MatchDesk::Choice& choice = MatchDesk::instance().choices()[index];
        SceneObject& row = popIn(addBox(parent, choice.rule, {0, y, 345, 54}), 5);
        addPicture(row, "box", {0, 0, 345, 54}, theme.well);
        addPicture(row, choice.icon, {-148, 0, 22, 22}, theme.secondText);
        addText(row, choice.label, {-128, 0, 80}, {.color = theme.text, .align = Label::Align::Left});
        // Three options leave the label its room; more of them stand closer.
        constexpr float end = 162;
        const float step = choice.options.size() > 3 ? 58 : 68;
        MatchLobby::Row made;
        // Made before the options' texts, so it lies behind them. Its x doesn't matter yet;
        // showRow() moves it to the chosen option.
        SceneObject& chip = addBox(row, "Chip", {0, 0, 0, 0});
        addPicture(chip, "chip", {0, -1, step + 6, 42}, theme.chip);
        made.chip = chip.rect();
        for (std::size_t i = 0; i < choice.options.size(); i++) {
            // Counts back from the right end, so the last option always ends at 162. Three options
            // with a step of 68 are centred at -8, 60 and 128.
            const float x = end - step * (float(choice.options.size() - i) - 0.5f);
            const std::string& text = choice.options[i].first;
            const bool isFigure = text.find(':') != text.npos;
            SceneObject& area = addBox(row, "Touch " + text, {x, 0, step, 54});
            // The image gives the button an area to be tapped, and alpha 0 keeps it invisible. The
            // area is as wide as the step, so neighbours touch without overlapping.
            area.add<Image>().color.a = 0;
            area.add<Button>().clicked.add([self = self, index, i] { self->chooseOption(index, i); });
            // Same order as choice.options, because showRow() walks both with one index.
            made.options.push_back(addText(
                row, text, {x, 1, step - 2},
                {.color = theme.secondText, .figures = isFigure ? Label::Figures::Compact : Label::Figures::Usual}));
        }
        lobby.rows.push_back(std::move(made));
    }

    void addCode(SceneObject& parent, float y)
    {
        SceneObject& card = popIn(addBox(parent, "MatchCode", {0, y, 355, 116}), 6);
        Image& panel = addPicture(card, theme.panel, {0, 0, 355, 116});
        addCaption(card, "MATCH CODE", -151, 38);
        addPicture(card, "icon-edit", {28, 13, 22, 22}, theme.secondText);
        lobby.code = addField<CodeField>(panel, addText(card, "", {-152, 13, 164},
                                                        {.size = Type::score,
                                                         .color = theme.text,
                                                         .align = Label::Align::Left,
                                                         .figures = Label::Figures::Compact}));
        // The limit is far above the length of a code because the text is searched: editCode()
        // takes the code out of whatever was pasted.
        lobby.code->maxLength = 300; // a friend's whole message
        lobby.hint =
            addText(card, "", {-151, -22, 305, 36},
                    {.size = Type::note, .color = theme.secondText, .align = Label::Align::Left, .font = "Medium"});
        lobby.hint->hasTags = false;
        addRoundButton(card, "icon-restart", {78, 19}).clicked.add(lobby, &MatchLobby::newCode);
        addRoundButton(card, "icon-share", {134, 19}).clicked.add(lobby, &MatchLobby::copyCode);
    }
};

// ---- on a wide screen the same cards stand in two columns, a little smaller

constexpr float rowStep = 70; // what a rule more or less than one takes

// Positions are made for one rule. A second makes more 70: the lower end of the group moves from
// -214 to -284 and the code card from -163 to -233, which frees the room for the added row.
void fillUpright(SceneObject& canvas, LobbyBuilder& builder, std::size_t rules)
{
    const float more = (float(rules) - 1) * rowStep;
    SceneObject& group = addMiddleGroup(canvas, "Middle", 220, -214 - more, 66, 88);
    builder.addPlayer(group, 185);
    builder.addEntries(group);
    for (std::size_t i = 0; i < rules; i++) builder.addChoice(group, i, -67 - rowStep * float(i));
    builder.addCode(group, -163 - more);
    builder.addBack(canvas, {-152, -36, 0, 0, From::Top});
    builder.addHeading(canvas, {0, -34, 0, 0, From::Top});
    builder.addStart(canvas, {0, 47, 351, 68, From::Bottom});
}

void fillWide(SceneObject& canvas, LobbyBuilder& builder, std::size_t rules)
{
    constexpr float size = 0.88f, column = 163;
    SceneObject& group = addWideGroup(canvas, "Middle");
    SceneObject& left = addBox(group, "Left", {-column, 0});
    // A further rule adds 70 units below, which are about 62 at this scale, so the column rises by
    // half of that, 31, and stays centred. One rule puts it at -20, two at 11.
    SceneObject& right = addBox(group, "Right", {column, 31 * float(rules) - 51});
    // Inside the columns the cards keep their upright measures and are scaled as a whole. A card
    // of 355 becomes about 312 wide, and with the centres 326 apart some 14 units remain between
    // the columns.
    for (SceneObject* each : {&left, &right}) each->transform().setLocalScale(size);
    builder.addPlayer(left, 92);
    builder.addCode(left, -18);
    builder.addStart(left, {0, -132, 351, 68});
    builder.addEntries(right);
    for (std::size_t i = 0; i < rules; i++) builder.addChoice(right, i, -67 - rowStep * float(i));
    builder.addBack(canvas, {36, -36, 0, 0, From::TopLeft});
    builder.addHeading(group, {-column, -34, 0, 0, From::Top});
}

} // namespace

// The order matters: the screen is turned before anything is laid out, and the desk is opened
// before the builder asks it for entries, purse and choices. The countdown follows the cards
// because it has to cover them.
void buildMatchLobby(engine::Scene& scene)
{
    const auto title = AppModel::ActiveConfig();
    const bool isWide = AppModel::OrientationLandscape(title);
    if (isWide) std::swap(scene.screen.x, scene.screen.y);
    MatchDesk& desk = MatchDesk::instance();
    desk.open(AppModel::AppTitle(title));
    const Look& look = Look::of(AppModel::Emblem(title));

    SceneObject& canvas = scene.addRect("MatchLobby");
    canvas.add<engine::Canvas>();
    addGround(canvas, look);
    MatchLobby& lobby = canvas.add<MatchLobby>();
    // A pointer that showRow() uses for as long as the lobby lives, so the look must outlast this
    // function.
    lobby.look = &look;
    lobby.audio = canvas.add<AudioModel>();
    lobby.tap = addSound(canvas, "tap");

    LobbyBuilder builder{.look = look, .lobby = lobby};
    (isWide ? fillWide : fillUpright)(canvas, builder, desk.choices().size());
    lobby.countdown = buildMatchCountdown(canvas, look);
    buildTransition(canvas);
}
