/*
 * Builds one scene in which a tap on a button starts an effect or opens a dialog, while some
 * motions run without a tap. buildKitGallery makes two canvases, a page drawn by the camera and an
 * overlay with order 10, and hands both in one Gallery to the add functions. These share its
 * button counter, so the order of their calls decides where each button lands in the grid. The
 * click handlers outlive the build, so they capture Refs and shared counters by value and leave
 * the Gallery alone.
 */
#include "shelf/screens/KitGallery.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Random.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Layout.hpp"
#include "presentation/motion/AnimAutoBase.hpp"
#include "presentation/motion/CanvasMesh.hpp"
#include "presentation/motion/Pulser.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/motion/TendrilView.hpp"
#include "presentation/screens/ButtonFuse.hpp"
#include "presentation/screens/Dialogs.hpp"
#include "presentation/screens/PageControl.hpp"
#include "presentation/screens/PagedScrollView.hpp"
#include "presentation/screens/SoundPanel.hpp"
#include "presentation/sound/AudioModel.hpp"
#include "shelf/motion/AnimSequence.hpp"
#include "shelf/motion/Banners.hpp"
#include "shelf/screens/DecorationPages.hpp"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

namespace {

// Holds references to objects of the scene and lives only while the gallery is built. An action
// that captured it would be left with a dangling reference.
struct Gallery {
    const Look& look;
    SceneObject& page;    // what shakes
    SceneObject& overlay; // over all cameras
    int buttons = 0;

