#include "games/match3/round/MatchScoreSummaryRatingView.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/ServicesSettings.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/base/Log.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "services/PostHttp.hpp"
#include <algorithm>
#include <fmt/format.h>

using engine::Log;
using engine::SceneObject;

namespace {

using View = MatchScoreSummaryRatingView;

struct Note {
    View::Mark mark;
    const char *event, *form; // what they call it
};
constexpr Note notes[] = {{View::Bug, "bug", "bug"},
                          {View::TooHard, "too hard", "tooHard"},
                          {View::TooEasy, "too easy", "tooEasy"},
                          {View::NotFun, "not fun", "notFun"},
                          {View::VeryFun, "very fun", "veryFun"}};

} // namespace

void MatchScoreSummaryRatingView::show()
{
    object().setActive(true);
    windowTransform->setHeight(panelSize.x);
    noteField->setText("");
    ratingNotes.clear();
    for (int mark = 0; mark < MarkCount; mark++) set(mark, false);
    detailShown = false;
    parentDetail->setActive(false);
    collectFacts();
    boardName->text = strBoardName;
    goalName->text = strGoalName;
}

void MatchScoreSummaryRatingView::collectFacts()
{
    const auto player = MultiplayerModel::GetPlayer();
    strPlayerName = player ? player->DisplayName : "unknown";
    const MatchGameGrid* grid = MatchGameGrid::Instance->get();
    const MatchGameBoardLayout* layout = grid ? grid->boardLayout : nullptr;
    strBoardName = layout ? layout->name : "unknown";
    boardColors = layout ? layout->setTilesTap : 0;
    const MatchRoundController* round = MatchRoundController::instance->get();
    strGoalName = round && round->currentGoal.model ? round->currentGoal.model->name : "unknown";
    facts = round ? round->facts() : MatchRoundController::Facts{};
    gameTime = round ? int(std::ceil(round->getTimeNow())) : 0;
}

// ---- its controls

void MatchScoreSummaryRatingView::paint(int mark, bool isOn) const
{
    for (const auto& graphic : graphics[std::size_t(mark)])
        if (graphic) graphic->color = isOn ? colorOn : colorOff;
}
void MatchScoreSummaryRatingView::set(int mark, bool isOn)
{
    marks[std::size_t(mark)] = isOn;
    paint(mark, isOn);
}

void MatchScoreSummaryRatingView::rateUpDown(bool isUp)
{
    if (!std::exchange(detailShown, true)) {
        constexpr float growTime = 0.25f;
        const float from = windowTransform->height(), to = panelSize.y;
        start(Anims::interp(
            growTime, 0, Anims::Modes::EaseOut,
            [window = windowTransform, from, to](float way) { window->setHeight(engine::blend(from, to, way)); }, {},
            [detail = parentDetail] { detail->setActive(true); }));
        began();
    }
    const int chosen = isUp ? ThumbUp : ThumbDown;
    set(isUp ? ThumbDown : ThumbUp, false);
    set(chosen, !marks[std::size_t(chosen)]);
}

int MatchScoreSummaryRatingView::feelValue() const
{
    for (int rating = 1; rating <= 5; rating++)
        if (marks[std::size_t(Feel1 + rating - 1)]) return rating;
    return 0;
}
void MatchScoreSummaryRatingView::setFeelRating(int rating)
{
    const int before = feelValue();
    for (int mark = Feel1; mark <= Feel5; mark++) set(mark, rating != before && mark == Feel1 + rating - 1);
}

void MatchScoreSummaryRatingView::toggleNoteBtn(int which)
{
    if (which >= 0 && which <= VeryFun - Bug) set(Bug + which, !marks[std::size_t(Bug + which)]);
}

// ---- sending it

bool MatchScoreSummaryRatingView::isRated() const
{
    return !ratingNotes.empty() || std::ranges::find(marks, true) != marks.end();
}

void MatchScoreSummaryRatingView::track() const
{
    Analytics::Properties values{{"board", strBoardName},
                                 {"goal", strGoalName},
                                 {"score", facts.gameScore},
                                 {"moves", facts.gameMoves},
                                 {"goal complete", facts.gameGoals},
                                 {"powerupBarMax", facts.powerupBarMax},
                                 {"powerupPoints", facts.powerupPoints},
                                 {"boardColors", boardColors}};
    if (marks[ThumbUp]) values.add("thumbs up", 1);
    if (marks[ThumbDown]) values.add("thumbs down", 1);
    if (feelValue() > 0) values.add("feel", feelValue());
    for (const Note& note : notes)
        if (marks[note.mark]) values.add(note.event, 1);
    Analytics::track("Ratings", values);
}

