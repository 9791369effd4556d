/*
 * Shows how a match ended and offers what comes next: a new match, another player or the way out.
 * buildMatchResult() turns the desk's result into an Outcome, and ResultBuilder makes the cards
 * and buttons from it, filing them in the screen's lists by when they may appear or be tapped.
 * reveal(), begun in started(), works through those lists: it counts up the scores, shows the
 * verdict with what belongs to it, and then enables the buttons in two steps.
 */
#include "shell/MatchResult.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/system/Device.hpp"
#include "engine/ui/Input.hpp"
#include "frame/Sounds.hpp"
#include "frame/covers/Covers.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/Anims.hpp"
#include "shell/MatchCountdown.hpp"
#include "shell/NextPlayer.hpp"
#include "shell/Wording.hpp"
#include <cmath>
#include <fmt/format.h>

using engine::Label;
using engine::SceneObject;
using sdk::MatchDesk;

void MatchResult::passSeat()
{
    audio->Play(tap);
    nextPlayer->ask();
}
void MatchResult::playNew()
{
    audio->Play(tap);
    MatchDesk& desk = MatchDesk::instance();
    // A copy, since newCode() may change whose turn it is and the two names are compared
    // afterwards.
    const std::string last = desk.playerName();
    desk.newCode();
    // Has to run before the name is added: run() sets the rival's text anew, and the line about
    // the turn is put in front of it.
    countdown->run();
    if (const std::string& next = desk.playerName(); next != last) // a guest has played
        countdown->rival->text = fmt::format("{}'s turn\n{}", next, countdown->rival->text);
}
void MatchResult::copyCode()
{
    audio->Play(tap);
    engine::Device::copyText(invitation());
    showCode("Copied: send it to a friend.");
}
void MatchResult::showCode(std::string words)
{
    // The words are centred at x 10 and vary in width, so the icon is moved to their left end. For
    // words 100 wide, which begin at -40, it is centred at -52; being 16 wide, it leaves a gap of
    // 4.
    code->text = std::move(words);
    codeIcon->rect().setAnchoredPosition({-2 - code->preferredSize().x / 2, 0});
}
void MatchResult::leave()
{
    audio->Play(tap);
    MatchDesk::instance().leave();
}

void MatchResult::started()
{
    AudioModel::loadSettings();
    start(reveal());
}
void MatchResult::update()
{
    // Back does nothing during the countdown. Otherwise it closes the question for the next player
    // if that is open, and leaves the screen if not.
    if (!engine::Input::wasBackPressed() || countdown->object().isActive()) return;
    nextPlayer->shown ? nextPlayer->cancel() : leave();
}

// Waits 0.35 seconds for the cards to pop in and counts for 0.6. After the verdict, a new match
// can be tapped 0.5 seconds later, and copying the code or passing the seat 1 second later. "Done"
// isn't held back beyond the count.
engine::Routine MatchResult::reveal()
{
    constexpr float popTime = 0.35f, countTime = 0.6f, moment = 0.5f;
    co_await engine::seconds(popTime);
    audio->PlayLoop(counting, false);
    engine::Routine count = Anims::interp(countTime, 0, Anims::Modes::EaseOut, [sides = sides](float p) {
        for (const Side& side : sides) side.label->text = Formatter::commaSep(int(std::lround(float(side.score) * p)));
    });
    co_await std::move(count);
    audio->StopLoop(counting, false);
    for (const Side& side : sides) {
        // Written once more from the whole number, so the final figure doesn't depend on the float
        // arithmetic of the animation. The figures change their style here, when they no longer
        // move.
        side.label->text = Formatter::commaSep(side.score);
        side.label->figures = Label::Figures::Compact;
    }
    audio->Play(verdict);
    // Until now the ribbon has said that the score was sent, whatever the outcome.
    heading->text = title;
    start(Anims::scale(heading->transform(), 1.25f, 1, 0.26f, 0, Anims::Modes::EaseOut));
    for (const auto& each : afterCount) each->setActive(true);
    if (confetti) confetti->setActive(true);
    // Who was about to tap something else hasn't meant these.
    co_await engine::seconds(moment);
    newMatch->isInteractable = true;
    co_await engine::seconds(moment);
    for (const auto& button : late) button->isInteractable = true;
}

