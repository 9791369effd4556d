/*
 * Arranges short texts in a rectangle and checks where letters land, how large they become and
 * which font and colour they get. The tests share one path: arrange() puts the text into the
 * fixture's label and lays it out into the fixture's layout, whose letters, bars, size and fit are
 * then read. Both live as long as one test, so settings made on the label hold for later calls in
 * it.
 */
#include "engine/draw/TextLayout.hpp"
#include "engine/scene/World.hpp"
#include <gmock/gmock.h>

using namespace engine;
using testing::FloatNear;

namespace {

class TextLayoutTest : public testing::Test {
protected:
    TextLayout& arrange(std::string text, Rect area = {-100, -20, 200, 40})
    {
        label.text = std::move(text);
        layout.arrange(label, area);
        return layout;
    }
    // The area is wide enough that short texts keep their full size, so widths can be compared.
    float width(std::string text) { return arrange(std::move(text), {0, 0, 1000, 100}).size.x; }

    Label label;
    TextLayout layout;
};

TEST_F(TextLayoutTest, TheMiddleOfTheCapitalsIsTheMiddleOfTheLabel)
{
    label.size = 20;
    // A pen 7 below the middle centres capitals 14 high. With two lines, 1.4 * 20 = 28 apart, the
    // first rises by half of that, to 7.
    EXPECT_THAT(arrange("Hi").letters[0].pen.y, FloatNear(-7, 1e-4));
    EXPECT_THAT(arrange("a\nb").letters[0].pen.y, FloatNear(-7 + 14, 1e-4)); // lines are 1.4 apart
}

TEST_F(TextLayoutTest, ALongTextIsMadeSmallerOrWrapped)
{
    EXPECT_EQ(arrange("Short").fit, 1);
    arrange("A text that is much too long for its place");
    EXPECT_LT(layout.fit, 1);
    EXPECT_NEAR(layout.size.x, 200, .1);

    label.wraps = true;
    arrange("A text that is much too long for its place", {-100, -50, 200, 100});
    EXPECT_EQ(layout.fit, 1);
    EXPECT_LE(layout.size.x, 200);
    EXPECT_GT(layout.size.y, 30);
}

TEST_F(TextLayoutTest, SteadyFiguresStandStillWhileTheyChange)
{
    EXPECT_NE(width("1:11"), width("0:00"));
    label.figures = Label::Figures::Steady;
    EXPECT_EQ(width("1:11"), width("0:00"));
    EXPECT_NEAR(width("10") - width("1"), .58f * label.size, 1e-3);
    label.figures = Label::Figures::Compact;
    EXPECT_LT(width("1"), width("0"));
}

TEST_F(TextLayoutTest, TagsChangeTheStyleAndUnknownOnesAreText)
{
    label.size = 20;
    arrange("a<size=70%>b<size=-5>c</size></size><color=#ff0000>d</color>e<font=\"Medium\">f</font>");
    ASSERT_EQ(layout.letters.size(), 6);
    EXPECT_FLOAT_EQ(layout.letters[1].size, 14);
    // A relative size counts from the label's 20, not from the enclosing 14: 20 - 5 = 15.
    EXPECT_FLOAT_EQ(layout.letters[2].size, 15);
    EXPECT_EQ(layout.letters[3].color, (Color{1, 0, 0, 1}));
    EXPECT_FALSE(layout.letters[4].color);
    EXPECT_NE(layout.letters[5].font, layout.letters[4].font);
    EXPECT_EQ(arrange("<u>ab</u>c").bars.size(), 1);
    // Spaces yield no letters, so what remains is 1, the two brackets, 2 and 3.
    EXPECT_EQ(arrange("1 <2> 3").letters.size(), 5);
    label.hasTags = false;
    EXPECT_EQ(arrange("<u>").letters.size(), 3);
}

TEST_F(TextLayoutTest, LettersOfOtherAlphabetsComeFromAnotherFont)
{
    arrange("A\u0416\u03A9\u2764\uFE0F\u200D"); // the last two only say how to draw what is beside them
    ASSERT_EQ(layout.letters.size(), 4);
    for (const TextLayout::Letter& letter : layout.letters) {
        EXPECT_EQ(letter.font == layout.letters[0].font, letter.code == 'A');
        EXPECT_NE(letter.font->letter(letter.code).glyph, 0);
    }
}

TEST_F(TextLayoutTest, DamagedTextIsShownAsFarAsItGoes)
{
    // A whole two-byte letter, a byte UTF-8 never uses, a three-byte letter cut short, then tags
    // with no usable value and one left open.
    EXPECT_NO_THROW(arrange("\xC3\xA9\xFF\xE2\x82 <size=> <color=mud> <"));
    EXPECT_EQ(layout.letters.front().code, U'\u00E9');
    EXPECT_TRUE(arrange("").letters.empty());
}

} // namespace
