/*
 * Checks the mixed helpers for rules, geometry, delays, visibility and pooled objects. The fixture
 * provides a fresh world, in which time and scene changes happen only when a test steps or loads.
 * Much of it is about edge cases: unreadable values fall back to a default, references to
 * destroyed objects are tolerated, and child lists may change while the helpers walk them.
 */
#include "core/helpers/Tools.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/GridPosition.hpp"
#include "core/helpers/Layers.hpp"
#include "core/helpers/TemplatePool.hpp"
#include "engine/scene/Time.hpp"
#include "tests/FreshWorld.hpp"
#include <functional>
#include <nlohmann/json.hpp>

using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using ToolsTest = FreshWorld;

// 0x7FFFFFFF without bit 2, which is worth 4.
static_assert(Layers::MaskOut(Layers::All, 2) == 0x7FFFFFFB);
// Several layers can go in one call: 255 without bits 1 and 2 is 249 either way.
static_assert(LayerModel::MaskOut(255, 1, 2) == LayerModel::MaskOut(LayerModel::MaskOut(255, 1), 2));

namespace {

// Does something when it is shown, and when it ends.
class Busy : public engine::Component {
public:
    static inline std::function<void()> whenShown, whenGone;

private:
    void enabled() override { run(whenShown); }
    void destroyed() override { run(whenGone); }
    static void run(const std::function<void()>& work)
    {
        if (work) work();
    }
};

} // namespace

TEST_F(ToolsTest, ReadsRulesOrKeepsTheDefault)
{
    // A value counts only if all of it can be read: blanks around it and a plus sign are fine, a
    // fraction or trailing letters are not. 2147483648 is one more than an int holds.
    const Texts rules{{"plain", "90"},   {"blanks", " +7 "}, {"fraction", "90.5"},
                      {"word", "90abc"}, {"empty", ""},      {"large", "2147483648"},
                      {"yes", " TRUE "}, {"no", "yes"},      {"small", "-1e-3"}};
    const std::map<std::string, int> whole{{"plain", 90}, {"blanks", 7}, {"fraction", -5}, {"word", -5},
                                           {"empty", -5}, {"large", -5}, {"missing", -5}};
    for (const auto& [label, expected] : whole) EXPECT_EQ(Tools::getInt(label, rules, -5), expected) << label;
    EXPECT_EQ(Tools::getFloat("fraction", rules, 0), 90.5f);
    EXPECT_EQ(Tools::getFloat("small", rules, 0), -0.001f);
    EXPECT_TRUE(Extensions::get(rules, "yes", false));
    EXPECT_FALSE(Extensions::get(rules, "no", false));
    EXPECT_EQ(Extensions::get(rules, "missing", "def"), "def");

    const auto json = nlohmann::json::parse(R"({"a": 5, "b": null, "c": "text", "d": " 12", "e": 5000000000})");
    // The type must match too: the number 5 isn't turned into text, and null counts as missing.
    EXPECT_EQ(Tools::parseJson("a", json, std::string("def")), "def");
    EXPECT_EQ(Tools::parseJson("b", json, 3), 3);
    EXPECT_EQ(Tools::parseJson("c", json, std::string("def")), "text");
    EXPECT_EQ(Tools::parseJson("e", json, 3), 3); // too large
    EXPECT_EQ(Tools::getInt("d", json, 3), 12);
    EXPECT_EQ(Tools::getFloat("d", json, 3), 12);
    // For JSON, getInt and getFloat read numbers written as text, so a bare 5 gives the default.
    EXPECT_EQ(Tools::getInt("a", json, 3), 3); // no text
}

TEST_F(ToolsTest, MeasuresRectanglesAndSegments)
{
    EXPECT_EQ(Tools::RectOverlap(Rect{0, 0, 2, 2}, Rect{2, 0, 2, 2}), 2); // they share an edge
    EXPECT_EQ(Tools::RectOverlap(Rect{0, 0, 2, 2}, Rect{2.1f, 0, 2, 2}), -1);
    // A segment without length has just one point, and its zero length must not be divided by.
    EXPECT_EQ(Tools::ClosestPoint({0, 0, 0}, {0, 0, 0}, {5, 5, 5}), Vec3(0));
    // The nearest point is the end (10, 0, 0), and 3 and 4 give 5. An endless line would be only 4
    // away.
    EXPECT_EQ(Tools::MinDist({0, 0, 0}, {10, 0, 0}, {13, 4, 0}), 5);

    engine::registerScene("tools", [](engine::Scene& scene) {
        SceneObject& board = scene.addRect("canvas").add("board");
        board.rect().setSize({100, 50});
        board.rect().setAnchoredPosition({10, 20});
        board.add("piece");
    });
    engine::loadScene("tools");
    engine::step(0);
    // The rectangle is centred on the position: 10 - 100 / 2 = -40 and 20 - 50 / 2 = -5.
    EXPECT_EQ(Extensions::worldRect(engine::findObject("board")->transform()), (Rect{-40, -5, 100, 50}));
    // Half the parent's width and three quarters of its height.
    const Vec2 local = Tools::getLocalInputPos(engine::findObject("piece")->rect(), {50, 37.5f}, 1, 2);
    EXPECT_FLOAT_EQ(local.x, 0);
    EXPECT_FLOAT_EQ(local.y, 12.5f * 50 / 667 * 2);
}

