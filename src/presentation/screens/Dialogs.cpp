/*
 * Builds the pause and the end-of-round dialog out of the kit's pieces and returns refs to them;
 * no button gets its work here. Both begin with `addDialogBox`, which makes the layer, the dim and
 * the panel and sets `parts.object` and `parts.box`. Everything else is added to that box, so it
 * has to run first. Heights count from the box's middle.
 */
#include "presentation/screens/Dialogs.hpp"
#include "engine/scene/SceneObject.hpp"
#include "presentation/kit/BackdropBlur.hpp"

using engine::SceneObject;

namespace {

constexpr float secondLine = 22; // by which a box with a longer body grows

// The box grows evenly, so what hangs on its upper edge moves up by half of `extra`.
Place boxPlace(float extra = 0) { return {0, -2, 323, 290 + extra}; }

engine::Label& addBody(SceneObject& box, const Look& look, std::string text)
{
    return addText(box, std::move(text), {0, 46, 283}, {.color = look.theme.secondText, .font = "Medium"});
}

void addRoundButtons(PauseParts& parts, bool isWarning, float y)
{
    SceneObject& box = *parts.box;
    const std::string_view picture = isWarning ? "button-danger" : "button-secondary";
    parts.endRound =
        addButton(box, {.label = "End round", .icon = "icon-end-round", .picture = picture}, {-62, y, 155, 60});
    parts.sound = addButton(box, {.icon = "icon-sound-on", .picture = "button-secondary"}, {47.5f, y, 60, 60});
    parts.help = addButton(box, {.icon = "icon-help", .picture = "button-secondary"}, {109.5f, y, 60, 60});
}

// Shares the width of the resume button evenly among the labels. For two, `step` is 290 / 2 = 145,
// each button is 134 wide, and they stand at -72.5 and 72.5. The caller makes sure that there is
// at least one label, since `step` divides by their number.
void addChoices(PauseParts& parts, const std::vector<std::string>& labels, float y)
{
    constexpr float room = 279, gap = 11;
    const float step = (room + gap) / float(labels.size());
    float x = (step - gap - room) / 2;
    for (const std::string& label : labels) {
        parts.choices.emplace_back(
            addButton(*parts.box, {.label = label, .picture = "button-secondary"}, {x, y, step - gap, 60}));
        x += step;
    }
}

} // namespace

void addDialogBox(DialogParts& parts, SceneObject& parent, const Look& look, std::string name, const Place& panel)
{
    constexpr float seal = 34, shadow = 1; // beyond the panel's ends
    SceneObject& dialog = addLayer(parent, std::move(name));
    dialog.add<engine::CanvasGroup>();
    addDim(dialog).object().add<BackdropBlur>();
    const float top = panel.y + panel.height / 2, bottom = panel.y - panel.height / 2;
    // The usual panel, 290 high around -2, ends at 143 and -147, so the group reaches from 177 to
    // -148. That takes in the seal, whose upper edge is at 134 + 39 = 173.
    SceneObject& box = addMiddleGroup(dialog, "Fit", top + seal, bottom - shadow).add("Box");
    box.rect().stretch();
    addPicture(box, look.theme.panel, panel).takesHits = true;
    parts.object = dialog;
    parts.box = box;
}

PauseParts buildPauseDialog(SceneObject& parent, const Look& look, const PauseRows& rows)
{
    // A second line makes the box 22 higher: seal and title go up by 11, the buttons go down by
    // 11, and the body stays where it is.
    const bool isLong = rows.hasTimeouts || rows.body.find('\n') != std::string::npos;
    const float extra = isLong ? secondLine : 0, up = extra / 2;
    PauseParts parts;
    addDialogBox(parts, parent, look, "PauseDialog", boxPlace(extra));
    SceneObject& box = *parts.box;
    const engine::Color tint = rows.isWarning ? Colors::coralRamp.base : look.accent.base;
    parts.seal =
        popIn(addSeal(box, rows.seal, {0, 134 + up, 78}, tint, rows.isWarning ? engine::Color{} : look.onAccent), 1);
    parts.title = addText(box, rows.title, {0, 76 + up}, {.size = Type::heading, .color = look.theme.text});
    parts.body = addBody(box, look, rows.body);
    // Lies on the same spot as `body`, so only one of the two may be visible;
    // `PauseAlertDialog::setTimeouts` sees to that.
    if (rows.hasTimeouts) parts.bodyNoPause = addBody(box, look, "No timeouts are left.\nThe clock keeps running.");

    parts.resume =
        addButton(box, {.label = rows.resume, .icon = "icon-play", .size = Type::primary}, {0, -13 - up, 279, 68});
    // With choices, `endRound`, `sound` and `help` stay unset, and without them `choices` stays
    // empty. Whoever wires the buttons has to check which kind was built.
    if (rows.choices.empty())
        addRoundButtons(parts, rows.isWarning, -88 - up);
    else
        addChoices(parts, rows.choices, -88 - up);
    return parts;
}

// The body has one line, so the rows stand where a short pause dialog has them.
EndParts buildEndDialog(SceneObject& parent, const Look& look)
{
    EndParts parts;
    addDialogBox(parts, parent, look, "EndDialog", boxPlace());
    SceneObject& box = *parts.box;
    parts.seal = popIn(addSeal(box, "icon-flag", {0, 134, 78}, Colors::coralRamp.base, {}), 1);
    parts.title = addText(box, "End this round?", {0, 76}, {.size = Type::heading, .color = look.theme.text});
    parts.body = addBody(box, look, "Your score will count.");
    parts.keepPlaying =
        addButton(box, {.label = "Keep playing", .icon = "icon-play", .size = Type::primary}, {0, -13, 279, 68});
    parts.endRound =
        addButton(box, {.label = "End round", .icon = "icon-end-round", .picture = "button-danger"}, {0, -88, 279, 60});
    return parts;
}
