#include "shell/MatchLobby.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Utf8.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"
#include "frame/Sounds.hpp"
#include "frame/covers/Covers.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/Anims.hpp"
#include "shell/Fields.hpp"
#include "shell/MatchCountdown.hpp"
#include <cmath>
#include <fmt/format.h>

using engine::Button;
using engine::Image;
using engine::Label;
using engine::RectTransform;
using engine::Ref;
using engine::SceneObject;
using engine::TextField;
using sdk::MatchDesk;

namespace {

constexpr std::string_view sameCode = "Same code, same boards.";
constexpr std::size_t codeLength = 6;
constexpr std::size_t longestMessage = 300; // around a pasted code
constexpr float cardHeight = 46;            // of the entry cards' middle

bool isDigit(char c) { return c >= '0' && c <= '9'; }

// What is a code in a text that was typed, or in a friend's whole message: "482 9", "482 917 Mira 1284".
std::string codeIn(const std::string& text)
{
    std::string code;
    std::size_t at = 0;
    for (; at < text.size() && code.size() < codeLength; at++)
        if (isDigit(text[at])) code += text[at];
    while (at < text.size() && isDigit(text[at])) at++; // too many
    if (code.size() > codeLength / 2) code.insert(codeLength / 2, 1, ' ');
    return code + text.substr(at);
}
constexpr std::size_t codeWidth = codeLength + 1; // with the blank

constexpr std::string_view challenge = "Can you beat me in ";

// The game of a friend's whole message, if it isn't this one.
std::string otherGameIn(const std::string& text)
{
    const std::size_t at = text.find(challenge);
    if (at == text.npos) return {};
    const std::size_t from = at + challenge.size();
    const std::string game = text.substr(from, text.find('?', from) - from);
    return game == AppModel::ProductName(AppModel::ActiveConfig()) ? "" : game;
}

std::string valueOf(const MatchDesk::Choice& choice)
{
    const auto& rules = MatchDesk::instance().rules;
    const auto found = rules.find(choice.rule);
    return found == rules.end() ? "" : found->second; // a play script may leave it to the title
}

// A tap empties it, since a code is typed as a whole.
class CodeField : public TextField {
public:
    void pointerClicked(const engine::PointerEvent& event) override
    {
        if (!isFocused()) setText("");
        TextField::pointerClicked(event);
    }
};

} // namespace

std::string initialOf(const std::string& name)
{
    std::size_t end = 0;
    if (!name.empty()) engine::nextLetter(name, end);
    std::string letter = name.substr(0, end);
    if (end == 1 && letter[0] >= 'a' && letter[0] <= 'z') letter[0] = char(letter[0] - 'a' + 'A');
    return letter;
}

std::string nameOf(const MatchDesk::Score& score)
{
    return score.level ? fmt::format("{}, level {}", score.name, score.level) : score.name;
}
std::string toBeat(const MatchDesk::Score& score)
{
    return fmt::format("{} has {}. Beat that!", score.name, Formatter::commaSep(int(std::lround(score.score))));
}

std::string invitation()
{
    return fmt::format("{}{}? Choose \"Play match\" and type this code: {}", challenge,
                       AppModel::ProductName(AppModel::ActiveConfig()), MatchDesk::instance().sentCode());
}

// ---- what taps do

void MatchLobby::chooseEntry(std::size_t entry)
{
    if (!isAwake) return;
    audio->Play(tap);
    const MatchDesk::Entry& chosen = MatchDesk::instance().entries().at(entry);
    if (MatchDesk::instance().purse().canPay(chosen))
        MatchDesk::instance().entry = chosen;
    else
        start(shakePurse());
}
engine::Routine MatchLobby::shakePurse()
{
    constexpr float reach = 5, length = 0.24f;
    constexpr int times = 3;
    return Anims::interp(length, 0, Anims::Modes::Linear, [purse = purse](float p) {
        purse->setAnchoredPosition({reach * std::sin(p * times * 2 * engine::pi), purse->anchoredPosition().y});
    });
}
void MatchLobby::chooseOption(std::size_t row, std::size_t option)
{
    if (!isAwake) return;
    audio->Play(tap);
    endTyping();
    MatchDesk::instance().choose(MatchDesk::instance().choices().at(row), option);
}
void MatchLobby::newCode()
{
    audio->Play(tap);
    endTyping();
    MatchDesk::instance().newCode();
}
void MatchLobby::copyCode()
{
    audio->Play(tap);
    endTyping();
    engine::Device::copyText(invitation());
    hint->text = "Copied: send it to a friend.";
}
void MatchLobby::play()
{
    audio->Play(tap);
    endTyping();
    countdown->run();
}
void MatchLobby::leave()
{
    audio->Play(tap);
    endTyping();
    MatchDesk::instance().leave();
}