TEST(GridPosition, HashesAndPrintsAsItAlwaysDid)
{
    EXPECT_EQ((GridPosition{2, 7}).ToString(), "< col = 2, row = 7>");
    EXPECT_EQ((GridPosition{2, 7}).GetHashCode(), -1664473555);
}

TEST_F(ToolsTest, EffectsKeepTheirDistanceInTime)
{
    // Long enough ago that the first effect may start at once. Each call moves this on to when its
    // effect is due, and as the clock stands still the delays add up.
    float last = -10;
    EXPECT_EQ(Tools::getDelayTime(last, 0.2f), 0);
    EXPECT_FLOAT_EQ(Tools::getDelayTime(last, 0.2f), 0.2f);
    EXPECT_FLOAT_EQ(Tools::getDelayTime(last, 0.2f), 0.4f);
}

TEST_F(ToolsTest, AFuseWaitsForItsBlock)
{
    const Ref<SceneObject> object(engine::newObject("spark"));
    auto& fuse = object->add<DestroyFuse>();
    engine::step(0.5f);
    fuse.setBlock(true);
    for (int i = 0; i < 5; i++) engine::step(0.5f);
    // Must end the test on failure, since fuse would be gone along with the object.
    ASSERT_TRUE(object);
    fuse.setBlock(false);
    engine::step(0.1f);
    EXPECT_FALSE(object);
}

TEST_F(ToolsTest, ShowsAndHidesWhatIsThere)
{
    SceneObject& object = engine::newObject("object");
    auto& image = object.add<engine::Image>();
    Tools::Hide(object);
    EXPECT_EQ(image.color.a, 0);
    auto& group = object.add<engine::CanvasGroup>();
    group.alpha = 0.5f;
    Tools::Show(object);
    EXPECT_EQ(group.alpha, 1);
    EXPECT_EQ(image.color.a, 0); // the group goes first

    // From here on only the guarded references may be used; object and image refer to nothing once
    // the object is destroyed.
    const Ref<SceneObject> gone(object);
    const Ref<engine::Image> gonePart(image);
    EXPECT_FALSE(Extensions::Deactivate(gonePart)->isActive());
    engine::destroyNow(object);
    // Hiding or showing something that is gone does nothing, and activating it returns an empty
    // reference.
    Tools::Hide(gone);
    Tools::Show(gonePart);
    EXPECT_FALSE(Extensions::Activate(gone));
    EXPECT_FALSE(Extensions::Activate(gonePart));
}

TEST_F(ToolsTest, ThePoolHandsOutFreeCopies)
{
    SceneObject& parent = engine::newObject("parent");
    SceneObject& sleeping = engine::newObject("sleeping");
    sleeping.setActive(false);
    TemplatePool pool(parent.transform());

    const Ref<SceneObject> burst(engine::newObject("burst"));
    // Without a template there is no copy, rather than an error.
    EXPECT_EQ(pool.getInstance(nullptr), nullptr);
    pool.warmup(burst, 3);
    std::vector<SceneObject*> taken;
    for (int i = 0; i < 4; i++) taken.push_back(pool.getInstance(burst));
    EXPECT_EQ(parent.children().size(), 4u); // the fourth is new
    EXPECT_EQ(parent.children()[0].get(), taken[0]);
    // Switching a copy off is all it takes to give it back.
    taken[1]->setActive(false);
    EXPECT_EQ(pool.getInstance(burst), taken[1]);

    taken[2]->transform().setParent(&sleeping.transform()); // itself active, but not seen: free
    EXPECT_EQ(pool.getInstance(burst), taken[2]);
    engine::destroyNow(*taken[0]); // is passed over
    pool.deactivateAll(burst);
    // The copy that had been moved under another object is back under the pool's parent.
    EXPECT_EQ(taken[2]->parent(), &parent);
    // The search goes in the order of creation. The first copy is destroyed, so the second is
    // next.
    EXPECT_EQ(pool.getInstance(burst), taken[1]);

    EXPECT_FALSE(pool.getInstance(Ref<SceneObject>(sleeping))->isActive()); // the first is as active as its template
}

TEST_F(ToolsTest, WhatWakesOrEndsMayChangeTheListThatIsWalked)
{
    SceneObject& parent = engine::newObject("parent");
    TemplatePool pool(parent.transform());
    const Ref<SceneObject> burst(engine::newObject("burst"));
    burst->add<Busy>();
    // The hooks are still empty, so making the first copy sets off nothing.
    pool.warmup(burst, 1);
    int more = 40;
    Busy::whenShown = [&] {
        // Each copy that wakes asks for another while the pool is still handing out the one
        // before. That happens 40 times, which with the warmed-up copy makes 41, and the outermost
        // call must still return the first.
        if (more-- > 0) pool.getInstance(burst);
    };
    EXPECT_EQ(pool.getInstance(burst), parent.children().front().get());
    EXPECT_EQ(parent.children().size(), 41u);

    Busy::whenGone = [&] {
        // Each copy that ends takes the first remaining child with it, so the list shrinks under
        // the loop that clears it.
        if (!parent.children().empty()) engine::destroyNow(*parent.children().front());
    };
    Extensions::DestroyChildrenImmediate(parent.transform());
    EXPECT_TRUE(parent.children().empty());
    // The hooks hold references to local variables of this test and must not outlive them.
    Busy::whenShown = Busy::whenGone = nullptr;
}
