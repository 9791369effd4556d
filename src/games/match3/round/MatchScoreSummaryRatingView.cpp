/*
 * Collects a play-tester's votes on a round and sends them with the round's facts. show() wipes
 * the last votes and copies the facts of the running round, so that sending later reads these
 * copies and not the round. The controls change the vote fields and repaint from them, and the
 * first thumb opens the detail part and tells listeners through `began`. submitRatings() then
 * sends the same votes twice, as an analytics event and as a form post, but only if there is a
 * vote or a note. buildRatingForm() assembles the objects and wires the buttons, and has to run
 * before show().
 */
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

using View = MatchScoreSummaryRatingView;

// One row ties a flag of the view to its button through member pointers, so painting, tracking and
// posting loop over the table instead of naming the five flags. `event` is the analytics property
// and also the button's caption; `form` is the field name in the post.
struct View::Note {
    bool View::*isOn;
    Graphics View::*button;
    const char *event, *form; // what they call it
};
// The position is the index toggleNoteBtn() takes and also decides where buildRatingForm() puts
// the button. Another row needs its own flag and Graphics member and a larger array size, here and
// in the header.
const std::array<View::Note, 5> View::notes{{{&View::ratingBug, &View::graphicBtnBug, "bug", "bug"},
                                             {&View::ratingTooHard, &View::graphicBtnHard, "too hard", "tooHard"},
                                             {&View::ratingTooEasy, &View::graphicBtnEasy, "too easy", "tooEasy"},
                                             {&View::ratingNotFun, &View::graphicBtnNotFun, "not fun", "notFun"},
                                             {&View::ratingVeryFun, &View::graphicBtnVeryFun, "very fun", "veryFun"}}};

// The form is reused from round to round, so each vote is reset here, and the panel goes back to
// its closed height with the detail part off.
void MatchScoreSummaryRatingView::show()
{
    object().setActive(true);
    windowTransform->setHeight(panelSize.x);
    noteField->setText("");
    ratingNotes.clear();
    ratingUp = ratingDown = false;
    ratingFeelValue = 0;
    for (const Note& note : notes) this->*note.isOn = false;
    paintAll();
    detailShown = false;
    parentDetail->setActive(false);
    collectFacts();
    boardName->text = strBoardName;
    goalName->text = strGoalName;
}

// Grid, layout, round and goal may each be absent; the names then become "unknown" and the numbers
// 0, so the form can be shown and sent regardless.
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
    // Rounded up to whole seconds: 12.3 is reported as 13.
    gameTime = round ? int(std::ceil(round->getTimeNow())) : 0;
}

// ---- its controls

void MatchScoreSummaryRatingView::paint(const Graphics& button, bool isOn) const
{
    for (const auto& graphic : button)
        if (graphic) graphic->color = isOn ? colorOn : colorOff;
}
void MatchScoreSummaryRatingView::paintAll() const
{
    paint(graphicThumbUp, ratingUp);
    paint(graphicThumbDown, ratingDown);
    // Ratings count from 1 and the array from 0, so a rating of 0 matches no button and leaves all
    // five off.
    for (int i = 0; i < int(graphicBtnRate.size()); i++)
        paint(graphicBtnRate[std::size_t(i)], i + 1 == ratingFeelValue);
    for (const Note& note : notes) paint(this->*note.button, this->*note.isOn);
}

// A thumb excludes the other, and pressing it again takes it back. With up set, another up gives
// true && !true, which is false, while down stays false; pressing down instead clears up and sets
// down.
void MatchScoreSummaryRatingView::rateUpDown(bool isUp)
{
    // True only for the first thumb after show(). Taking the vote back neither closes the detail
    // part nor raises `began` a second time.
    if (!std::exchange(detailShown, true)) {
        constexpr float growTime = 0.25f;
        const float from = windowTransform->height(), to = panelSize.y;
        // The detail part is switched on only when the panel has reached its full height, so its
        // buttons don't hang below a panel that is still growing.
        start(Anims::interp(
            growTime, 0, Anims::Modes::EaseOut,
            [window = windowTransform, from, to](float way) { window->setHeight(engine::blend(from, to, way)); }, {},
            [detail = parentDetail] { detail->setActive(true); }));
        began();
    }
    ratingUp = isUp && !ratingUp;
    ratingDown = !isUp && !ratingDown;
    paintAll();
}

void MatchScoreSummaryRatingView::setFeelRating(int rating)
{
    ratingFeelValue = rating == ratingFeelValue ? 0 : rating;
    paintAll();
}

void MatchScoreSummaryRatingView::toggleNoteBtn(int which)
{
    // An index outside the table is ignored; without this the array access below would be
    // undefined.
    if (which < 0 || which >= int(notes.size())) return;
    bool& isOn = this->*notes[std::size_t(which)].isOn;
    isOn = !isOn;
    paintAll();
}

// ---- sending it

bool MatchScoreSummaryRatingView::isRated() const
{
    // Counts what is set now, not what was pressed: a thumb given and taken back, with nothing
    // else chosen, sends nothing. A typed note alone is enough.
    return ratingUp || ratingDown || ratingFeelValue > 0 || !ratingNotes.empty() ||
           std::ranges::any_of(notes, [this](const Note& note) { return this->*note.isOn; });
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
    // Votes are added only when set, so a missing property means it wasn't chosen. The typed notes
    // and the player's name go only into the form post.
    if (ratingUp) values.add("thumbs up", 1);
    if (ratingDown) values.add("thumbs down", 1);
    if (ratingFeelValue > 0) values.add("feel", ratingFeelValue);
    for (const Note& note : notes)
        if (this->*note.isOn) values.add(note.event, 1);
    Analytics::track("Ratings", values);
}