// ---- texts

// What was typed so far counts, however the typing ends.
void MatchLobby::endTyping()
{
    if (TextField* field = TextField::focused()) field->blur();
    if (std::exchange(isTypingCode, false)) takeCode();
    MatchDesk::instance().setPlayerName(name->text());
    showName();
}
// A friend's score that can't be read doesn't take the boards with it.
void MatchLobby::takeCode()
{
    MatchDesk& desk = MatchDesk::instance();
    if (!desk.typeCode(code->text())) desk.typeCode(code->text().substr(0, codeWidth));
    shownCode.clear();
}
// Who has no name yet finds an empty field; who emptied it gets the old one back.
void MatchLobby::showName()
{
    const std::string& player = MatchDesk::instance().playerName();
    name->setText(player == MatchDesk::nobody ? "" : player);
    editName(name->text());
}
void MatchLobby::editName(const std::string& text)
{
    initial->text = initialOf(text.empty() ? name->placeholder : text);
}
void MatchLobby::editCode(const std::string& text)
{
    if (!code->isFocused()) return;
    if (const std::string game = otherGameIn(text); !game.empty()) {
        code->setText("");
        hint->text = fmt::format("This code is for {}.", game);
        return;
    }
    code->setText(codeIn(text));
    if (code->text().size() == codeWidth) MatchDesk::instance().typeCode(code->text()); // its rules show at once
}

// ---- what is seen

void MatchLobby::started()
{
    AudioModel::loadSettings();
    name->changed.add(*this, &MatchLobby::editName);
    name->submitted.add(*this, &MatchLobby::endTyping);
    code->changed.add(*this, &MatchLobby::editCode);
    showName();
    showAll();
    isShown = true;
    start(wakeUp());
}
engine::Routine MatchLobby::wakeUp()
{
    constexpr float moment = 0.4f;
    co_await engine::seconds(moment);
    isAwake = true;
}
void MatchLobby::update()
{
    if (engine::Input::wasBackPressed() && !countdown->object().isActive()) {
        if (!TextField::focused()) return leave();
        endTyping();
    }
    if (isTypingCode && !code->isFocused()) {
        const bool hasScore = code->text().size() > codeWidth;
        endTyping();
        if (hasScore && MatchDesk::instance().compare()) return; // the answer to a match of one's own
    }
    isTypingCode = code->isFocused();
    showAll();
}

void MatchLobby::showAll()
{
    MatchDesk& desk = MatchDesk::instance();
    if (shownEntry != desk.entry) showEntry();
    for (std::size_t i = 0; i < rows.size(); i++)
        if (rows[i].shown != valueOf(desk.choices()[i])) showRow(rows[i], desk.choices()[i]);
    if (isTypingCode || shownCode == desk.codeText()) return;
    shownCode = desk.codeText();
    code->setText(shownCode);
    const std::optional<MatchDesk::Score> rival = desk.rival();
    hint->text = rival && !rival->level ? toBeat(*rival) : sameCode;
}

void MatchLobby::showEntry()
{
    const auto& entries = MatchDesk::instance().entries();
    shownEntry = MatchDesk::instance().entry;
    const auto found = std::find(entries.begin(), entries.end(), *shownEntry);
    const bool isOffered = found != entries.end(); // a play script may ask for any
    frame->object().setActive(isOffered);
    tick->object().setActive(isOffered);
    if (!isOffered) return;
    const float x = cards[std::size_t(found - entries.begin())];
    slide(*frame, x, 12);
    slide(*tick, x, 12);
}

