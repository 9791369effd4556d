/*
 * Keeps the lobby's widgets and the match desk in step. Taps and typing write into the desk, and
 * update() compares the desk with what was last shown and redraws the differences, so a change
 * from elsewhere appears the same way. A code being typed is the exception: the field is left
 * alone until endTyping() hands its text to the desk. Entries and options can be chosen once
 * wakeUp() has set isAwake.
 */
#include "shell/MatchLobby.hpp"
#include "engine/base/Description.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/motion/Anims.hpp"
#include "shell/MatchCountdown.hpp"
#include "shell/Wording.hpp"
#include <cmath>
#include <fmt/format.h>

using engine::RectTransform;
using engine::Ref;
using engine::TextField;
using sdk::MatchDesk;

namespace {

std::string valueOf(const MatchDesk::Choice& choice)
{
    const auto& rules = MatchDesk::instance().rules;
    const auto found = rules.find(choice.rule);
    return found == rules.end() ? "" : found->second; // a play script may leave it to the title
}

} // namespace

// ---- what taps do

void MatchLobby::chooseEntry(std::size_t entry)
{
    if (!isAwake) return;
    audio->Play(tap);
    const MatchDesk::Entry& chosen = MatchDesk::instance().entries().at(entry);
    // An entry that can't be paid leaves the desk as it is; the shaking purse is the whole answer.
    if (MatchDesk::instance().purse().canPay(chosen))
        MatchDesk::instance().entry = chosen;
    else
        start(shakePurse());
}
engine::Routine MatchLobby::shakePurse()
{
    // Three full swings of 5 units in 0.24 seconds. At p = 1 the sine is back at zero, so the
    // purse ends at x 0, where it was built.
    constexpr float reach = 5, length = 0.24f;
    constexpr int times = 3;
    return Anims::interp(length, 0, Anims::Modes::Linear, [purse = purse](float p) {
        purse->setAnchoredPosition({reach * std::sin(p * times * 2 * engine::pi), purse->anchoredPosition().y});
    });
}
void MatchLobby::chooseOption(std::size_t row, std::size_t option)
{
    if (!isAwake) return;
    tapped();
    MatchDesk::instance().choose(MatchDesk::instance().choices().at(row), option);
}
void MatchLobby::newCode()
{
    tapped();
    MatchDesk::instance().newCode();
}
void MatchLobby::copyCode()
{
    tapped();
    engine::Device::copyText(invitation());
    hint->text = "Copied: send it to a friend.";
}
void MatchLobby::play()
{
    tapped();
    countdown->run();
}
void MatchLobby::leave()
{
    tapped();
    MatchDesk::instance().leave();
}

// Runs before the tap's own action, so a name or code still being typed reaches the desk first.
void MatchLobby::tapped()
{
    audio->Play(tap);
    endTyping();
}

// ---- texts

// What was typed so far counts, however the typing ends.
void MatchLobby::endTyping()
{
    if (TextField* field = TextField::focused()) field->blur();
    // The flag is cleared as it is read, so one typing is taken once, even if endTyping() runs
    // again.
    if (std::exchange(isTypingCode, false)) takeCode();
    MatchDesk& desk = MatchDesk::instance();
    const std::string last = desk.playerName();
    desk.setPlayerName(name->text());
    if (desk.playerName() != last && shownCode == typedCode) hint->text = matchOfCode();
    showName();
}
// A friend's score that can't be read doesn't take the boards with it.
void MatchLobby::takeCode()
{
    MatchDesk& desk = MatchDesk::instance();
    if (desk.typeCode(code->text()) || desk.typeCode(code->text().substr(0, codeWidth))) typedCode = desk.codeText();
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
    // A shorter text is unfinished, and a longer one waits for endTyping().
    if (code->text().size() != codeWidth || !MatchDesk::instance().typeCode(code->text())) return;
    hint->text = matchOfCode(); // at once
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
    // Set after the first showAll(), so that slide() puts frame, tick and chips in place at once
    // and animates later changes.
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
    // Back ends the typing if a field has the focus and leaves the lobby otherwise. During the
    // countdown it does nothing.
    if (engine::Input::wasBackPressed() && !countdown->object().isActive()) {
        if (!TextField::focused()) return leave();
        endTyping();
    }
    // Reached when the field lost its focus without endTyping(), which would have cleared the
    // flag.
    if (isTypingCode && !code->isFocused()) {
        const bool hasScore = code->text().size() > codeWidth;
        endTyping();
        if (hasScore && MatchDesk::instance().compare()) return; // the answer to a match of one's own
    }
    isTypingCode = code->isFocused();
    showAll();
}

// The optionals in shownEntry and Row::shown start empty and so differ from any value, which makes
// the first call draw everything.
void MatchLobby::showAll()
{
    MatchDesk& desk = MatchDesk::instance();
    if (shownEntry != desk.entry) showEntry();
    for (std::size_t i = 0; i < rows.size(); i++)
        if (rows[i].shown != valueOf(desk.choices()[i])) showRow(rows[i], desk.choices()[i]);
    if (isTypingCode || shownCode == desk.codeText()) return;
    shownCode = desk.codeText();
    code->setText(shownCode);
    hint->text = shownCode == typedCode ? matchOfCode() : sameBoards;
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

// The chip goes to the option whose value equals the rule's. If none does, no option is
// highlighted and the chip is hidden.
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
    // 4p(1 - p) is 0 at both ends and 1 halfway, so a hop of 12 peaks 12 units above height and
    // lands on it again. The target is held as a Ref because the animation outlives this call.
    start(Anims::interp(0.14f, 0, Anims::Modes::EaseInOut, [what = Ref(what), from, to, hop, height](float p) {
        what->setAnchoredPosition({engine::blend(from.x, to, p), height + hop * 4 * p * (1 - p)});
    }));
}

void MatchLobby::describe(engine::Description& values) const
{
    values("name", name ? name->text() : "");
    values("code", MatchDesk::instance().codeText());
}
