/*
 * Assembles a home screen from a look and its pages, then ties it to a controller. The constructor
 * builds cameras, canvases, scenery, title, buttons and overlay panels, and keeps references to
 * them in the frame. connect() comes afterwards: it hands panels and sounds to the controller,
 * gives the layers their tap sounds and registers what the back key can close. addIntro() lays a
 * cover over the finished screen on the first visit. Small components keep the scenery and the
 * strip of other games in step with what is shown.
 */
#include "frame/home/HomeScreen.hpp"
#include "core/helpers/ColorController.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Device.hpp"
#include "frame/Sounds.hpp"
#include "frame/covers/Covers.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "frame/home/HomeMenu.hpp"
#include "frame/home/HomeNameIntro.hpp"
#include "frame/home/HomePanelViewAnimator.hpp"
#include "frame/home/scenery/HomeDorvoAnimator.hpp"
#include "presentation/kit/Effects.hpp"
#include "presentation/screens/SoundPanel.hpp"
#include "services/SceneServices.hpp"
#include <utility>

using namespace engine;

namespace {

// Offsets from the places used on a narrow screen, where title and panel stand one above the
// other.
constexpr Vec2 wideTitle{-155, -140}, widePanel{155, 82}; // where they move to, side by side

HomeAudioModel& addHomeSounds(SceneObject& system)
{
    SceneObject& object = system.add("HomeSounds");
    auto& sounds = object.add<HomeAudioModel>();
    sounds.music = addSound(object, "home", true);
    sounds.buttonTap = addSound(object, "tap");
    sounds.buttonShow = addSound(object, "panel-in");
    return sounds;
}

SceneObject& addMiddle(SceneObject& canvas, const char* name)
{
    if (!isWide(canvas)) return addMiddleGroup(canvas, name, 248, -156, 8, 118);
    SceneObject& middle = addMiddleGroup(canvas, name, 120, -120);
    middle.need<MiddleGroup>().width = 620;
    return middle;
}

// What stands at the lower edge stands on the strip of other games while that is there.
class StandsOnStrip : public Component {
public:
    Ref<CanvasGroup> strip;

private:
    // The resting place is kept once, and each shift is reckoned from it, so that shifts don't add
    // up.
    void created() override { ground = rect().anchoredPosition(); }
    void update() override
    {
        constexpr float height = 54;
        // The exchange stores the new alpha and yields the old one, so the position is set only
        // when the strip's alpha has changed. At an alpha of 0.5 the object stands 27 higher.
        if (std::exchange(share, strip->alpha) != strip->alpha)
            rect().setAnchoredPosition(ground + Vec2(0, height * share));
    }

    Vec2 ground{0};
    float share = 0;
};

// The strip lies where the pages have their large button: who taps on, page after page, hasn't meant a game of it.
class WaitsForPages : public Component {
public:
    std::vector<Ref<InstructionsView>> pages;

private:
    void update() override
    {
        constexpr double timeToRead = 1;
        // While a page is visible the moment is renewed at each update, so the strip can't be
        // tapped. If the last page was seen at second 10, taps count again from second 11.
        for (const auto& each : pages)
            if (each && each->isVisible()) coveredAt = Time::real();
        object().need<CanvasGroup>().isInteractable = Time::real() - coveredAt >= timeToRead;
    }

    // One second before zero, so that the strip needn't wait when no page has been open: even at
    // time 0 the difference is 1.
    double coveredAt = -1;
};

void addMorePieces(HomeScenery& scenery)
{
    SceneObject& area = addBox(*scenery.channel, "Spawner", {0, 0, 375, 400});
    auto& spawner = area.add<HomeDorvoAnimator>();
    spawner.dorvoTemplateList.assign(scenery.floatTemplates.begin(), scenery.floatTemplates.end());
    spawner.dorvoChannel = scenery.channel->transform();
    spawner.setRandomColors = false;
}

} // namespace