    // Two columns of buttons from the top down.
    template <class Action> void addAction(const char* label, const char* icon, Action action)
    {
        // Even counts go left and odd ones right, and the whole-number division opens a new row
        // after every second button. The fourth button, with buttons at 3, lands at x 84 and y -40
        // - 62 * 1 = -102.
        const Place place{buttons % 2 ? 84.f : -84.f, -40.f - 62 * (buttons / 2), 160, 60, From::Top};
        addButton(page, {.label = label, .icon = icon, .picture = "button-secondary"}, place).clicked.add(action);
        buttons++;
    }
};

// Builds the dialogs once, on the overlay, and lets the buttons show and hide the same ones again
// and again. A handler that leads from one dialog to another hides the first before it shows the
// second.
void addDialogs(Gallery& gallery)
{
    const PauseParts pause = buildPauseDialog(gallery.overlay, gallery.look, {.hasTimeouts = true});
    const Ref<PauseAlertDialog> paused = makeDialog<PauseAlertDialog>(pause);
    const Ref<AudioPanel> sound = buildSoundPanel(gallery.overlay, gallery.look, {.hasDragSpeed = true});
    const EndParts end = buildEndDialog(gallery.overlay, gallery.look);
    const Ref<AlertDialog> ending = makeDialog<AlertDialog>(end);

    pause.resume->clicked.add([paused] { paused->hide(true); });
    pause.endRound->clicked.add([paused, ending] { paused->hide(true), ending->show(true); });
    pause.sound->clicked.add([paused, sound] { paused->hide(true), sound->show(); });
    end.keepPlaying->clicked.add([ending] { ending->hide(true); });
    end.endRound->clicked.add([ending] { ending->hide(true); });
    // The count is shared because a lambda's own captures are constant when it runs. From 3, the
    // taps give 2, 1, 0, -1 and then 2 again, so the dialog is seen with timeouts left, with none,
    // and with the second argument false at -1.
    gallery.addAction("Pause", "icon-pause", [paused, timeouts = std::make_shared<int>(3)] {
        *timeouts = *timeouts < 0 ? 2 : *timeouts - 1;
        paused->setTimeouts(*timeouts, *timeouts >= 0);
        paused->show(true);
    });
    gallery.addAction("Sound", "icon-sound-on", [sound] { sound->show(); });
}

// The shaking component sits on the overlay but moves the page, so the page's buttons shake while
// dialogs and banners stay still.
void addShakes(Gallery& gallery)
{
    ScreenShakeUI& shake = gallery.overlay.add("Shake").add<ScreenShakeUI>();
    shake.shakeParents = {gallery.page.transform()};
    shake.shakeRange = {3.5f, 6};
    gallery.addAction("Shake", "icon-haptic-on", [ref = Ref(&shake)] { ref->testSmall(); });
    gallery.addAction("Shake more", "icon-warning", [ref = Ref(&shake)] { ref->testLarge(); });
}

// Prepares three effects on the overlay, all switched off until a tap, so that they don't cover
// the page when the scene opens.
void addBanners(Gallery& gallery)
{
    const Look& look = gallery.look;
    SceneObject& intro = addBox(gallery.overlay, "RoundIntro", {0, 0, 375, 90});
    intro.setActive(false);
    RoundIntroEffect& effect = intro.add<RoundIntroEffect>();
    effect.animDelay = 1;
    effect.background = addPicture(intro, "white", {0, 0, 375, 90}, Paint::dim.withAlpha(0.8f)).object();
    effect.background->add<engine::CanvasGroup>();
    effect.roundText = addRibbon(intro, "Round 1", {0, 0, 300, 60}, look.accent.base, look.onAccent);
    // addRibbon gives back the text, so its parent is taken to move the ribbon together with its
    // words.
    effect.foreground = effect.roundText->object().parent();
    effect.highlight = addPicture(intro, "fx-glint", {0, 10, 48, 48});
    // The round is raised before it is passed on, so the first tap sends 1 and the second 2.
    gallery.addAction("Round", "icon-flag", [ref = Ref(&effect), round = std::make_shared<int>(0)] {
        ref->setupRound(++*round, 3);
        ref->play(0);
    });

    SceneObject& banner =
        addRibbon(gallery.overlay, "Well done!", {0, 0, 300, 60}, Paint::gold, Paint::onGold).object();
    // The slide is put on the text's parent for the same reason, and that parent is also what gets
    // switched off and on.
    SlideAcross& across = banner.parent()->add<SlideAcross>();
    across.offsetY = 0.2f;
    across.animDelay = 1;
    across.scaleMin = 0.5f;
    banner.parent()->setActive(false);
    gallery.addAction("Banner", "icon-star", [ref = Ref(&across)] {
        ref->object().setActive(true);
        ref->play(0);
    });

    SceneObject& word = addBox(gallery.overlay, "Letters", {0, 40, 300, 60});
    word.setActive(false);
    AnimSequenceLetters& letters = word.add<AnimSequenceLetters>();
    const std::string text = "BONUS";
    // The 2 is the middle index of five letters, which puts them at x -88, -44, 0, 44 and 88. A
    // text of another length needs another middle. Being a float, it also keeps the unsigned index
    // from wrapping below zero.
    for (std::size_t i = 0; i < text.size(); i++)
        letters.elems.push_back(addText(word, text.substr(i, 1), {(i - 2.f) * 44, 0, 44},
                                        {.size = Type::finalScore, .rim = 4, .rimColor = look.accent.deep}));
    gallery.addAction("Letters", "icon-edit", [ref = Ref(&word)] { ref->setActive(true); });
}

// Sets up one template and a spawner that takes its tendrils from it, so settings for all of them
// belong on the template.
void addTendrils(Gallery& gallery, engine::Scene& scene)
{
    SceneObject& tendril = scene.addRectTemplate("Tendril");
    CanvasMesh& mesh = tendril.add<CanvasMesh>();
    mesh.texture = engine::Sprite::find("fx-tendril");
    mesh.color = gallery.look.accent.light;
    mesh.takesHits = false;
    TendrilView& view = tendril.add<TendrilView>();
    view.canvasMesh = mesh;
    // The influence climbs from 0 to 1 over the first 15 percent, holds until 85 percent and falls
    // back to 0 at the end.
    view.InfluenceCurve = engine::Curve::smooth({{0, 0}, {0.15f, 1}, {0.85f, 1}, {1, 0}});

    SceneObject& pool = addLayer(gallery.page, "Pool");
    TendrilSpawner& spawner = pool.add<TendrilSpawner>();
    spawner.tendrilTemplate = tendril;
    spawner.poolTransform = pool.transform();
    gallery.addAction("Tendrils", "icon-share", [ref = Ref(&spawner)] {
        const float angle = engine::Random::cosmetic().range(0.f, 2 * engine::pi);
        // With six tendrils or more below the pool, its children are switched off before the next
        // one is spawned, so taps don't pile them up.
        if (ref->object().allBelow<TendrilView>().size() >= 6) Extensions::DeactivateChildren(ref->poolTransform);
        TendrilView* next = ref->SpawnTendril();
        // The far end lies on a circle of radius 150 around the starting point: angle 0 gives
        // (150, -20), a quarter turn gives (0, 130).
        next->SetEndPoints({0, -20, 0}, {std::cos(angle) * 150, std::sin(angle) * 150 - 20, 0});
        next->Animate(0.5f, 0.2f);
    });
}

// Adds the motions that need no button. They use fixed places on the page and leave the button
// counter as it is.
void addIdleMotion(Gallery& gallery)
{
    const Look& look = gallery.look;
    addRays(gallery.page, {-110, -20, 150, 150}, look.accent.base.withAlpha(0.5f));
    Pulser& pulse =
        addPicture(gallery.page, "icon-trophy", {-110, -20, 56, 56}, look.theme.highlight).object().add<Pulser>();
    pulse.scaleMax = Vec3(1.1f);
    pulse.speed = 4;

    auto& sway =
        addSeal(gallery.page, "icon-star", {0, -20, 62}, look.accent.base, look.onAccent).add<Varnel::AnimAutoMove>();
    // Both limits are whole positions and not offsets, so they repeat the seal's own y of -20,
    // with 6 to either side.
    sway.animMin = {0, -26, 0};
    sway.animMax = {0, -14, 0};
    sway.animMode = Anims::Modes::ExpSCurve;

    auto& colors = gallery.page.add("Colours").add<AnimAutoColorGradient>();
    colors.offsetEachElement = true;
    // Without reflection the gradient starts over after its end, so its first and last colours
    // must be the same to avoid a jump.
    colors.animReflected = false;
    colors.animPeriod = 3;
    colors.gradient = {{{0, Colors::coralRamp.base},
                        {0.33f, Colors::sunRamp.base},
                        {0.67f, Colors::tealRamp.base},
                        {1, Colors::coralRamp.base}}};
    // Three columns and three rows, 36 apart, which leaves gaps of 2 between boxes of 34. Box 5 is
    // in column 2 and row 1, at x 147 and y -20.
    for (int i = 0; i < 9; i++)
        colors.graphics.push_back(addPicture(gallery.page, "box", {75.f + i % 3 * 36, 16.f - i / 3 * 36, 34, 34}));
}

void addPages(Gallery& gallery)
{
    const Look& look = gallery.look;
    SceneObject& view =
        addBox(gallery.page, "Pages", {0, 130, DecorationPages::width, DecorationPages::height, From::Bottom});
    // Cuts off the neighbouring pages, which lie beside the current one on the strip.
    view.add<engine::Clip>();
    engine::Image& touch = view.add<engine::Image>();
    // Fully transparent: the image is there for its area and not for its looks.
    touch.color.a = 0;
    SceneObject& strip = addBox(view, "Strip", {0, 0, DecorationPages::width, DecorationPages::height});
    PagedScrollView& pages = view.add<PagedScrollView>();
    pages.content = strip.transform();
    // Must match the number of pages put on the strip, so both come from DecorationPages.
    pages.maxPages = DecorationPages::count;
    DecorationPages::add(strip, look);

    SceneObject& row = addBox(gallery.page, "Dots", {0, 68, 80, 12, From::Bottom});
    row.add<engine::HorizontalLayout>().spacing = {4, 0};
    PageControl& dots = row.add<PageControl>();
    dots.pagePrefab = addPicture(row, "dot-off", {}).object();
    dots.activeSprite = engine::Sprite::find("dot-on");
    dots.inactiveSprite = engine::Sprite::find("dot-off");
    // Both colours are the same, so only the sprite tells the current page's dot from the others.
    dots.activePageColor = dots.inactivePageColor = look.theme.text;
    pages.pageControl = dots;
}

// This button is placed directly and not through addAction, so it takes no slot in the grid.
void addFuse(Gallery& gallery)
{
    engine::Button& button =
        addButton(gallery.page, {.label = "Burns in 6 s", .size = Type::primary}, {0, 34, 343, 60, From::Bottom});
    ButtonFuse& fuse = button.object().add<ButtonFuse>();
    SceneObject& track =
        addPicture(button.object(), "slider-fill", {0, -14, 200, 6}, Paint::onPrimary.withAlpha(0.3f)).object();
    fuse.fuseBG = track.get<engine::Image>();
    fuse.fuseFG = addPicture(track, "slider-fill", {}, Paint::onPrimary);
    // The foreground is a child of the track and stretches over it, so a change to the track's
    // size carries over.
    fuse.fuseFG->rect().stretch();
    button.clicked.add([ref = Ref(&fuse)] { ref->startFuse(0, {}); });
}

} // namespace

void buildKitGallery(engine::Scene& scene)
{
    // Comes first, so that the settings are loaded before the sound panel is built.
    AudioModel::loadSettings();
    const Look& look = Look::of("matchgame");
    engine::Camera& camera = addCamera(scene.add("Camera"));
    SceneObject& canvas = scene.addRect("Canvas");
    canvas.add<engine::Canvas>().camera = camera;
    // The ground is a sibling of the page and not its child, so it stays still when the page
    // shakes.
    addGround(canvas, look);
    SceneObject& page = addLayer(canvas, "Page");
    SceneObject& overlay = scene.addRect("Overlay");
    overlay.add<engine::Canvas>().order = 10;

    Gallery gallery{look, page, overlay};
    addIdleMotion(gallery);
    addPages(gallery);
    addFuse(gallery);
    // The grid begins here, since the three calls above add no buttons to it. Tendrils comes first
    // and Sound eighth, at the right of the fourth row.
    addTendrils(gallery, scene);
    addShakes(gallery);
    addBanners(gallery);
    addDialogs(gallery);
}
