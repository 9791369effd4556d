// The tutorial.
#include "engine/scene/World.hpp"
#include "games/pipe/Scenes.hpp"
#include "games/pipe/board/PipeBoardParts.hpp"
#include "games/pipe/board/PipePiece.hpp"
#include "games/pipe/home/PipeMenu.hpp"
#include "games/pipe/tutorial/InstructionAnimViewPipe6.hpp"
#include "games/pipe/tutorial/PipeIntroController.hpp"
#include "games/pipe/tutorial/PipeIntroPages.hpp"
#include "games/pipe/tutorial/PipePicture.hpp"

using namespace engine;
using Kind = PipeShape::ShapeType;

namespace {

const Look& look() { return Look::of("pipe"); }

// Parts of a page with a picture: fit lies in object, and both picture and tray lie in fit.
struct PageParts {
    SceneObject &object, &fit, &picture; // the last: 300 x 240
    Image& tray;                         // below the picture
};

// Puts the scene together and is gone once build() returns, so the buttons are tied to the
// controller and never to the builder.
class TutorialBuilder {
public:
    explicit TutorialBuilder(Scene& scene) : scene(scene), menu(scene, false) {}

    void build()
    {
        SceneObject& canvas = *menu.canvas;
        // The controller comes first: pages take their number from its list, and the buttons call
        // it.
        auto& intro = menu.system->add<PipeIntroController>();
        controller = intro;
        addText(canvas, "How to play", {0, -34, 0, 0, From::Top}, {.size = Type::primary, .color = look().theme.text});
        pages = addLayer(canvas, "Pages");
        // The order of these calls is the order of the pages, whatever the numbers in the class
        // names: the live page comes fifth, and the third class sixth.
        addDrawn<InstructionAnimViewPipe1>();
        addDrawn<InstructionAnimViewPipe2>();
        addDrawn<InstructionAnimViewPipe4>();
        addDrawn<InstructionAnimViewPipe5>();
        addLivePage();
        addDrawn<InstructionAnimViewPipe3>();
        addLastWords();
        // The keys are counted from the finished list, so the last page has to be in it by now.
        addKeys();
        addRoundButton(canvas, "icon-restart", {35.5f, -36, 0, 0, From::TopLeft})
            .clicked.add(intro, &PipeIntroController::restart);
        addRoundButton(canvas, "icon-close", {-35.5f, -36, 0, 0, From::TopRight})
            .clicked.add(intro, &PipeIntroController::exitGame);
        menu.finish();
    }

private:
    Scene& scene;
    PipeMenu menu;
    Ref<PipeIntroController> controller;
    Ref<SceneObject> pages;

    SceneObject& addPage()
    {
        // The number is right only if each page joins the controller's list before the next one is
        // made.
        SceneObject& page = addLayer(*pages, "Page " + std::to_string(controller->pages.size() + 1));
        page.add<CanvasGroup>();
        return page;
    }
    PageParts addPicturePage()
    {
        SceneObject& page = addPage();
        SceneObject& fit = addMiddleGroup(page, "Fit", 208, -180, 62, 122);
        addPicture(fit, "board", {0, 53.5f, 332, 279}, look().accent.base);
        // The tray reaches 4 beyond the picture on each side, and the frame behind it shows 12 at
        // the left and right. Five by three cells of 60 need 300 x 180, so they fit the picture.
        Image& tray = addPicture(fit, "box", {0, 56, 308, 248}, PipeColorModel::getColorBlockFromBase(0).gridBG, 1.5f);
        return {page, fit, addBox(fit, "Picture", {0, 56, 300, 240}), tray};
    }
    // Gives a page its words and its Next button and hands it to the controller. Both the drawn
    // pages and the live one pass through here; the last page does not, as it has no Next.
    void describe(InstructionAnimView& page, SceneObject& fit, const char* heading, const char* sentence)
    {
        const Color text = look().theme.text, wall = PipeColorModel::getColorBlockFromBase(0).imageBG;
        page.textPhase1 = {addText(fit, heading, {0, -112, 340}, {.size = Type::heading, .color = text}),
                           addText(fit, sentence, {0, -152, 340, 50},
                                   {.color = blend(wall, text, 0.667f), .font = "Medium"})}; // it fades to full alpha
        page.skipBtn = addNext(page.object());
        controller->pages.push_back(page);
    }
    // The arrow stands behind its label.
    SceneObject& addNext(SceneObject& page)
    {
        Button& next = addButton(page, {.label = "Next", .icon = "icon-arrow-right", .picture = "button-secondary"},
                                 {0, 50, 168, 60, From::Bottom});
        // Turning the sign of x mirrors each part about the middle of the button: an icon at -50
        // goes to 50, and its height stays.
        for (const auto& part : next.face->object().children())
            part->rect().setAnchoredPosition(part->rect().anchoredPosition() * Vec2(-1, 1));
        // A group of its own lets the button fade apart from the page.
        next.object().add<CanvasGroup>();
        next.clicked.add(*controller, &PipeIntroController::nextStage);
        return next.object();
    }
    // Page has to offer draw() and the constants heading and sentence.
    template <class Page> void addDrawn()
    {
        const PageParts parts = addPicturePage();
        auto& page = parts.object.add<Page>();
        page.draw(parts.picture);
        describe(page, parts.fit, Page::heading, Page::sentence);
    }

