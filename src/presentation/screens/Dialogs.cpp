#include "presentation/screens/Dialogs.hpp"
#include "engine/scene/Object.hpp"
#include "presentation/kit/BackdropBlur.hpp"

using engine::SceneObject;

namespace {

constexpr float secondLine = 22; // by which a box with a longer body grows

// Everything above the buttons. The box grows evenly, so what hangs on its upper edge moves up by half of `extra`.
void buildBox(DialogParts& parts, SceneObject& parent, const Look& look, const char* name, float extra)
{
    SceneObject& dialog = addLayer(parent, name);
    dialog.add<engine::CanvasGroup>();
    addDim(dialog).object().add<BackdropBlur>();
    SceneObject& box = addMiddleGroup(dialog, "Fit", 177 + extra / 2, -148 - extra / 2).add("Box");
    box.rect().stretch();
    addPicture(box, look.theme.panel, {0, -2, 323, 290 + extra}).takesHits = true;
    parts.object = dialog;
    parts.box = box;
}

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

PauseParts buildPauseDialog(SceneObject& parent, const Look& look, const PauseRows& rows)
{
    const bool isLong = rows.hasTimeouts || rows.body.find('\n') != std::string::npos;
    const float extra = isLong ? secondLine : 0, up = extra / 2;
    PauseParts parts;
    buildBox(parts, parent, look, "PauseDialog", extra);
    SceneObject& box = *parts.box;
    const engine::Color tint = rows.isWarning ? Colors::coralRamp.base : look.accent.base;
    popIn(addSeal(box, rows.seal, {0, 134 + up, 78}, tint, rows.isWarning ? engine::Color{} : look.onAccent), 1);
    parts.title = addText(box, rows.title, {0, 76 + up}, {.size = Type::heading, .color = look.theme.text});
    parts.body = addBody(box, look, rows.body);
    if (rows.hasTimeouts) parts.bodyNoPause = addBody(box, look, "No timeouts are left.\nThe clock keeps running.");

    parts.resume =
        addButton(box, {.label = rows.resume, .icon = "icon-play", .size = Type::primary}, {0, -13 - up, 279, 68});
    if (rows.choices.empty())
        addRoundButtons(parts, rows.isWarning, -88 - up);
    else
        addChoices(parts, rows.choices, -88 - up);
    return parts;
}

EndParts buildEndDialog(SceneObject& parent, const Look& look)
{
    EndParts parts;
    buildBox(parts, parent, look, "EndDialog", 0);
    SceneObject& box = *parts.box;
    popIn(addSeal(box, "icon-flag", {0, 134, 78}, Colors::coralRamp.base, {}), 1);
    parts.title = addText(box, "End this round?", {0, 76}, {.size = Type::heading, .color = look.theme.text});
    parts.body = addBody(box, look, "Your score will count.");
    parts.keepPlaying =
        addButton(box, {.label = "Keep playing", .icon = "icon-play", .size = Type::primary}, {0, -13, 279, 68});
    parts.endRound =
        addButton(box, {.label = "End round", .icon = "icon-end-round", .picture = "button-danger"}, {0, -88, 279, 60});
    return parts;
}
