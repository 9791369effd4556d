// The gate that a title passes before a new solo round. There is no advert network: each request fails at once, inside
// the call, and the title's adFailed starts the round.
#pragma once
#include "engine/base/Object.hpp"
#include "engine/base/Static.hpp"

class IAdDisplayDelegate {
public:
    virtual ~IAdDisplayDelegate() = default;
    virtual void adShown() = 0;
    virtual void adHidden() = 0;
    virtual void adFailed() = 0;
};

class Ads {
public:
    static Ads& Instance();
    Ads() { init(); }
    void init() { adsReady = adsEnabled; }

    void showInterstitial(const engine::Ref<IAdDisplayDelegate>& del);
    void showTest() { showInterstitial(nullptr); }

    bool shouldShowInterstitial(); // long enough since the last one; never with the tournament platform
    bool trackGameStart();         // counts a round; true once enough have passed since the last advert
    void reset() { lastInterstitialTime = 0; }

    // What an advert network reports.
    void listenerEventShown();
    void listenerEventHide();
    void listenerEventFailed();
    void listenerEventClick() {}
    void listenerEventAvailable() {}
    void listenerEventFetchFailed() {}
    void listenerEventAudioStarting() {}
    void listenerEventAudioFinished() {}

    static inline engine::Static<bool> adsEnabled{true};
    bool adsReady = false; // one could be asked for
    bool adVisible = false;
    float minInterstitialTime = 30; // seconds between two adverts
    int gamesUntilInterstitial = 3; // rounds to let pass before the next one

private:
    engine::Ref<IAdDisplayDelegate> adDelegate;
    float lastInterstitialTime = 0; // in scene time
    int gamesStarted = 0;
};
