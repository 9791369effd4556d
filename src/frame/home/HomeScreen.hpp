// The home screen as it looks in every title: emblem and name over the title's ground and scenery, the two ways to
// play, sound, news, score guide and help. Most titles make it in one call:
//
//   buildHomeScreen(scene, {.help = golfHelp(), .scoreGuide = golfScoreGuide()});
//
// Those with controls of their own put them onto a HomeFrame and name their kind of controller when they wire it.
#pragma once
#include "frame/help/HowToPlay.hpp"
#include "frame/home/HomeScreenController.hpp"
#include "frame/home/promo/PromoScreens.hpp"
#include "frame/home/scenery/HomeScenery.hpp"

class HomePanelViewAnimator;

struct HomePages {
    HelpPages help;
    HelpPages scoreGuide = {};  // left out without rules
    bool drifts = false;        // pieces cross the screen, and more of them come
    bool hasTrails = false;     // things of the world with order 1 fly between scenery and buttons
    bool hasMenu = false;       // behind the home screen, in place of its corner buttons
    bool showsWorld = false;    // the title's ground is made of things of the world: see HomeFrame::worldCamera
    bool hasPlayButtons = true; // off: the title puts its own ones onto HomeFrame::panel
};

struct HomeFrame {
    HomeFrame(engine::Scene& scene, const Look& look, const HomePages& pages);

    // Connects the controls. The title's own kind of controller has PlayGame and PlayMultiplayer, too.
    template <class Controller> Controller& wire()
    {
        Controller& home = system->add<Controller>();
        if (match) match->clicked.add(home, &Controller::PlayMultiplayer);
        if (practice) practice->clicked.add(home, &Controller::PlayGame);
        if constexpr (requires { &Controller::ViewHelp; })
            help->clicked.add(home, &Controller::ViewHelp);
        else
            help->clicked.add(home, &HomeController::viewHelp);
        if constexpr (requires { home.multiplayerPanel; }) {
            home.soloPanel = soloPanel;
            home.multiplayerPanel = panel;
        }
        if constexpr (requires { home.colorTransition; }) home.colorTransition = look.cover();
        if constexpr (std::is_same_v<Controller, HomeScreenController>) fillColors(home);
        connect(home);
        return home;
    }

    // The first time that the program shows a home screen, only emblem and name are there for a moment.
    void addIntro();
    // What it takes: a ground over all but the title, and on it emblem and name once more, as one group.
    struct Cover {
        engine::Image& ground;
        engine::SceneObject& name;
    };
    Cover addIntroCover() const;
    static bool isFirstVisit();                          // true once in a run of the program
    void soundButtons(engine::SceneObject& below) const; // of the title's own

    template <class T> using Ref = engine::Ref<T>;
    engine::Scene& scene;
    const Look& look;

    Ref<engine::SceneObject> system;   // for controllers and sounds
    Ref<engine::Camera> worldCamera;   // with `showsWorld`: draws what is on no canvas, behind all else
    Ref<engine::Camera> camera;        // draws all but the overlay and that
    Ref<engine::SceneObject> home;     // all but the overlay and a menu
    Ref<engine::SceneObject> backdrop; // ground and scenery
    Ref<engine::SceneObject> title;    // emblem and name
    Ref<engine::SceneObject> buttons;  // all of them
    Ref<engine::SceneObject> panel, soloPanel;
    Ref<engine::SceneObject> overlay; // dialogs and panels; stays sharp while the rest is blurred
    Ref<engine::Button> match, practice, sound, news, scoreGuide, help;
    Ref<engine::Button> moreGames; // of a menu
    HomeScenery scenery;

    Ref<HomeAudioModel> sounds;
    Ref<AudioPanel> soundPanel;
    Ref<InstructionsView> helpView, scoreGuideView;
    Ref<PromoLoader> promo;
    Ref<PromoPulldownPanel> pulldown; // other games, and the newsletter
    Ref<HomePanelViewAnimator> menu;  // optional

    const std::string name; // of the title

private:
    void addCameras(bool showsWorld);
    void addCanvases(const HomePages& pages);
    void addMainPanel(const HomePages& pages);
    void addCornerButtons(bool hasScoreGuide);
    void bindButtons();
    void addOverlay(const HomePages& pages);
    void fillColors(HomeScreenController& home) const;
    void connect(HomeController& home);
    engine::SceneObject& addTitle(engine::SceneObject& parent) const;

    std::vector<Ref<engine::SceneObject>> canvases;
    Ref<engine::SceneObject> front; // above the scenery
};

template <class Controller = HomeScreenController>
Controller& buildHomeScreen(engine::Scene& scene, const Look& look, const HomePages& pages)
{
    HomeFrame frame(scene, look, pages);
    frame.addIntro();
    return frame.wire<Controller>();
}
template <class Controller = HomeScreenController>
Controller& buildHomeScreen(engine::Scene& scene, const HomePages& pages) // in the look of the running title
{
    return buildHomeScreen<Controller>(scene, Look::ofRunningTitle(), pages);
}
