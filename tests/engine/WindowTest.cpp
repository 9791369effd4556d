/*
 * Draws small scenes into an offscreen window and checks single points of the resulting picture.
 * The fixture's tests share one window of 375 by 667 and start from a scene with a blue camera and
 * an empty canvas. They add things, call draw(), which steps the world and then has look() save a
 * PNG and read it back, and ask at() for the colour at a world point. The last two tests open
 * windows of their own, which works because the suite closes the shared one first.
 */
#include "engine/draw/Window.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Widgets.hpp"
#include <cstdlib>
#include <gmock/gmock.h>
#include <png.h>

using namespace engine;

namespace {

// Full channels, so a wrong order or a stray blend shows at once in the three digits from at().
constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

// Pictures of simple scenes, drawn without a display; points are in the world.
class WindowTest : public testing::Test {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(Window::open(Window::Kind::Offscreen, {375, 667})); }
    static void TearDownTestSuite() { Window::close(); }
    void SetUp() override
    {
        resetWorld();
        registerScene("plain", [](Scene& scene) {
            scene.add("camera").add<Camera>().background = blue;
            scene.addRect("canvas").add<Canvas>();
        });
        loadScene("plain");
        step(0);
    }
    void TearDown() override { resetWorld(); }

    static Image& fill(SceneObject& parent, Color color, Vec2 at = Vec2(0), Vec2 size = Vec2(100))
    {
        SceneObject& object = parent.add("fill");
        object.rect().setAnchoredPosition(at);
        object.rect().setSize(size);
        object.add<Image>().color = color;
        return *object.get<Image>();
    }
    static SceneObject& canvas() { return *findObject("canvas"); }
    static Camera& camera() { return *findComponent<Camera>(); }

    void draw()
    {
        // Takes no time but lets the frame's work happen before the picture. Tests that need the
        // picture without that call look() alone.
        step(0);
        look();
    }
    void look()
    {
        const std::string file = testing::TempDir() + "window-test.png";
        ASSERT_TRUE(Window::savePicture(file));
        png_image image{};
        // libpng wants the version before reading begins. The format is chosen between begin and
        // finish, and the buffer's size depends on it, so resize must come after that.
        image.version = PNG_IMAGE_VERSION;
        ASSERT_TRUE(png_image_begin_read_from_file(&image, file.c_str()));
        image.format = PNG_FORMAT_RGBA;
        width = int(image.width), height = int(image.height);
        pixels.resize(PNG_IMAGE_SIZE(image));
        png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr);
    }
    // As "rrggbb" in steps of a fifteenth: "f00" is red.
    std::string at(float x, float y) const
    {
        // World points count from the middle with y upwards, picture rows from the top. In a
        // picture of 375 by 667, (0, 0) falls on column 187, row 333. The point must lie on the
        // screen, as the index is not checked.
        const Vec2 place = (Vec2(x, -y) / Screen::size() + Vec2(.5f)) * Vec2(width, height);
        const std::uint8_t* pixel = &pixels[std::size_t(int(place.y) * width + int(place.x)) * 4];
        // Adding 8 rounds to the nearest step of 17: a channel of 153 gives 161 / 17 = 9, and 255
        // gives 15, written f.
        return fmt::format("{:x}{:x}{:x}", (pixel[0] + 8) / 17, (pixel[1] + 8) / 17, (pixel[2] + 8) / 17);
    }

    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
};

TEST_F(WindowTest, LaterSiblingsLieOnTopAndGroupsFadeWhatIsBelow)
{
    fill(canvas(), red);
    // Red spans -50 to 50 and green 0 to 100, so x = 20 lies in both and tells which is on top.
    Image& upper = fill(canvas(), green, {50, 0});
    draw();
    EXPECT_EQ(at(-40, 0), "f00");
    EXPECT_EQ(at(20, 0), "0f0");
    EXPECT_EQ(at(0, 100), "00f");

    upper.object().add<CanvasGroup>().alpha = .6f;
    draw();
    // Green at .6 over red leaves .4 of the red: 6 and 9 fifteenths.
    EXPECT_EQ(at(20, 0), "690");
    upper.transform().setFirstSibling();
    draw();
    EXPECT_EQ(at(20, 0), "f00");
    // Beyond the red, the faded green now lies on the blue ground.
    EXPECT_EQ(at(80, 0), "096");
}

