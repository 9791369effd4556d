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

engine::Label& addBody(SceneObject& box, const Look& look, const char* text)
{
    return addText(box, text, {0, 46, 283}, {.color = look.theme.secondText, .font = "Medium"});
}

} // namespace

PauseParts buildPauseDialog(SceneObject& parent, const Look& look, bool hasTimeouts)
{
    const float extra = hasTimeouts ? secondLine : 0, up = extra / 2;
    PauseParts parts;
    buildBox(parts, parent, look, "PauseDialog", extra);
    SceneObject& box = *parts.box;
    popIn(addSeal(box, "icon-pause", {0, 134 + up, 78}, look.accent.base, look.onAccent), 1);
    parts.title = addText(box, "Game Paused", {0, 76 + up}, {.size = Type::heading, .color = look.theme.text});
    parts.body = addBody(box, look, "The clock has stopped.");
    if (hasTimeouts) parts.bodyNoPause = addBody(box, look, "No timeouts are left.\nThe clock keeps running.");

    parts.resume =
        addButton(box, {.label = "Resume", .icon = "icon-play", .size = Type::primary}, {0, -13 - up, 279, 68});
    parts.endRound = addButton(box, {.label = "End round", .icon = "icon-end-round", .picture = "button-secondary"},
                               {-62, -88 - up, 155, 60});
    parts.sound = addButton(box, {.icon = "icon-sound-on", .picture = "button-secondary"}, {47.5f, -88 - up, 60, 60});
    parts.help = addButton(box, {.icon = "icon-help", .picture = "button-secondary"}, {109.5f, -88 - up, 60, 60});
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
