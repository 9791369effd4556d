/*
 * Builds the newsletter form on a sheet and shows how a sign-up fares. The form only deals with
 * the looks: send() switches to waiting and leaves the request to PromoPulldownPanel, whose
 * answered event comes back to show(). Both sides share the response label, whose text also
 * decides how long seal and rim may stand. addNewsletterForm() gives the panel its input field,
 * label, colours and letter animator, so it has to run before the panel is opened or signs anyone
 * up.
 */
#include "frame/home/promo/NewsletterForm.hpp"
#include "engine/scene/Animator.hpp"

using namespace engine;
using Answer = PromoPulldownPanel::Answer;

namespace {

// Where the letter rests. The shake and the flight both reckon from here, so that they end at the
// same spot.
constexpr Vec2 letterPlace{-116, 46};

class NewsletterForm : public Component {
public:
    Ref<PromoPulldownPanel> panel;
    Ref<Image> letter;
    Ref<SceneObject> seal, rim; // stand as long as the text that they belong to
    Ref<SceneObject> sendButton, waitingButton;

    void send()
    {
        // The hidden button doubles as the mark of a request under way. The check is needed
        // because the field's submitted event comes here too, without a tap on the button.
        if (!sendButton->isActive()) return; // one after the other
        // Before the request, so that the waiting state can't overwrite an answer.
        show(Answer::None, true);
        panel->signupForNewsletter();
    }
    void show(Answer answer) { show(answer, false); }

private:
    // Answer::None has two meanings, told apart by isWaiting: a request has just gone out, or it
    // failed without a reply. In the second case the letter comes back open and shakes, but
    // neither seal nor rim shows.
    void show(Answer answer, bool isWaiting)
    {
        sendButton->setActive(!isWaiting);
        waitingButton->setActive(isWaiting);
        seal->setActive(answer == Answer::Good);
        rim->setActive(answer == Answer::WrongAddress);
        const bool isBack = !isWaiting && answer != Answer::Good;
        letter->sprite = Sprite::find(isBack ? "shell/mail-open" : "shell/mail");
        if (isBack) start(shake());
    }

    Routine shake()
    {
        constexpr float reach = 5, length = 0.24f;
        constexpr int times = 3;
        // Held by value in the lambda, which runs on after this method has returned.
        const Ref<Transform> at = letter->transform();
        return Anims::interp(length, 0, Anims::Modes::Linear, [at](float p) {
            // Three full swings in 0.24 seconds: at p = 1/12 the sine is 1 and x is -116 + 5 =
            // -111, at p = 3/12 it is -121. At p = 1 the sine is back at 0, so the letter ends in
            // its place.
            at->setLocalPosition({letterPlace.x + reach * std::sin(p * times * 2 * pi), letterPlace.y, 0});
        });
    }

    void update() override
    {
        // The panel empties the label when it slides in and when the thanks have faded. Watching
        // the text clears the marks in both cases without an event of their own.
        if (!panel->emailResponseLabel->text.empty()) return;
        seal->setActive(false);
        rim->setActive(false);
    }
};

// Off up to the right, and back with a spring.
Animator& addFlight(Image& letter)
{
    constexpr float length = 0.7f;
    const Ref<Transform> at = letter.transform();
    auto& animator = letter.object().add<Animator>();
    animator.states = {{.name = "Rest"}, {.name = "Send", .length = length, .next = "Rest"}};
    animator.states[1].tracks = {
        {Curve::smooth({{0, 0}, {0.3f, 1}, {0.52f, -0.12f}, {0.62f, 0.04f}, {length, 0}}), [at](float part) {
             constexpr float way = 60, turn = 20;
             const float side = way * 0.7071f * part;
             at->setLocalPosition({letterPlace.x + side, letterPlace.y + side, 0});
             at->setLocalAngles({0, 0, turn * part});
         }}};
    // PromoPulldownPanel::signupForNewsletter() pulls this trigger by its name, so the two have to
    // match.
    animator.transitions = {{"", "Send", "Send"}};
    return animator;
}

TextField& addField(SceneObject& box, const Look& look)
{
    constexpr std::size_t longestAddress = 254;
    const Color cell = look.isLight() ? Colors::white() : look.theme.cell;
    Image& well = addPicture(box, "box", {-54, -23, 211, 52}, cell, 0.9f);
    well.takesHits = true;
    auto& field = well.object().add<TextField>();
    field.maxLength = longestAddress;
    field.placeholder = "you@example.com";
    Label& text = addText(well.object(), field.placeholder, {-90, 0, 180},
                          {.color = look.theme.secondText, .align = Label::Align::Left, .font = "Medium"});
    field.label = text;
    field.caret = &addPicture(well.object(), "white", {0, 0, 2, 20}, look.theme.text).rect();
    field.caret->object().setActive(false);
    // Placeholder and typed text share one label, so its colour has to change with the content.
    // The handler keeps a reference to look, which must therefore live as long as the field.
    field.changed.add([text = Ref(text), &look](const std::string& typed) {
        text->color = typed.empty() ? look.theme.secondText : look.theme.text;
    });
    return field;
}

} // namespace

void addNewsletterForm(SceneObject& sheet, const Look& look, PromoPulldownPanel& panel)
{
    const Color text = look.theme.text;
    SceneObject& box = addBox(sheet, "Newsletter", {0, -440, 343, 178, From::Top});
    addPicture(box, "box", {0, -1, 343, 178}, look.theme.well);
    auto& form = box.add<NewsletterForm>();
    form.panel = panel;
    Image& letter = addPicture(box, "shell/mail-open", {letterPlace.x, letterPlace.y, 92});
    form.letter = letter;
    panel.newsletter = addFlight(letter);
    form.seal = addSeal(box, "icon-submit", {-84, 24, 34}, Colors::leafRamp.base, {});
    addText(box, "Get our news", {-56, 66, 220}, {.size = Type::primary, .color = text, .align = Label::Align::Left});
    addText(box, "New games and big updates,\nonce in a while.", {-56, 33, 220, 40},
            {.size = Type::note, .color = look.theme.secondText, .align = Label::Align::Left, .font = "Medium"});
    // Wider than the field's box, 221 against 211, so 5 of it stand out on either side.
    form.rim = addPicture(box, "board", {-54, -25, 221, 64}, Colors::coralRamp.base, 0.42f).object();
    TextField& field = addField(box, look);
    panel.emailInputField = field;
    field.submitted.add([form = Ref(form)](const std::string&) { form->send(); });

    // Both buttons get the same place and label; show() has just one of them active at a time, so
    // the button seems to turn pale while a request runs.
    const Place place{112, -25, 105, 60};
    Button& send = addButton(box, {.label = "Sign up"}, place);
    send.clicked.add(form, &NewsletterForm::send);
    form.sendButton = send.object();
    Button& waiting = addButton(box, {.label = "Sign up", .picture = "button-secondary"}, place);
    waiting.isInteractable = false;
    waiting.object().getBelow<Label>(true)->color.a = 0.6f;
    waiting.object().setActive(false);
    form.waitingButton = waiting.object();

    panel.emailResponseLabel = addText(box, "", {0, -70, 320}, {.size = Type::note, .color = look.theme.gain});
    panel.emailColorGood = look.theme.gain;
    panel.emailColorError = look.theme.loss;
    // The cast picks the overload with one argument; the name alone would be ambiguous.
    panel.answered.add(form, static_cast<void (NewsletterForm::*)(Answer)>(&NewsletterForm::show));
}
