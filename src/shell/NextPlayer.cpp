/*
 * Asks for a name in a dialog, hands the seat to whoever gives it and starts the countdown.
 * Submitting the field and pressing Start end in the same method, so both routes behave alike. The
 * builder wires the field and the buttons but leaves the countdown to its caller, which must set
 * it before the dialog is used.
 */
#include "shell/NextPlayer.hpp"
#include "engine/base/Utf8.hpp"
#include "presentation/screens/Dialogs.hpp"
#include "sdk/MatchDesk.hpp"
#include "shell/Fields.hpp"
#include "shell/MatchCountdown.hpp"
#include "shell/Wording.hpp"

using sdk::MatchDesk;

void NextPlayer::started() { name->submitted.add(*this, &NextPlayer::begin); }

void NextPlayer::ask()
{
    show(true);
    start(awaitName());
}
// People click twice. The second click goes beside the field, which then no longer hears what they type.
engine::Routine NextPlayer::awaitName()
{
    name->focus();
    co_await engine::seconds(0.5f);
    // Half a second later the dialog may be closed or the countdown running; the field must not
    // take the focus back then.
    if (shown && !countdown->object().isActive()) name->focus();
}
void NextPlayer::cancel()
{
    name->blur();
    hide(true);
}
void NextPlayer::begin()
{
    name->blur();
    // A name of blanks alone gives way to the placeholder, which the builder filled with a free
    // name.
    MatchDesk::instance().handOver(engine::hasVisibleLetter(name->text()) ? name->text() : name->placeholder);
    countdown->run();
}

NextPlayer& buildNextPlayer(engine::SceneObject& parent, const Look& look)
{
    DialogParts parts;
    addDialogBox(parts, parent, look, "NextPlayer", {0, -2, 323, 290});
    engine::SceneObject& box = *parts.box;
    popIn(addSeal(box, "icon-trophy", {0, 134, 78}, look.accent.base, look.onAccent), 1);
    addText(box, "Next player", {0, 76}, {.size = Type::heading, .color = look.theme.text});
    // The line can hold a name that somebody typed, so tags are off and angle brackets show as
    // they are.
    addText(box, "Same boards. " + toBeat(MatchDesk::instance().best()), {0, 46, 283},
            {.color = look.theme.secondText, .font = "Medium"})
        .hasTags = false;

    engine::Image& well = addPicture(box, "box", {0, -7, 279, 60}, look.isLight() ? Colors::white() : look.theme.cell);
    const TextStyle caption{.size = Type::caption, .color = look.theme.secondText, .align = engine::Label::Align::Left};
    addText(well.object(), "YOUR NAME", {-122, 14}, caption).letterSpacing = 0.08f;
    NextPlayer& dialog = makeDialog<NextPlayer>(parts);
    dialog.name = addField(well, addText(well.object(), "", {-122, -7, 244},
                                         {.size = 20, .color = look.theme.text, .align = engine::Label::Align::Left}));
    dialog.name->maxLength = MatchDesk::longestName;
    dialog.name->placeholder = MatchDesk::instance().freeName();
    addButton(box, {.icon = "icon-arrow-left", .picture = "button-secondary"}, {-102.5f, -88, 74, 68})
        .clicked.add(dialog, &NextPlayer::cancel);
    addButton(box, {.label = "Start", .icon = "icon-play", .size = Type::primary}, {42, -88, 195, 68})
        .clicked.add(dialog, &NextPlayer::begin);
    return dialog;
}
