/*
 * Decides when an advert is due and passes its events on to the title's delegate. Time and rounds
 * are two separate tests, which the caller combines; listenerEventShown starts both afresh.
 */
#include "services/Ads.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"

Ads& Ads::Instance()
{
    static engine::Static<Ads> instance;
    return *instance;
}

void Ads::showInterstitial(const engine::Ref<IAdDisplayDelegate>& del)
{
    // Stored first, because listenerEventFailed answers whichever delegate is held. A null one
    // replaces the last, so nobody is told.
    adDelegate = del;
    listenerEventFailed();
}

bool Ads::shouldShowInterstitial()
{
    if (AppModel::TourneyEnabled()) return false;
    const float now = engine::Time::scene();
    // A last time of 100 with the clock back at 5 would otherwise block adverts until 130.
    if (lastInterstitialTime > now) lastInterstitialTime = 0; // of an earlier scene
    return now > lastInterstitialTime + minInterstitialTime;
}

// With the limit at 3, the first three calls give false, the fourth and later ones true, until an
// advert is shown.
bool Ads::trackGameStart() { return ++gamesStarted > gamesUntilInterstitial; }

void Ads::listenerEventShown()
{
    lastInterstitialTime = engine::Time::scene();
    gamesStarted = 0;
    adVisible = true;
    if (adDelegate) adDelegate->adShown();
}

void Ads::listenerEventHide()
{
    adVisible = false;
    if (adDelegate) adDelegate->adHidden();
}

void Ads::listenerEventFailed()
{
    adVisible = false;
    if (adDelegate) adDelegate->adFailed();
}