TEST_F(WindowTest, CamerasDrawTheirLayersInOrder)
{
    const auto thing = [](const char* sprite, int layer, float x) -> SpriteRenderer& {
        SceneObject& object = newObject("thing");
        object.layer = layer;
        object.transform().setLocalPosition({x, 0, 0});
        auto& renderer = object.add<SpriteRenderer>();
        renderer.sprite = Sprite::find(sprite);
        // The squares become 50 wide: red from -25 to 25, green from 0 to 50. Both cover x = 10.
        object.transform().setLocalScale(50);
        return renderer;
    };
    thing("white", Layer::Default, 0).color = red;
    thing("white", Layer::Player, 25).color = green;
    draw();
    EXPECT_EQ(at(10, 0), "0f0");
    // Finds the red one, which was made first. Its sorting layer lifts it above the later green.
    findObject("thing")->get<SpriteRenderer>()->sortingLayer = "FX_Over";
    draw();
    EXPECT_EQ(at(10, 0), "f00");
    // The mask holds one bit per layer number, so only the green square is still drawn.
    camera().mask = 1 << Layer::Player;
    draw();
    EXPECT_EQ(at(10, 0), "0f0");
    EXPECT_EQ(at(-10, 0), "00f");
    camera().transform().setLocalPosition({25, 0, 0});
    camera().halfHeight = Screen::height() / 4; // twice as near
    draw();
    // Seen from its own middle and twice as large, the green square reaches from -50 to 50.
    EXPECT_EQ(at(-40, 0), "0f0");
    EXPECT_EQ(at(-60, 0), "00f");
}

TEST_F(WindowTest, ClipsCutOffWhatLiesBelowThem)
{
    Image& frame = fill(canvas(), green);
    frame.object().add<Clip>();
    // Reaches from 0 to 100, but the clip ends at 50, so the point at 75 shows the ground.
    fill(frame.object(), red, {50, 0});
    draw();
    EXPECT_EQ(at(-25, 0), "0f0");
    EXPECT_EQ(at(25, 0), "f00");
    EXPECT_EQ(at(75, 0), "00f");
}

TEST_F(WindowTest, AStillStaysWhenItsCameraRests)
{
    Camera& game = camera();
    Camera& next = newObject("next").add<Camera>();
    next.order = 1;
    canvas().get<Canvas>()->camera = game;
    Image& piece = fill(canvas(), red);
    // The first camera draws into the target, and the second lays that picture beneath its own.
    game.target = next.underlay = RenderTarget::make(game.pixelSize());
    draw();
    EXPECT_EQ(at(0, 0), "f00");
    EXPECT_EQ(at(0, 200), "00f");
    game.setEnabled(false);
    piece.color = green;
    draw();
    // The piece is green by now, but no camera drew it again, so the target still holds the red
    // picture.
    EXPECT_EQ(at(0, 0), "f00");
}

TEST_F(WindowTest, BlurSoftensEdgesByItsAmount)
{
    canvas().get<Canvas>()->camera = camera();
    // Covers the screen's left half, which puts one upright edge at x = 0.
    fill(canvas(), red, {-100, 0}, {200, 667});
    camera().blur.finalBlend = 1;
    draw();
    EXPECT_EQ(at(-90, 0), "f00");
    EXPECT_EQ(at(90, 0), "00f");
    EXPECT_THAT(at(0, 0), testing::MatchesRegex("[5-9a]0[5-9a]"));
    EXPECT_EQ(at(-14, 0), "f00");
    camera().blur.BlurIterations = 4;
    draw();
    EXPECT_THAT(at(-14, 0), testing::MatchesRegex("[b-e]0[1-4]")) << "each round reaches further than the one before";
    camera().blur.finalBlend = 0;
    draw();
    // The four rounds are still set; with a blend of 0 none of them shows, and the edge is sharp 2
    // points away on both sides.
    EXPECT_EQ(at(-2, 0), "f00");
    EXPECT_EQ(at(2, 0), "00f");
}