    void addLivePage()
    {
        constexpr float lift = 17;
        const PageParts parts = addPicturePage();
        auto& page = parts.object.add<InstructionAnimViewPipe6>();
        describe(page, parts.fit, page.heading, page.sentence);
        page.textFinal = addText(parts.fit, "Well done!", {0, -51, 200},
                                 {.size = Type::heading, .color = Paint::gold, .rim = 2, .rimColor = look().theme.rim});

        auto& flow = parts.object.add<PipeFillImage>();
        flow.speedBase = 5;
        flow.timeDelay = 2;
        // It has the place and size of the frame. With the tray above it, only its edge is seen,
        // filling up around the board during the two seconds before the water comes.
        Image& countdown = addPicture(parts.fit, "board", {0, 53.5f, 332, 279});
        countdown.fill = Image::Fill::Radial360;
        countdown.fillOrigin = 2;
        countdown.transform().setSiblingIndex(1); // between frame and tray
        flow.delayImages = {countdown};
        page.fillController = flow;

        // Four by three cells of 60, the pitch that the pieces below are made with.
        SceneObject& fillSpace = addBox(parts.picture, "FillSpace", {0, 0, 240, 180});
        PipeGameGrid& grid = addPipeGrid(scene, parts.object, fillSpace);
        grid.cols = 4, grid.rows = 3;
        grid.imageBG = parts.tray;
        page.gameGrid = grid;
        SceneObject& inPlay = addLayer(parts.object, "InPlay");
        page.inPlayPanel = inPlay.transform();
        // Cells are column, then row. START and END lie in row 1 at columns 0 and 3, with a
        // vertical piece in the way at column 1. The horizontal one at {1, 0} would close the path
        // in its place.
        const std::pair<Kind, GridPosition> pieces[] = {{Kind::StartR, {0, 1}},
                                                        {Kind::EndL, {3, 1}},
                                                        {Kind::Horizontal, {1, 0}},
                                                        {Kind::Vertical, {1, 1}},
                                                        {Kind::Horizontal, {2, 1}}};
        for (const auto& [kind, cell] : pieces) {
            // The box gets no place here; the cell goes to the page together with the shape.
            PipeShape& shape = addPipe(addBox(inPlay, "Piece", {}), kind, PipePicture::pitch);
            shape.dragOffsetYMax = lift;
            page.allPipes.push_back({shape, cell});
        }
        Image& hand = addPicture(parts.object, "guide-hand", {-6, 66, 60, 60});
        hand.object().add<CanvasGroup>();
        page.tapHandParent = hand.object();
    }

    void addLastWords()
    {
        constexpr float rowHeight = 56;
        SceneObject& object = addPage();
        auto& page = object.add<InstructionAnimViewPipe7>();
        SceneObject& fit = addMiddleGroup(object, "Fit", 140, -120, 62, 122);
        // The words are set here and not by describe(), which would add a Next button.
        page.textPhase1 = {
            addText(fit, "Good to know", {0, 108, 340}, {.size = Type::heading, .color = look().theme.text})};
        float y = 40;
        // The rows stand at 40, -16 and -72, and with a height of 46 there is a space of 10
        // between them.
        const std::pair<const char*, const char*> lines[] = {{"icon-submit", "Stage 1: water waits at a gap."},
                                                             {"icon-warning", "Later a spill ends the round."},
                                                             {"pipe/icon-fast", "Each stage flows faster."}};
        for (const auto& [icon, text] : lines) {
            SceneObject& row = addBox(fit, "Line", {0, y, 303, 46});
            row.add<CanvasGroup>();
            addPicture(row, "box", {0, 0, 303, 46}, look().theme.well);
            addPicture(row, icon, {-126, 0, 22, 22}, look().theme.highlight);
            addText(row, text, {-104, 0, 246}, {.color = look().theme.text, .align = Label::Align::Left});
            page.items.push_back(row);
            // One delay for each item, as play() demands; the three rows take 2.4 seconds.
            page.itemDelays.push_back(0.8f);
            y -= rowHeight;
        }
        Button& home = addButton(object, {.label = "Done", .size = Type::primary}, {0, 50, 240, 68, From::Bottom});
        home.clicked.add(*controller, &PipeIntroController::exitGame);
        controller->homeLabel = home.object().getBelow<Label>(true);
        page.hideAtEnd = false; // the player leaves with the button
        controller->pages.push_back(page);
    }

    void addKeys()
    {
        constexpr float step = 44;
        SceneObject& keys = addBox(*menu.canvas, "Keys", {0, 106, 340, 40, From::Bottom});
        keys.add<CanvasGroup>();
        const std::size_t count = controller->pages.size();
        // The row is centred for any number of pages: seven keys stand from -132 to 132, in steps
        // of 44. A key has the same index as its page.
        for (std::size_t i = 0; i < count; i++)
            controller->pageKeys.push_back(addText(keys, std::to_string(i + 1),
                                                   {(float(i) - float(count - 1) / 2) * step, 0, step},
                                                   {.size = Type::primary, .color = look().theme.text}));
    }
};

} // namespace

void buildPipeIntro(Scene& scene) { TutorialBuilder(scene).build(); }

// This instantiation ties the name of the scene to its builder.
template struct engine::RegisteredScene<"PipeIntro", buildPipeIntro>;