// The steps build on each other. Canvases come before the scenery that fills them, addMainPanel()
// makes the buttons layer on which the strip, the corner buttons and the menu's button are placed,
// and bindButtons() needs the sound panel and the pulldown from addOverlay() as well as the
// buttons from the menu or the corners.
HomeFrame::HomeFrame(Scene& scene, const Look& look, const HomePages& pages)
    : scene(scene), look(look), name(pages.help.name)
{
    SceneObject& things = scene.add("System");
    system = things;
    addSceneServices(scene);
    addColorThemes(things);
    sounds = addHomeSounds(things);
    addCameras(pages.showsWorld);
    addCanvases(pages);

    if (!pages.showsWorld) addGround(*backdrop, look);
    scenery = addHomeScenery(scene, *backdrop, look.title, pages.drifts);
    // The rays stand in where there is neither scenery nor a world to look at. On a wide screen
    // they move with the title, to -155 and 146 - 140 = 6.
    if (scenery.isEmpty() && !pages.showsWorld) {
        const Vec2 middle = Vec2(0, 146) + (isWide(*home) ? wideTitle : Vec2(0));
        addRays(*scenery.air, {middle.x, middle.y, 520, 520}, look.accent.base.withAlpha(0.5f));
    }

    addMainPanel(pages);
    addOverlay(pages);
    const bool hasScoreGuide = !pages.scoreGuide.rules.empty();
    if (pages.hasMenu)
        menu = ::addHomeMenu(*this, hasScoreGuide);
    else
        addCornerButtons(hasScoreGuide);
    bindButtons();
}

void HomeFrame::addCameras(bool showsWorld)
{
    camera = addCamera(scene.add("Camera"));
    if (!showsWorld) return;
    constexpr std::uint32_t screens = 1u << Layer::UI;
    worldCamera = addCamera(scene.add("WorldCamera"));
    // The world's camera comes first in order and leaves out the UI layer. The screen's camera
    // then draws that layer alone and doesn't clear, or it would wipe out the world beneath.
    worldCamera->order = camera->order - 1;
    worldCamera->mask = ~screens;
    camera->mask = screens;
    camera->clears = false;
}

void HomeFrame::addCanvases(const HomePages& pages)
{
    // Each root made here is also remembered in canvases, through which connect() later finds the
    // layers that need tap sounds.
    const auto addCanvas = [&](const char* name, int order) -> SceneObject& {
        SceneObject& root = scene.addRect(name);
        auto& canvas = root.add<Canvas>();
        canvas.camera = camera;
        canvas.order = order;
        return *canvases.emplace_back(addScreenLayer(root, "Canvas", scene.screen));
    };
    home = addLayer(addCanvas("HomeCanvas", 0), "Home");
    SceneObject& content = addLayer(*home, "Content");
    if (pages.hasMenu) content.add<Clip>(); // it steps aside as one picture
    backdrop = addLayer(content, "Backdrop");
    // With trails the front gets a canvas of its own at order 2, apart from the backdrop at order
    // 0. Otherwise both are layers of the same content, the front being added later and so lying
    // on top.
    front = pages.hasTrails ? addCanvas("FrontCanvas", 2) : addLayer(content, "Front");

    SceneObject& top = scene.addRect("OverlayCanvas");
    top.add<Canvas>().order = 10;
    overlay = canvases.emplace_back(addScreenLayer(top, "Overlay", scene.screen));
}

// Builds the title for the screen and once more for the intro's cover. Both come out alike, so the
// twin lies exactly where the real one does.
SceneObject& HomeFrame::addTitle(SceneObject& parent) const
{
    SceneObject& title = addLayer(parent, "Name");
    const bool isWide = ::isWide(*home);
    if (isWide) title.rect().setAnchoredPosition(wideTitle);
    addPicture(title, look.emblem(), {0, 172, 150, 150});
    sway(addLogo(title, name, {0, 65, isWide ? 300.f : 333.f}, look)); // a long name shrinks
    return title;
}

