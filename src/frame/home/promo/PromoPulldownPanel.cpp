/*
 * Slides the panel with other games and the newsletter in and out, and carries a sign-up from the
 * request to its answer. togglePanel() is the one way in for both slides and keeps their handles,
 * so that a new one can replace a slide under way. A sign-up reads the input field, posts it and
 * turns the reply into text, colour and an answered event, which tells the form what to show. The
 * game buttons get their links from PromoLoader's shared document.
 */
#include "frame/home/promo/PromoPulldownPanel.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/ServicesSettings.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/system/Device.hpp"
#include "frame/home/promo/PromoLoader.hpp"
#include "sdk/GameStore.hpp"
#include "services/Analytics.hpp"
#include "services/PostHttp.hpp"

using namespace engine;
using Modes = Anims::Modes;

void PromoPulldownPanel::started() { background->setActive(false); }

void PromoPulldownPanel::togglePanel()
{
    shouldShow = !shouldShow;
    if (shouldShow) Analytics::track("view PromoPanel");
    for (const auto& particles : particlesToToggle)
        if (particles) shouldShow ? particles->stop() : particles->play();
    // Stopping slideOut() also keeps its last step from switching off the background of a panel
    // that is open again. Both handles are stopped before the new slide starts, since the slide
    // sets fading itself.
    sliding.stop(); // one that is still on its way would pull the other way
    fading.stop();
    sliding = start(shouldShow ? slideIn() : slideOut());
}

void PromoPulldownPanel::computePositions()
{
    // Runs once. The first call has to come while the panel is still at its closed place, which
    // becomes posOut; measured again in mid-slide, that place would drift.
    if (std::exchange(panelComputed, true)) return;
    posIn = Vec3(0);
    posOut = mainPanel->position();
}

Routine PromoPulldownPanel::slideIn()
{
    computePositions();
    emailResponseLabel->text.clear();
    background->setActive(true);
    fading = start(Anims::fadeIn(background, moveInFadeTime, 0, Modes::EaseInOut));
    // From where the panel is now, not from posOut, so that one turned round halfway doesn't jump.
    co_await Anims::move(mainPanel, mainPanel->position(), posIn, moveInTime, 0, moveInMode);
}

Routine PromoPulldownPanel::slideOut()
{
    computePositions();
    emailInputField->blur(); // the back key leaves it the keyboard
    // The delay makes fade and slide end together: with 0.5 seconds for the slide and 0.2 for the
    // fade, it starts at 0.3.
    fading = start(Anims::fadeOut(background, moveOutFadeTime, moveOutTime - moveOutFadeTime, Modes::EaseInOut));
    co_await Anims::move(mainPanel, mainPanel->position(), posOut, moveOutTime, 0, moveOutMode);
    // Only after the slide, or the fade would be cut short.
    background->setActive(false);
}

// ---- the newsletter

void PromoPulldownPanel::signupForNewsletter()
{
    FormFields fields{{"email_address", emailInputField->text()},
                      {"referrer", "varnel_xpromo_pulldown"},
                      {"email_list", "varnel_studios"},
                      {"app_title", AppModel::AppTitle(AppModel::ActiveConfig())}};
    // The address isn't checked here; a reply in the 400s is what marks it as wrong. Both
    // callbacks use this panel, which must still exist when they run.
    start(PostHttp::Post(
        signupAddress, std::move(fields), [this](const HttpAnswer& answer) { OnSignupFormResponse(answer); },
        [this](const HttpAnswer&) { OnSignupFormFail(); }));
    newsletter->trigger("Send");
    Analytics::track("newsletter Submit");
}

void PromoPulldownPanel::OnSignupFormResponse(const HttpAnswer& answer)
{
    struct Reply {
        Answer answer;
        const char *text, *event;
    };
    static constexpr Reply good{Answer::Good, "Thank you!", "newsletter Success"},
        wrong{Answer::WrongAddress, "Please enter a valid email address", "newsletter Fail Email"},
        trouble{Answer::Trouble, "Whoops! Please try again later", "newsletter Fail Other"};
    // Whole division leaves the class of the status: 204 gives 2 and thanks, 422 gives 4 and a
    // wrong address, 503 gives 5 and trouble, as does whatever else remains.
    const long hundreds = answer.status / 100;
    const Reply& reply = hundreds == 2 ? good : hundreds == 4 ? wrong : trouble;
    thanks.stop(); // or the end of an earlier one would take this text away
    emailResponseLabel->text = reply.text;
    emailResponseLabel->color = reply.answer == Answer::Good ? emailColorGood : emailColorError;
    Analytics::track(reply.event);
    if (reply.answer == Answer::Good) thanks = start(forgetThanks());
    // After the text is set: the form hides seal and rim while the label is empty.
    answered(reply.answer);
}

Routine PromoPulldownPanel::forgetThanks()
{
    // Stands for five seconds, then fades for half a second. The other replies stay until the next
    // one or until the panel opens again.
    co_await Anims::fadeOut(emailResponseLabel, 0.5f, 5, Modes::EaseInOut);
    emailResponseLabel->text.clear();
    emailResponseLabel->color = emailColorGood;
}

void PromoPulldownPanel::OnSignupFormFail()
{
    Log::error("The http form request failed");
    Analytics::track("newsletter Fail Web");
    // No reply means no verdict on the address: the form gives the button back and shakes the
    // letter without marking the field.
    answered(Answer::None);
}

// ---- the games

void PromoPulldownGameButton::started()
{
    // The running title doesn't advertise itself.
    if (appTitle == AppModel::AppTitle(AppModel::ActiveConfig())) object().setActive(false);
}

void PromoPulldownGameButton::loadApp()
{
    // Finds nothing for an unlisted title, and also while PromoLoader has no document yet; both
    // lead to the landing page.
    if (const auto* app = PromoLoader::GetAppXPromoData(appTitle))
        return sdk::GameStore::visit(appTitle, PromoLoader::GetPlatformUrl(*app));
    Log::error("Error getting appData from XPromoDict for {0}", appTitle);
    Device::openLink(ServicesSettings::instance().landingPage);
}