engine::FormFields MatchScoreSummaryRatingView::formFields() const
{
    const auto* config = VarnelBuildConfig::Instance();
    const auto version = config ? config->getVersion(AppModel::ActiveConfig()) : VarnelBuildConfig::Version{};
    // The minor number is padded to two digits, so 1 and 4 become "1.04"; the third number travels
    // separately as the build. Points keep two decimals, 3.5 becoming "3.50".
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
    if (ratingUp) fields.emplace_back("thumbsUp", "1");
    if (ratingDown) fields.emplace_back("thumbsDown", "1");
    if (ratingFeelValue > 0) fields.emplace_back("feel", std::to_string(ratingFeelValue));
    for (const Note& note : notes)
        if (this->*note.isOn) fields.emplace_back(note.form, "1");
    return fields;
}

void MatchScoreSummaryRatingView::submitRatings()
{
    if (!isRated()) return;
    track();
    // The base may end with a slash or not; one is added only where it is missing, so both
    // spellings give the same address.
    const std::string address = baseUrl + (baseUrl.ends_with('/') ? "" : "/") + "trivia/" + reportUrl;
    // The callbacks run when the answer arrives, so the first takes a copy of reportUrl and
    // neither touches the view. A failure is only logged; the votes aren't sent again.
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
    // May be empty, in which case MatchSummaryView::addRatings() leaves the ratings off.
    form.baseUrl = ServicesSettings::instance().form("playtest");
    form.colorOff = look.theme.chip;
    form.colorOn = Paint::switchedOn;
    object.rect().setPivot({0.5f, 1}); // over the host: all buttons stay free
    object.rect().setAnchoredPosition({0, -4});
    form.windowTransform = object.rect();
    // Two heights, not width and height: 84 while closed, equal to the box above, and 314 once the
    // detail part is open.
    form.panelSize = {84, 314};
    addPicture(object, look.theme.panel, {}).rect().stretch();

    // Makes one button and records only its background in `button`, so paint() recolours the chip
    // and leaves icon or caption alone. A text beginning with "icon-" names a picture; any other
    // is written out. The returned button lets the caller attach the click.
    const auto addMark = [&](SceneObject& at, View::Graphics& button, std::string_view text,
                             const Place& place) -> engine::Button& {
        engine::Image& back = addPicture(at, "chip", place, form.colorOff);
        back.takesHits = true;
        if (text.starts_with("icon-"))
            addPicture(back.object(), text, {0, 2, 24, 24});
        else
            addText(back.object(), std::string(text), {0, 2, place.width - 12}, {.size = Type::note});
        button = {back};
        return back.object().add<engine::Button>();
    };
    // The click handlers outlive this function, so each holds its own copy of this Ref and none of
    // the locals.
    const engine::Ref<View> self = form;
    const TextStyle small{.size = Type::note, .color = look.theme.secondText};
    form.boardName = addText(object, "", {-70, -30, 180, 0, From::Top}, small);
    form.goalName = addText(object, "", {-70, -50, 180, 0, From::Top}, small);
    addMark(object, form.graphicThumbUp, "icon-submit", {62, -41, 56, 52, From::Top}).clicked.add([self] {
        self->rateUpDown(true);
    });
    addMark(object, form.graphicThumbDown, "icon-close", {128, -41, 56, 52, From::Top}).clicked.add([self] {
        self->rateUpDown(false);
    });

    // Holds whatever appears after the first vote, so that one switch shows or hides it all.
    SceneObject& detail = addLayer(object, "Detail");
    form.parentDetail = detail;
    // Centred on the middle rating: 1 lies at -120, 3 at 0 and 5 at 120.
    for (int rating = 1; rating <= 5; rating++)
        addMark(detail, form.graphicBtnRate[std::size_t(rating - 1)], std::to_string(rating),
                {float(rating - 3) * 60, -108, 54, 48, From::Top})
            .clicked.add([self, rating] { self->setFeelRating(rating); });
    // Three to a row, by remainder and whole division: index 4 gives column 0 and row 1, so it
    // lies at x 0 and y -212.
    for (int which = 0; which < int(View::notes.size()); which++) {
        const View::Note& note = View::notes[std::size_t(which)];
        addMark(detail, form.*note.button, note.event,
                {float(which % 3 - 1) * 104, -162 - 50 * float(which / 3), 98, 46, From::Top})
            .clicked.add([self, which] { self->toggleNoteBtn(which); });
    }
    engine::Image& line = addPicture(detail, "box", {0, -266, 310, 50, From::Top}, look.theme.well);
    line.takesHits = true;
    auto& field = line.object().add<engine::TextField>();
    field.placeholder = "Notes";
    field.maxLength = 500;
    field.label = addText(line.object(), "", {0, 0, 290}, {.size = Type::note, .color = look.theme.text});
    // This is the only way typed text reaches ratingNotes, which isRated() and formFields() read;
    // the field itself isn't asked when sending.
    field.changed.add(form, &View::notesUpdated);
    form.noteField = field;
    object.setActive(false);
    return form;
}
