/*
 * Plays the card that comes before a stage or a training level. A derived card's show fills in its
 * texts and calls open, which clears the card and starts the common routine: window, the rows of
 * the derived class, title, wipe. Then the card either waits for input or closes itself. hide
 * fades it out and afterwards tells the delegate to begin the round, so setup must have supplied
 * delegate and audio model before the card is opened.
 */
#include "games/pipe/round/PipeIntroCard.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "frame/session/GameSession.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

// ---- both cards

void PipeIntroCard::setup(Ref<IPipeRoundIntroDelegate> del, Ref<PipeAudioModel> newAudioModel)
{
    gameDelegate = del;
    audioModel = newAudioModel;
}

void PipeIntroCard::showBackground()
{
    hideComponents();
    object().setActive(true);
    Tools::Show(background);
    // Tells the next show that the background is already there, so that it does not fade in a
    // second time.
    backgroundActive = true;
}

void PipeIntroCard::setColor(Color foreground, Color backgroundColor)
{
    // Alpha is kept, as these images may be partly transparent; only their colour follows the
    // stage.
    for (const auto& image : foregroundImages) image->color = foreground.withAlpha(image->color.a);
    for (const auto& image : backgroundImages) image->color = backgroundColor;
    titleOverlay->color = Colors::scaleColor(foreground, 0.5f, 0.8f); // an empty bore
    // Labels take over just the hue of the water.
    for (const auto& label : hueLabels) label->color = Colors::hue(label->color, Colors::toHsv(foreground).h);
}

void PipeIntroCard::hideComponents()
{
    // The derived cards extend this method to hide their own rows. It is virtual, so the call in
    // open clears those as well.
    for (const Object& item : {window, titleParent, inputParent}) Tools::Hide(item);
    titleOverlay->fillAmount = 1;
    Tools::Hide(titleGlow);
}

void PipeIntroCard::fadeIn(const Object& item, float time) { start(Anims::fadeIn(item, time)); }

void PipeIntroCard::open(int round)
{
    object().setActive(true);
    // Ends whatever still runs from an earlier opening, such as a fade-out whose last step would
    // switch the card off again.
    stopRoutines();
    isOpen = true;
    hideComponents();
    roundNumber->text = Formatter::commaSep(round + 1);
    start(show());
}

Routine PipeIntroCard::show()
{
    // The flag is used up here: a later opening without showBackground fades the background in.
    if (std::exchange(backgroundActive, false))
        Tools::Show(background);
    else
        fadeIn(background);
    audioModel->PlayDelayed(audioModel->roundIntroShow, animSpeed);
    start(Anims::fadeIn(window, animSpeed, animSpeed));
    start(Anims::scale(window->transform(), 0.3f, 1, springSpeed, 0, Modes::SpringTight));
    co_await showRows();
    fadeIn(titleParent, 2 * animSpeed);
    co_await seconds(1.5f * animSpeed);
    co_await wipeTitle();
    // With waitForInput the card stays until someone calls hide. Otherwise it closes itself after
    // a pause, but not while the app is in the background, where the stage would start unseen.
    if (waitForInput) co_return;
    co_await seconds(postRoundDelay);
    while (!GameSession::appInForeground) co_await frame();
    hide();
}

Routine PipeIntroCard::wipeTitle()
{
    constexpr float speed = 0.7f; // of the whole pipe in a second
    const float length = titleOverlay->rect().width();
    Tools::Show(titleGlow);
    while (titleOverlay->fillAmount > 0) {
        // The clamp makes the fill end at exactly 0, which ends the loop after about 1.4 seconds.
        titleOverlay->fillAmount = clamp01(titleOverlay->fillAmount - speed * Time::delta());
        // The glow rides on the edge of the wipe. For a length of 200 it stands at -100 when the
        // fill is 1, at 0 when it is 0.5, and at 100 when it is 0.
        titleGlow->rect().setAnchoredPosition(
            {length * (0.5f - titleOverlay->fillAmount), titleOverlay->rect().anchoredPosition().y});
        co_await frame();
    }
    Tools::Hide(titleGlow);
}

// Not before "Start" can be seen: it lies where people were just playing.
void PipeIntroCard::hide(bool animated)
{
    constexpr float visible = 0.5f;
    // This way out makes no call to beginRound; newRound uses it to put things away.
    if (!animated) return object().setActive(false);
    if (waitForInput && inputParent->need<CanvasGroup>().alpha < visible) return;
    // A second tap during the fade-out ends here, so one opening begins the round only once.
    if (!std::exchange(isOpen, false)) return;
    // Stops show and the title wipe too, so that neither goes on under the fade-out.
    stopRoutines();
    audioModel->Play(audioModel->roundIntroHide);
    start(Anims::fadeOut(window, animSpeed));
    start(Anims::fadeOut(background, animSpeed, 0, Modes::EaseOut, [self = Ref(this)] {
        self->gameDelegate->beginRound();
        self->object().setActive(false);
    }));
}