namespace {

struct Outcome {
    enum { Win, Loss, Draw, Open } kind;
    std::string title, lead;
    std::string_view sound;
};
constexpr const char* sent = "Score sent";

Outcome outcomeOf(const MatchDesk::Result& result)
{
    if (!result.rival) return {Outcome::Open, sent, "Waiting for a rival", "submit"};
    const int lead = result.lead();
    if (lead == 0) return {Outcome::Draw, "A draw!", "Exactly the same", "complete"};
    const std::string points = Formatter::commaSep(std::abs(lead)) + (std::abs(lead) == 1 ? " point " : " points ");
    if (lead > 0) return {Outcome::Win, "You win!", points + "ahead", "win"};
    // Close means behind by at most a tenth of the rival's score. Against 1000 points, 920 is 80
    // behind and "So close!", while 880 is 120 behind and "Nice try!".
    const bool isClose = -lead <= result.rival->score / 10;
    return {Outcome::Loss, isClose ? "So close!" : "Nice try!", points + "behind", "lose"};
}

// The picture of what an amount is paid in, and the amount: "+50", "-0.60".
std::pair<std::string_view, std::string> amountOf(const sdk::Purse& change)
{
    // Cash goes first: if both amounts changed, only the cents are named. The format writes the
    // sign for gains too.
    if (change.cents) return {"icon-cash", fmt::format("{:+.2f}", float(change.cents) / 100)};
    return {"icon-coin", fmt::format("{:+}", change.points)};
}

// Puts the widgets into the screen while it builds. What goes through addLater() is hidden until
// the count is over, and what goes through addLate() can't be tapped until the end of reveal(). A
// button can be in both lists.
struct ResultBuilder {
    const Look& look;
    MatchResult& screen;
    const Outcome outcome;
    const Look::Theme& theme = look.theme;

    void addHeading(SceneObject& group)
    {
        popIn(addPicture(group, look.emblem(), {0, 228, 116, 116}), 1);
        Label& heading = addRibbon(popIn(addBox(group, "Heading", {0, 168}), 1), sent, {0, 0, 296, 60},
                                   look.accent.base, look.onAccent, Type::score);
        shimmer(heading, look.accent);
        screen.heading = heading;
        screen.title = outcome.title;
    }

    // -1 left, 1 right. The winner's card is larger and has a frame.
    void addSide(SceneObject& group, const MatchDesk::Score* score, int side, bool isWinner, engine::Color tint)
    {
        // The distances fit the widths. A winner on the left, 182 wide, reaches to 4.5 right of
        // the middle, and the other card, 172 wide, begins at 5.5, so the larger card doesn't
        // cover its neighbour.
        const float x = isWinner ? 86.5f : 91.5f;
        SceneObject& card =
            popIn(addBox(group, score ? score->name : "Rival", {x * float(side), 14}), isWinner ? 3 : 2);
        if (isWinner) {
            addPicture(card, "board", {0, 5.5f, 182, 219}, look.accent.base);
            addPicture(card, "box", {0, 8, 158, 188}, theme.card, 1.5f);
        } else {
            addPicture(card, theme.panel, {0, 0, 172, 196});
        }
        const float up = isWinner ? 10 : 0;
        const bool isHouse = score && score->level;
        // A rival with a level gets an icon in place of an initial, and a side without a score a
        // question mark.
        addSeal(card, isHouse ? "icon-settings" : score ? initialOf(score->name) : "?", {0, 38 + up, 74}, tint, {});
        addText(card, score ? nameOf(*score) : "Nobody yet", {0, -18 + up * 0.6f, 136}, {.color = theme.secondText})
            .hasTags = false;
        Label& figure = addText(card, score ? "0" : "...", {0, isWinner ? -49.f : -50.f, 136},
                                {.size = isWinner ? Type::banner : Type::score,
                                 .color = theme.text,
                                 .figures = score ? Label::Figures::Steady : Label::Figures::Usual});
        // A side without a score isn't entered, so reveal() doesn't count there and the dots stay.
        if (score) screen.sides.push_back({figure, int(std::lround(score->score))});
        if (isWinner) addLater(addSeal(card, "icon-trophy", {32, 74, 38}, Paint::gold, Paint::onGold));
    }
    void addLater(SceneObject& object)
    {
        popIn(object, 0);
        object.setActive(false);
        screen.afterCount.emplace_back(object);
    }