void HomeFrame::addMainPanel(const HomePages& pages)
{
    buttons = addSafeLayer(*front, "Buttons");
    title = addTitle(addMiddle(addSafeLayer(*front, "Top"), "Title"));
    SceneObject& middle = addMiddle(*buttons, "Panels");
    soloPanel = addLayer(middle, "SoloPanel");
    panel = addLayer(middle, "MultiplayerPanel");
    if (isWide(*home)) panel->rect().setAnchoredPosition(widePanel);
    // Without play buttons the panels still exist, but match and practice stay empty.
    if (!pages.hasPlayButtons) return;
    match = popIn(addButton(addInvitation(*panel, {0, -52, 286, 76}),
                            {.label = "Play match", .icon = "icon-trophy", .size = Type::heading}, {0, 0, 286, 76}),
                  3);
    practice = popIn(
        addButton(*panel,
                  {.label = "Practice", .icon = "icon-play", .picture = "button-secondary", .size = Type::primary},
                  {0, -126, 230, 60}),
        4);
}

// The second button in a corner lies 54 further in than the first: 35.5 + 54 = 89.5, with the sign
// turned round at the right edge.
void HomeFrame::addCornerButtons(bool hasScoreGuide)
{
    const auto add = [&](std::string_view icon, float x, From corner) {
        return engine::Ref(popIn(addRoundButton(*buttons, icon, {x, -36, 48, 52, corner}), 5));
    };
    sound = add("icon-sound-on", 35.5f, From::TopLeft);
    news = add("icon-newsletter", 89.5f, From::TopLeft);
    help = add("icon-help", -35.5f, From::TopRight);
    if (hasScoreGuide) scoreGuide = add("icon-trophy", -89.5f, From::TopRight);
}

void HomeFrame::bindButtons()
{
    bindSpeaker(*sound, *soundPanel);
    // A home with corner buttons has no button for more games, hence the check. Where both exist,
    // they open the same pulldown.
    for (const auto& button : {news, moreGames})
        if (button) {
            button->clicked.add(*pulldown, &PromoPulldownPanel::togglePanel);
            button->clicked.add([sounds = sounds] { sounds->Play(sounds->buttonShow); });
        }
}

// Adds the layers from the lowest up: pulldown, pages, sound panel, prompts and finally the
// loading and transition screens. A new panel has to take its place in this order, and in the list
// of covers in connect(), which begins with the uppermost.
void HomeFrame::addOverlay(const HomePages& pages)
{
    FTUEAudioModel& pageSounds = addHelpSounds(*system);
    pulldown = addPromoPulldown(*overlay, look);
    const auto addPages = [&](const HelpPages& content) {
        InstructionsView& view = buildHowToPlay(*overlay, look, content);
        view.audioModel = pageSounds;
        return engine::Ref(view);
    };
    helpView = addPages(pages.help);
    // Set for the help pages alone, so reading the score guide doesn't make wasRead() true.
    helpView->notesReading = true;
    if (!pages.scoreGuide.rules.empty()) scoreGuideView = addPages(pages.scoreGuide);
    soundPanel = buildSoundPanel(*overlay, look);
    promo = addPromoStrip(scene, *buttons, look);
    // The score guide may be empty here; the component skips empty entries.
    promo->object().add<WaitsForPages>().pages = {helpView, scoreGuideView};
    // On a wide screen the land keeps its place, whether the strip is there or not.
    if (!isWide(*home)) scenery.land->add<StandsOnStrip>().strip = promo->object().need<CanvasGroup>();
    addUpdatePrompts(*overlay, look, *promo);
    buildLoadingScreen(*overlay);
    buildTransition(*overlay);
}

void HomeFrame::fillColors(HomeScreenController& home) const
{
    home.colorTBCamera = home.colorQVKCamera = home.colorBubbleCamera = home.colorRookdashCamera = look.groundBottom;
    home.colorTBTransition = home.colorQVKTransition = home.colorBubbleTransition = home.colorRookdashTransitoin =
        home.colorMergeDorvoTransition = home.colorFizzbangTransition = look.cover();
}