// ---- before a stage

void PipeRoundIntro::show(int round, int roundMax, float timeLeft)
{
    setupLabels(round, roundMax, timeLeft);
    open(round);
}

void PipeRoundIntro::setTip(const std::string& text)
{
    if (tipLabel) tipLabel->text = text;
}

void PipeRoundIntro::hideComponents()
{
    PipeIntroCard::hideComponents();
    for (const auto& label : {roundLabel, roundValue, tipLabel}) Tools::Hide(label);
    for (const Row* row : {&time, &speed, &spill, &score}) Tools::Hide(row->parent);
}

void PipeRoundIntro::setupLabels(int round, int roundMax, float timeLeft)
{
    constexpr const char* speeds[] = {"Normal", "Faster", "Fastest"};
    constexpr const char* spills[] = {"Safe", "Danger", "Danger"};
    constexpr const char* scores[] = {"Normal", "Double", "Triple"};
    // Everything from the third round on shares the last column: round 0 reads "Normal", round 1
    // "Faster", and rounds 2 and 7 both "Fastest".
    whichRoundParent = std::min(round, 2);
    setTip("");
    const std::size_t column = std::size_t(whichRoundParent);
    speed.value->text = speeds[column];
    spill.value->text = spills[column];
    score.value->text = scores[column];
    for (const Row* row : {&speed, &spill, &score})
        for (std::size_t i = 0; i < row->iconParents.size(); i++) row->iconParents[i]->setActive(i == column);

    std::string left = Formatter::asGameTime(int(timeLeft));
    // Under a minute the leading zero goes: "0:45" becomes ":45", while "1:05" stays.
    if (left.starts_with("0:")) left.erase(0, 1);
    time.value->text = left;

    // Both centred as one line.
    constexpr float gap = 7;
    roundValue->text = Formatter::commaSep(round + 1) + " OF " + Formatter::commaSep(roundMax);
    const float labelWidth = roundLabel->preferredSize().x, valueWidth = roundValue->preferredSize().x;
    // The label ends and the value begins around this point. With widths 60 and 100 it is -20, so
    // the label stands at -23.5 and the value at -16.5, and the pair reaches from -83.5 to 83.5.
    const float y = roundLabel->rect().anchoredPosition().y, middle = (labelWidth - valueWidth) / 2;
    roundLabel->rect().setAnchoredPosition({middle - gap / 2, y});
    roundValue->rect().setAnchoredPosition({middle + gap / 2, y});
}

Routine PipeRoundIntro::showRows()
{
    constexpr float popTime = 0.8f;
    for (const auto& label : {roundLabel, roundValue}) start(Anims::fadeIn(Ref<Graphic>(label), animSpeed));
    co_await seconds(animSpeed);
    fadeIn(time.parent);
    co_await seconds(animSpeed);
    co_await seconds(0.5f);
    int line = 0;
    for (const Object& row : {speed.parent, spill.parent, score.parent}) {
        // The first row plays sound 0 and the other two sound 1; sound 2 closes the list below.
        audioModel->Play(audioModel->roundIntroLine, std::min(line++, 1));
        fadeIn(row);
        start(Anims::scale(row->transform(), 0, 1, popTime, 0, Modes::Spring));
        // The next row starts after 0.68 of the 0.8 seconds, while this one is still settling.
        co_await seconds(popTime * 0.85f);
    }
    audioModel->Play(audioModel->roundIntroLine, 2);
    if (tipLabel) start(Anims::fadeIn(Ref<Graphic>(tipLabel), animSpeed));
    // hide refuses to close a waiting card until this has become half visible.
    if (waitForInput) fadeIn(inputParent, 0.3f);
}

// ---- before a training level

void PipeTrainingIntro::show(int level)
{
    whichRoundParent = level;
    // The row with the level's number is switched on and the others off.
    for (int i = 0; i < int(goalRowParents.size()); i++) goalRowParents[std::size_t(i)]->setActive(i == level);
    open(level);
}

void PipeTrainingIntro::hideComponents()
{
    PipeIntroCard::hideComponents();
    Tools::Hide(Ref<Graphic>(roundNumber));
    for (const Object& row : goalRowParents) Tools::Hide(row);
}

Routine PipeTrainingIntro::showRows()
{
    start(Anims::fadeIn(Ref<Graphic>(roundNumber), animSpeed));
    co_await seconds(animSpeed);
    co_await seconds(0.5f);
    audioModel->Play(audioModel->roundIntroLine, 0);
    // at() throws for a number outside the list, so each training level needs a goal row.
    fadeIn(goalRowParents.at(std::size_t(whichRoundParent)), 2 * animSpeed);
    co_await seconds(4 * animSpeed);
    audioModel->Play(audioModel->roundIntroLine, 1);
    // The delay equals the pause that show makes between these rows and the wipe.
    start(Anims::fadeIn(inputParent, animSpeed, 1.5f * animSpeed)); // when the title fills
}