    void addCards(SceneObject& group)
    {
        const MatchDesk::Result& result = MatchDesk::instance().result();
        addSide(group, &result.own, -1, outcome.kind == Outcome::Win, Colors::violetRamp.base);
        // The rival's card is the winning one when the player has lost. After a draw, or while no
        // rival has played, neither card is.
        addSide(group, result.rival ? &*result.rival : nullptr, 1, outcome.kind == Outcome::Loss,
                Colors::tealRamp.base);
        if (result.again) addAgain(group, *result.again, outcome.kind == Outcome::Win);
        addLead(group, result.change);
        addCode(group);
    }
    // Of another try: the first one counts, and stands above it.
    void addAgain(SceneObject& group, double score, bool isWinner)
    {
        addText(group, "First try. Now " + Formatter::commaSep(int(std::lround(score))),
                {isWinner ? -86.5f : -91.5f, -60, 136},
                {.size = Type::note, .color = theme.secondText, .font = "Medium"});
    }
    void addLead(SceneObject& group, const sdk::Purse& change)
    {
        // If the purse changed, the strip grows from 192 to 268 and its star and words move left
        // by half of that, 38. This clears the right end for the icon at 66 and the amount, which
        // begins at 80.
        const float more = change == sdk::Purse{} ? 0 : 76; // for what the match has brought
        SceneObject& lead = addBox(group, "Lead", {0, -114, 192 + more, 40});
        addPicture(lead, "chip", {0, 0, 192 + more, 40}, theme.chip);
        addPicture(lead, "icon-star", {-74 - more / 2, 2, 20, 20}, theme.highlight);
        addText(lead, outcome.lead, {10 - more / 2, 2, 140}, {.color = theme.text});
        if (more > 0) {
            const auto [picture, amount] = amountOf(change);
            addPicture(lead, picture, {66, 2, 20, 20}, theme.highlight);
            addText(lead, amount, {80, 2, 44}, {.color = theme.text, .align = Label::Align::Left});
        }
        addLater(lead);
    }
    void addCode(SceneObject& group)
    {
        SceneObject& area = addBox(group, "Code", {0, -154, 300, 36});
        area.add<engine::Image>().color.a = 0;
        auto& copy = area.add<engine::Button>();
        copy.clicked.add(screen, &MatchResult::copyCode);
        addLate(copy);
        Label& code =
            addText(area, "", {10, 0, 270}, {.size = Type::note, .color = theme.secondText, .font = "Medium"});
        code.hasTags = false;
        screen.code = code;
        screen.codeIcon = addPicture(area, "icon-share", {0, 0, 16, 16}, theme.secondText);
        // Comes last because showCode() writes to the label and moves the icon, so both must be
        // set.
        screen.showCode("Match code " + MatchDesk::instance().codeText());
    }

    // Of what stands where scores are sent.
    void addLate(engine::Button& button)
    {
        button.isInteractable = false;
        screen.late.emplace_back(button);
    }