void HomeFrame::connect(HomeController& home)
{
    if (!scenery.floatTemplates.empty()) addMorePieces(scenery);
    home.audioModel = sounds;
    home.audioPanel = soundPanel;
    home.helpView = helpView;
    home.scoreGuideView = scoreGuideView;
    if (scoreGuide) scoreGuide->clicked.add(home, &HomeController::viewScoreGuide);
    soundButtons(*promo->buttonTemplate);
    // Goes through the layers that exist by now, so whatever is added to the canvases after
    // connect() has to get its tap sound separately.
    for (const auto& canvas : canvases)
        for (const auto& layer : canvas->children())
            if (!layer->get<InstructionsView>()) soundButtons(*layer); // the pages have sounds of their own

    const auto isShown = [](const Ref<SceneObject>& prompt) { return [prompt] { return prompt->isActive(); }; };
    // A forced update can't be dismissed: the back key leaves the program here, while the optional
    // prompt below is merely switched off.
    home.addCover(isShown(promo->forcedVersionUpdatePopup), [] { Device::quit(); });
    home.addCover(isShown(promo->versionUpdatePopup),
                  [prompt = promo->versionUpdatePopup] { prompt->setActive(false); });
    home.addCover([panel = soundPanel] { return panel->isOpen(); }, [panel = soundPanel] { panel->hide(); });
    for (const auto& pages : {helpView, scoreGuideView})
        if (pages) home.addCover([pages] { return pages->isVisible(); }, [pages] { pages->hideInstructions(); });
    home.addCover([panel = pulldown] { return panel->isOpen(); }, [panel = pulldown] { panel->togglePanel(); });
    if (menu) // on its way, too: it only counts as open when it has arrived
        home.addCover([menu = menu] { return !menu->panelIsFront || !menu->allowInput; },
                      [menu = menu] { menu->togglePanel(); });
}

void HomeFrame::soundButtons(SceneObject& below) const { addTapSound(below, *sounds, sounds->buttonTap); }

bool HomeFrame::isFirstVisit()
{
    static engine::Static<bool> wasShown{false};
    // The exchange returns the old value and sets the flag, so the first call yields true and
    // later ones false. Asking uses up the first visit.
    return !std::exchange(*wasShown, true);
}

HomeFrame::Cover HomeFrame::addIntroCover() const
{
    SceneObject& cover = addLayer(*front, "Intro");
    const Transform& top = title->parent()->parent()->transform();
    // The cover takes the index of the layer that holds the title, two levels up from it. It thus
    // lies over the buttons, which were added before that layer, and under the title itself.
    // Changing the nesting in addMainPanel() means changing this climb.
    cover.transform().setSiblingIndex(top.siblingIndex()); // so that only the ground opens
    Image& ground = addPicture(cover, "white", {}, look.accent.base);
    ground.rect().stretch();
    SceneObject& twin = addTitle(addMiddle(addSafeLayer(cover, "Top"), "Title"));
    // The group lets emblem and name fade as one.
    twin.add<CanvasGroup>();
    return {ground, twin};
}

void HomeFrame::addIntro()
{
    if (!isFirstVisit()) return;
    const Cover cover = addIntroCover();
    // The intro sits on the cover's own layer, the parent of the ground, and not on the ground,
    // which is switched off at the end.
    auto& intro = cover.ground.object().parent()->add<HomeNameIntro>();
    intro.overlayBG = cover.ground;
    intro.overlayFG = cover.name;
    intro.overlayColorBG = look.accent.base;
    // The name comes at once and is there after 0.15 seconds, waits 0.1 and is gone at 0.4. The
    // ground then takes its default 0.3, so the whole cover lasts about 0.7 seconds.
    intro.fadeDelayFG = 0;
    intro.fadeTime = 0.15f;
    intro.fadeDelay = 0.1f;
    intro.animatorDelayFromFade = intro.fadeDelay + intro.fadeTime; // the buttons pop up as the ground opens
    intro.objectsToEnableOnFade = {buttons};
}