void MatchLobby::showRow(Row& row, const MatchDesk::Choice& choice)
{
    row.shown = valueOf(choice);
    bool isOffered = false;
    for (std::size_t i = 0; i < row.options.size(); i++) {
        const bool isChosen = choice.options[i].second == row.shown;
        row.options[i]->color = isChosen ? look->theme.text : look->theme.secondText;
        if (!isChosen) continue;
        isOffered = true;
        slide(*row.chip, row.options[i]->rect().anchoredPosition().x, 0);
    }
    row.chip->object().setActive(isOffered);
}

void MatchLobby::slide(RectTransform& what, float to, float hop)
{
    const engine::Vec2 from = what.anchoredPosition();
    if (!isShown) return what.setAnchoredPosition({to, from.y});
    const float height = hop > 0 ? cardHeight : from.y; // an earlier hop may still be on its way
    start(Anims::interp(0.14f, 0, Anims::Modes::EaseInOut, [what = Ref(what), from, to, hop, height](float p) {
        what->setAnchoredPosition({engine::blend(from.x, to, p), height + hop * 4 * p * (1 - p)});
    }));
}

void MatchLobby::describe(engine::Description& values) const
{
    values("name", name ? name->text() : "");
    values("code", MatchDesk::instance().codeText());
}

// ---- the scene

namespace {

struct LobbyBuilder {
    const Look& look;
    const Look::Theme& theme = look.theme;
    MatchLobby& lobby;
    Ref<MatchLobby> self = lobby;

    void addTop(SceneObject& canvas, const Place& back, const Place& heading)
    {
        addRoundButton(canvas, "icon-arrow-left", back).clicked.add(lobby, &MatchLobby::leave);
        addText(canvas, "Match", heading, {.size = Type::primary, .color = theme.text});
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
        lobby.initial = seal.getBelow<Label>(true);
        addCaption(card, "PLAYING AS", -102, 15);
        addPicture(card, "icon-edit", {140, 2, 22, 22}, theme.secondText);
        lobby.name = addField(
            panel, addText(card, "", {-102, -6, 220}, {.size = 20, .color = theme.text, .align = Label::Align::Left}));
        lobby.name->maxLength = MatchDesk::longestName;
        lobby.name->placeholder = MatchDesk::nobody;
    }
    void addCaption(SceneObject& parent, std::string text, float x, float y) const
    {
        addText(parent, std::move(text), {x, y},
                {.size = Type::caption, .color = theme.secondText, .align = Label::Align::Left})
            .letterSpacing = 0.08f;
    }
    void addEntries(SceneObject& parent)
    {
        constexpr float step = 118;
        const auto& entries = MatchDesk::instance().entries();
        constexpr float top = 135; // the chosen card's tick reaches up to it
        addCaption(parent, "ENTRY", -167, top);
        addPurse(parent, 167, top);
        for (std::size_t i = 0; i < entries.size(); i++) {
            lobby.cards.push_back((float(i) - float(entries.size() - 1) / 2) * step);
            Image& panel = popIn(addPicture(parent, theme.panel, {lobby.cards[i], cardHeight, 119, 146}), 2 + int(i));
            panel.takesHits = true;
            panel.object().add<Button>().clicked.add([self = self, i] { self->chooseEntry(i); });
        }
        SceneObject& frame = popIn(addBox(parent, "Chosen", {0, cardHeight}), 3);
        addPicture(frame, "board", {0, -0.5f, 125, 159}, Paint::switchedOn);
        addPicture(frame, "box", {0, 2, 101, 128}, theme.card, 1.3f);
        lobby.frame = frame.rect();
        for (std::size_t i = 0; i < entries.size(); i++) {
            SceneObject& card = popIn(addBox(parent, "Entry", {lobby.cards[i], cardHeight, 0, 0}), 2 + int(i));
            addEntry(card, entries[i]);
            if (!MatchDesk::instance().purse().canPay(entries[i])) card.add<engine::CanvasGroup>().alpha = 0.4f;
        }
        SceneObject& tick = popIn(addBox(parent, "Tick", {0, cardHeight}), 3);
        addSeal(tick, "icon-submit", {47, 64, 32}, Paint::switchedOn, {});
        lobby.tick = tick.rect();
    }
    // What there is to pay with; it ends at `right`.
    void addPurse(SceneObject& parent, float right, float y)
    {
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
        SceneObject& chip = addBox(row, "Chip", {0, 0, 0, 0});
        addPicture(chip, "chip", {0, -1, step + 6, 42}, theme.chip);
        made.chip = chip.rect();
        for (std::size_t i = 0; i < choice.options.size(); i++) {
            const float x = end - step * (float(choice.options.size() - i) - 0.5f);
            const std::string& text = choice.options[i].first;
            const bool isFigure = text.find(':') != text.npos;
            SceneObject& area = addBox(row, "Touch " + text, {x, 0, step, 54});
            area.add<Image>().color.a = 0;
            area.add<Button>().clicked.add([self = self, index, i] { self->chooseOption(index, i); });
            made.options.push_back(addText(
                row, text, {x, 1, step - 2},
                {.color = theme.secondText, .figures = isFigure ? Label::Figures::Compact : Label::Figures::Usual}));
        }
        lobby.rows.push_back(std::move(made));
    }