    // What may cost something stands lowest, away from where scores are sent.
    void addButtons(SceneObject& parent, float x, float upper, float lower, float width, From from)
    {
        constexpr float gap = 9;
        // The two buttons and the gap together are as wide as the one below. Of 351, "Done" gets
        // 140.4 and "Next player" 201.6, with 9 between them.
        const float doneWidth = width * 0.4f, nextWidth = width - gap - doneWidth;
        engine::Button& done = addButton(parent, {.label = "Done", .icon = "icon-home", .picture = "button-secondary"},
                                         {x - (width - doneWidth) / 2, upper, doneWidth, 60, from});
        done.clicked.add(screen, &MatchResult::leave);
        engine::Button& next =
            addButton(parent, {.label = "Next player", .icon = "icon-play", .picture = "button-secondary"},
                      {x + (width - nextWidth) / 2, upper, nextWidth, 60, from});
        next.clicked.add(screen, &MatchResult::passSeat);
        addLate(next);
        engine::Button& again = addButton(parent, newMatchStyle(), {x, lower, width, 68, from});
        again.clicked.add(screen, &MatchResult::playNew);
        // Kept in newMatch instead of the late list, since reveal() enables this button half a
        // second before the others.
        again.isInteractable = false;
        screen.newMatch = again;
        for (engine::Button* button : {&done, &next, &again}) addLater(button->object());
    }
    // Names its price.
    static ButtonStyle newMatchStyle()
    {
        ButtonStyle style{.label = "New match", .icon = "icon-restart", .size = Type::primary};
        const MatchDesk::Entry& entry = MatchDesk::instance().entry;
        // A free entry leaves the plain label. With cash set, its icon replaces the one for
        // points.
        if (entry.points) style.icon = "icon-coin", style.label += fmt::format(": {}", *entry.points);
        if (entry.cash) style.icon = "icon-cash", style.label += fmt::format(": {:.2f}", *entry.cash);
        return style;
    }
};

} // namespace

void buildMatchResult(engine::Scene& scene)
{
    const auto title = AppModel::ActiveConfig();
    const bool isWide = AppModel::OrientationLandscape(title);
    if (isWide) std::swap(scene.screen.x, scene.screen.y);
    const Look& look = Look::of(AppModel::Emblem(title));

    SceneObject& canvas = scene.addRect("MatchResult");
    canvas.add<engine::Canvas>();
    addGround(canvas, look);
    MatchResult& screen = canvas.add<MatchResult>();
    ResultBuilder builder{.look = look, .screen = screen, .outcome = outcomeOf(MatchDesk::instance().result())};

    SceneObject& fit = isWide ? addWideGroup(canvas, "Fit") : canvas;
    SceneObject& group =
        isWide ? addBox(fit, "Middle", {-155, -46}) : addMiddleGroup(canvas, "Middle", 286, -164, 4, 148);
    // Shrinks the cards and the ribbon alone; the buttons hang on fit and keep their full size
    // beside them.
    if (isWide) group.transform().setLocalScale(0.8f);
    addRays(group, {0, 160, 600, 600}, look.accent.base.withAlpha(0.5f));
    builder.addHeading(group);
    builder.addCards(group);
    if (isWide)
        builder.addButtons(fit, 166, 38, -38, 300, From::Middle);
    else
        builder.addButtons(canvas, 0, 115, 47, 351, From::Bottom);
    // Unset unless the match was won, which is why reveal() asks before switching it on.
    if (builder.outcome.kind == Outcome::Win) screen.confetti = addConfetti(canvas);

    screen.audio = canvas.add<AudioModel>();
    screen.tap = addSound(canvas, "tap");
    screen.verdict = addSound(canvas, builder.outcome.sound);
    screen.counting = addSound(canvas, "score-count", true);
    screen.nextPlayer = buildNextPlayer(canvas, look);
    // Both ways into a new match share one countdown. It is built after the next player's panel so
    // that it lies above it.
    screen.countdown = screen.nextPlayer->countdown = buildMatchCountdown(canvas, look);
    buildTransition(canvas);
}
