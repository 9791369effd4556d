/*
 * Checks that sorting puts children with a greater local z earlier among their siblings.
 */
#include "presentation/kit/ImageSorter.hpp"
#include "Stage.hpp"
#include "engine/draw/Graphics.hpp"

using ImageSorterTest = Stage;

TEST_F(ImageSorterTest, FartherImagesAreDrawnFirst)
{
    engine::SceneObject& group = makeObject("Group");
    // 0 and 0.05 count as equal and keep their order, while 0.3 is far enough from 0.05 to go
    // before it.
    const float depths[] = {0, 0.05f, 0.3f, 5};
    for (const float depth : depths) {
        engine::SceneObject& image = group.add(std::to_string(depth));
        image.add<engine::Image>();
        image.transform().setLocalPosition({0, 0, depth});
    }
    group.add<ImageSorter>().sortChildren();
    const float sorted[] = {5, 0.3f, 0, 0.05f}; // too close to tell apart: as they were
    for (std::size_t i = 0; i < 4; i++) EXPECT_FLOAT_EQ(group.transform().child(i).localPosition().z, sorted[i]);
}