    void addCode(SceneObject& parent, float y)
    {
        SceneObject& card = popIn(addBox(parent, "MatchCode", {0, y, 355, 104}), 6);
        Image& panel = addPicture(card, theme.panel, {0, 0, 355, 104});
        addCaption(card, "MATCH CODE", -151, 29);
        lobby.code = addField<CodeField>(panel, addText(card, "", {-152, 3, 190},
                                                        {.size = Type::score,
                                                         .color = theme.text,
                                                         .align = Label::Align::Left,
                                                         .figures = Label::Figures::Compact}));
        lobby.code->maxLength = longestMessage;
        lobby.hint =
            addText(card, std::string(sameCode), {-151, -25, 210},
                    {.size = Type::note, .color = theme.secondText, .align = Label::Align::Left, .font = "Medium"});
        lobby.hint->hasTags = false;
        addRoundButton(card, "icon-restart", {78, 0}).clicked.add(lobby, &MatchLobby::newCode);
        addRoundButton(card, "icon-share", {134, 0}).clicked.add(lobby, &MatchLobby::copyCode);
    }
};

} // namespace

// On a wide screen the same cards stand in two columns, a little smaller.
namespace {

constexpr float rowStep = 70; // what a rule more or less than one takes

void fillUpright(SceneObject& canvas, LobbyBuilder& builder, std::size_t rules)
{
    const float more = (float(rules) - 1) * rowStep;
    SceneObject& group = addMiddleGroup(canvas, "Middle", 220, -202 - more, 66, 88);
    builder.addPlayer(group, 185);
    builder.addEntries(group);
    for (std::size_t i = 0; i < rules; i++) builder.addChoice(group, i, -67 - rowStep * float(i));
    builder.addCode(group, -157 - more);
    builder.addTop(canvas, {-152, -36, 0, 0, From::Top}, {0, -34, 0, 0, From::Top});
    builder.addStart(canvas, {0, 47, 351, 68, From::Bottom});
}

void fillWide(SceneObject& canvas, LobbyBuilder& builder, std::size_t rules)
{
    constexpr float size = 0.88f, column = 163;
    SceneObject& left = addBox(canvas, "Left", {-column, 0});
    SceneObject& right = addBox(canvas, "Right", {column, 31 * float(rules) - 51});
    for (SceneObject* each : {&left, &right}) each->transform().setLocalScale(size);
    builder.addPlayer(left, 92);
    builder.addCode(left, -14);
    builder.addStart(left, {0, -132, 351, 68});
    builder.addEntries(right);
    for (std::size_t i = 0; i < rules; i++) builder.addChoice(right, i, -67 - rowStep * float(i));
    builder.addTop(canvas, {36, -36, 0, 0, From::TopLeft}, {-column, -34, 0, 0, From::Top});
}

} // namespace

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
    lobby.look = &look;
    lobby.audio = canvas.add<AudioModel>();
    lobby.tap = addSound(canvas, "tap");

    LobbyBuilder builder{.look = look, .lobby = lobby};
    (isWide ? fillWide : fillUpright)(canvas, builder, desk.choices().size());
    lobby.countdown = buildMatchCountdown(canvas, look);
    buildTransition(canvas);
}