TEST_F(WindowTest, ATextIsSharpAndInTheMiddle)
{
    SceneObject& object = canvas().add("text");
    object.rect().setSize({200, 100});
    auto& label = object.add<Label>();
    label.text = "I"; // a bar of about a seventh of the size, as high as a capital
    label.size = 100;
    label.color = red;
    draw();
    EXPECT_EQ(at(0, 0), "f00");
    // Capitals are 0.7 of the size, so 70 high here: 32 lies inside the bar and 37 just beyond its
    // end at 35.
    EXPECT_EQ(at(0, 32), "f00");
    EXPECT_EQ(at(0, -32), "f00");
    EXPECT_EQ(at(0, 37), "00f");
    EXPECT_EQ(at(12, 0), "00f");
    label.outline = 8;
    label.outlineColor = green;
    draw();
    EXPECT_EQ(at(0, 0), "f00");
    // The bar ends about 7 from the middle, and the outline of 8 carries on to about 15. Upwards
    // it reaches 35 + 8 = 43, which takes in 39.
    EXPECT_EQ(at(12, 0), "0f0");
    EXPECT_EQ(at(0, 39), "0f0");
}

TEST_F(WindowTest, AMovingLetterShowsNothingOfItsNeighbours)
{
    std::vector<unsigned char> redPixels;
    for (int i = 0; i < 40 * 40; i++) redPixels.insert(redPixels.end(), {255, 0, 0, 255});
    Image& picture = fill(canvas(), {}, {0, -300}, {20, 20});
    SceneObject& object = canvas().add("text");
    object.rect().setSize({200, 100});
    auto& label = object.add<Label>();
    label.color = {1, 1, 1, 1}; // leaves the ground's blue as it is
    int slivers = 0;
    for (int i = 0; i < 20; i++) { // on the card each letter comes to lie between two pictures
        picture.sprite = Sprite::make("neighbour" + std::to_string(i % 10), 40, 40, redPixels.data());
        label.text = std::string(1, char('A' + i % 10));
        label.size = 50;
        draw();
        object.transform().setLocalPosition({float(i) * .07f, float(i) * .07f, 0});
        look(); // in motion
        // The red picture itself lies 300 below the middle, so the rows searched stop 100 below
        // it. White letters and blue ground both have full blue, and only red from a neighbour can
        // bring a pixel under 250.
        for (int y = 0; y < height / 2 + 100; y++)
            for (int x = 0; x < width; x++) slivers += pixels[std::size_t(y * width + x) * 4 + 2] < 250;
    }
    EXPECT_EQ(slivers, 0);
}

TEST_F(WindowTest, PointsOfTheWindowAreFoundOnTheScreen)
{
    // Window points run down from the top left, screen points up from the bottom left.
    EXPECT_EQ(Window::toScreen({0, 0}), Vec2(0, 667));
    EXPECT_EQ(Window::toScreen({375, 667}), Vec2(375, 0));
    Screen::setSize({375, 500}); // now with bars above and below
    draw();
    EXPECT_NEAR(Window::toScreen({0, 667 / 2.f}).y, 250, 1);
    // The bars are (667 - 500) / 2 = 83.5 high, so a point 10 from the top lies above the screen's
    // upper end.
    EXPECT_GT(Window::toScreen({0, 10}).y, 500);
}

TEST(WideWindowTest, StaysWideAroundAnUprightScreen)
{
    ASSERT_TRUE(Window::open(Window::Kind::Offscreen, {800, 500}));
    Window::present();
    // An upright screen fills only the middle of so wide a window, so its left edge lies to the
    // right of this point.
    EXPECT_LT(Window::toScreen({0, 250}).x, 0); // in the bar
    Window::close();
}

TEST(NoWindowTest, AMissingDisplayIsToldInALine)
{
    std::vector<std::string> told;
    const int listener = Log::message().add([&](const std::string& text, auto&, LogType) { told.push_back(text); });
    ::setenv("SDL_VIDEODRIVER", "x11", 1);
    ::setenv("DISPLAY", ":none", 1);
    EXPECT_FALSE(Window::open(Window::Kind::Shown));
    EXPECT_FALSE(Window::isOpen());
    EXPECT_FALSE(Window::savePicture("nowhere.png"));
    // The listener holds a reference to told and must be gone before that list is.
    Log::message().remove(listener);
    // Two messages in all, for the failed opening and the failed picture.
    EXPECT_EQ(told.size(), 2);
    ::unsetenv("SDL_VIDEODRIVER");
    ::unsetenv("DISPLAY");
}

} // namespace