engine::FormFields MatchScoreSummaryRatingView::formFields() const
{
    const auto* config = VarnelBuildConfig::Instance();
    const auto version = config ? config->getVersion(AppModel::ActiveConfig()) : VarnelBuildConfig::Version{};
    engine::FormFields fields{{"json", "1"},
                              {"game", "match"},
                              {"player", strPlayerName},
                              {"version", fmt::format("{0}.{1:02}", version[0], version[1])},
                              {"build", std::to_string(version[2])},
                              {"notes", ratingNotes},
                              {"board", strBoardName},
                              {"goal", strGoalName},
                              {"score", std::to_string(facts.gameScore)},
                              {"moves", std::to_string(facts.gameMoves)},
                              {"timeRemain", std::to_string(gameTime)},
                              {"goalComplete", std::to_string(facts.gameGoals)},
                              {"powerupBarMax", std::to_string(facts.powerupBarMax)},
                              {"powerupPoints", fmt::format("{:.2f}", facts.powerupPoints)},
                              {"boardColors", std::to_string(boardColors)}};
    if (marks[ThumbUp]) fields.emplace_back("thumbsUp", "1");
    if (marks[ThumbDown]) fields.emplace_back("thumbsDown", "1");
    if (feelValue() > 0) fields.emplace_back("feel", std::to_string(feelValue()));
    for (const Note& note : notes)
        if (marks[note.mark]) fields.emplace_back(note.form, "1");
    return fields;
}

void MatchScoreSummaryRatingView::submitRatings()
{
    if (!isRated()) return;
    track();
    // It tells who played and what they wrote: never in the clear.
    if (!baseUrl.starts_with("https://")) return;
    const std::string address = baseUrl + (baseUrl.ends_with('/') ? "" : "/") + "trivia/" + reportUrl;
    start(PostHttp::Post(
        address, formFields(),
        [report = reportUrl](const engine::HttpAnswer&) { Log::info("Recorded feedback, good{0}", report); },
        [](const engine::HttpAnswer& answer) { Log::error("Error with req {0}", answer.error); }));
}

// ---- the form

MatchScoreSummaryRatingView& buildRatingForm(SceneObject& parent, const Look& look)
{
    SceneObject& object = addBox(parent, "Ratings", {0, -46, 350, 84, From::Top});
    auto& form = object.add<MatchScoreSummaryRatingView>();
    form.baseUrl = ServicesSettings::instance().form("playtest");
    form.colorOff = look.theme.chip;
    form.colorOn = Paint::switchedOn;
    object.rect().setPivot({0.5f, 1}); // over the host: all buttons stay free
    object.rect().setAnchoredPosition({0, -4});
    form.windowTransform = object.rect();
    form.panelSize = {84, 314};
    addPicture(object, look.theme.panel, {}).rect().stretch();

    const auto addMark = [&](SceneObject& at, int mark, std::string_view text, const Place& place) -> engine::Button& {
        engine::Image& back = addPicture(at, "chip", place, form.colorOff);
        back.takesHits = true;
        if (text.starts_with("icon-"))
            addPicture(back.object(), text, {0, 2, 24, 24});
        else
            addText(back.object(), std::string(text), {0, 2, place.width - 12}, {.size = Type::note});
        form.graphics[std::size_t(mark)] = {back};
        return back.object().add<engine::Button>();
    };
    const engine::Ref<View> self = form;
    const TextStyle small{.size = Type::note, .color = look.theme.secondText};
    form.boardName = addText(object, "", {-70, -30, 180, 0, From::Top}, small);
    form.goalName = addText(object, "", {-70, -50, 180, 0, From::Top}, small);
    addMark(object, View::ThumbUp, "icon-submit", {62, -41, 56, 52, From::Top}).clicked.add([self] {
        self->rateUpDown(true);
    });
    addMark(object, View::ThumbDown, "icon-close", {128, -41, 56, 52, From::Top}).clicked.add([self] {
        self->rateUpDown(false);
    });

    SceneObject& detail = addLayer(object, "Detail");
    form.parentDetail = detail;
    for (int rating = 1; rating <= 5; rating++)
        addMark(detail, View::Feel1 + rating - 1, std::to_string(rating),
                {float(rating - 3) * 60, -108, 54, 48, From::Top})
            .clicked.add([self, rating] { self->setFeelRating(rating); });
    for (int which = 0; which < 5; which++)
        addMark(detail, View::Bug + which, notes[which].event,
                {float(which % 3 - 1) * 104, -162 - 50 * float(which / 3), 98, 46, From::Top})
            .clicked.add([self, which] { self->toggleNoteBtn(which); });
    engine::Image& line = addPicture(detail, "box", {0, -266, 310, 50, From::Top}, look.theme.well);
    line.takesHits = true;
    auto& field = line.object().add<engine::TextField>();
    field.placeholder = "Notes";
    field.maxLength = 500;
    field.label = addText(line.object(), "", {0, 0, 290}, {.size = Type::note, .color = look.theme.text});
    field.changed.add(form, &View::notesUpdated);
    form.noteField = field;
    object.setActive(false);
    return form;
}
