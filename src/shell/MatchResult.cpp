#include "shell/MatchResult.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/ui/Input.hpp"
#include "frame/screens/Covers.hpp"
#include "frame/screens/Sounds.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/motion/Anims.hpp"
#include "shell/MatchCountdown.hpp"
#include "shell/MatchLobby.hpp"
#include <cmath>

using engine::Label;
using engine::SceneObject;
using sdk::MatchDesk;

void MatchResult::playAgain()
{
    audio->Play(tap);
    countdown->run();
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
    if (engine::Input::wasBackPressed() && !countdown->object().isActive()) leave();
}

engine::Routine MatchResult::reveal()
{
    constexpr float popTime = 0.35f, countTime = 0.6f;
    co_await engine::seconds(popTime);
    audio->PlayLoop(counting, false);
    engine::Routine count = Anims::interp(countTime, 0, Anims::Modes::EaseOut, [sides = sides](float p) {
        for (const Side& side : sides) side.label->text = Formatter::commaSep(int(std::lround(float(side.score) * p)));
    });
    co_await std::move(count);
    audio->StopLoop(counting, false);
    for (const Side& side : sides) {
        side.label->text = Formatter::commaSep(side.score);
        side.label->figures = Label::Figures::Compact;
    }
    audio->Play(verdict);
    for (const auto& each : afterCount) each->setActive(true);
    if (confetti) confetti->setActive(true);
}

namespace {

struct Outcome {
    enum { Win, Loss, Draw, Open } kind;
    std::string title, lead;
    std::string_view sound;
};
Outcome outcomeOf(const MatchDesk::Result& result)
{
    if (!result.rival) return {Outcome::Open, "Score sent", "Waiting for a rival", "submit"};
    const int ahead = int(std::lround(result.own.score) - std::lround(result.rival->score));
    if (ahead == 0) return {Outcome::Draw, "A draw!", "Exactly the same", "complete"};
    const std::string points = Formatter::commaSep(std::abs(ahead)) + (std::abs(ahead) == 1 ? " point " : " points ");
    if (ahead > 0) return {Outcome::Win, "You win!", points + "ahead", "win"};
    return {Outcome::Loss, "So close!", points + "behind", "lose"};
}

struct ResultBuilder {
    const Look& look;
    MatchResult& screen;
    const Outcome outcome;
    const Look::Theme& theme = look.theme;

    void addHeading(SceneObject& group)
    {
        popIn(addPicture(group, look.emblem(), {0, 228, 116, 116}), 1);
        shimmer(addRibbon(popIn(addBox(group, "Heading", {0, 168}), 1), outcome.title, {0, 0, 296, 60},
                          look.accent.base, look.onAccent, Type::score),
                look.accent);
    }

    // -1 left, 1 right. The winner's card is larger and has a frame.
    void addSide(SceneObject& group, const MatchDesk::Score* score, int side, bool isWinner, engine::Color tint)
    {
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
        addSeal(card, score ? initialOf(score->name) : "?", {0, 38 + up, 74}, tint, {});
        addText(card, score ? score->name : "Next player", {0, -18 + up * 0.6f, 136}, {.color = theme.secondText})
            .hasTags = false;
        Label& figure = addText(card, score ? "0" : "...", {0, isWinner ? -49.f : -50.f, 136},
                                {.size = isWinner ? Type::banner : Type::score,
                                 .color = theme.text,
                                 .figures = score ? Label::Figures::Steady : Label::Figures::Usual});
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
        addSide(group, result.rival ? &*result.rival : nullptr, 1, outcome.kind == Outcome::Loss,
                Colors::tealRamp.base);
        SceneObject& lead = addBox(group, "Lead", {0, -114, 192, 40});
        addPicture(lead, "chip", {0, 0, 192, 40}, theme.chip);
        addPicture(lead, "icon-star", {-74, 2, 20, 20}, theme.highlight);
        addText(lead, outcome.lead, {10, 2, 140}, {.color = theme.text});
        addLater(lead);
        addText(group, "Match code " + MatchDesk::instance().codeText(), {0, -152},
                {.size = Type::note, .color = theme.secondText, .font = "Medium"});
    }

    void addButtons(SceneObject& parent, float x, float again, float done, float width, From from)
    {
        popIn(addButton(parent, {.label = "Play same boards", .icon = "icon-restart", .size = Type::primary},
                        {x, again, width, 68, from}),
              4)
            .clicked.add(screen, &MatchResult::playAgain);
        popIn(addButton(parent, {.label = "Done", .icon = "icon-home", .picture = "button-secondary"},
                        {x, done, width, 60, from}),
              5)
            .clicked.add(screen, &MatchResult::leave);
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

    SceneObject& group =
        isWide ? addBox(canvas, "Middle", {-155, -46}) : addMiddleGroup(canvas, "Middle", 286, -164, 4, 148);
    if (isWide) group.transform().setLocalScale(0.8f);
    addRays(group, {0, 160, 600, 600}, look.accent.base.withAlpha(0.5f));
    builder.addHeading(group);
    builder.addCards(group);
    if (isWide)
        builder.addButtons(canvas, 166, 38, -38, 300, From::Middle);
    else
        builder.addButtons(canvas, 0, 111, 43, 351, From::Bottom);
    if (builder.outcome.kind == Outcome::Win) screen.confetti = addConfetti(canvas);

    screen.audio = canvas.add<AudioModel>();
    screen.tap = addSound(canvas, "tap");
    screen.verdict = addSound(canvas, builder.outcome.sound);
    screen.counting = addSound(canvas, "score-count", true);
    screen.countdown = buildMatchCountdown(canvas, look);
    buildTransition(canvas);
}
