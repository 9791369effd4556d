/*
 * Pins down the texts players see for amounts, shortened amounts and times. Each expectation is an
 * exact text, so a change of rounding, separators or spacing shows up here.
 */
#include "core/helpers/Formatter.hpp"
#include <gtest/gtest.h>

TEST(Formatter, RoundsAsPlayersDoAndNeverFollowsTheLocale)
{
    struct Case {
        std::string made, expected;
    };
    // Halves are rounded away from zero, a carry may add a digit group (999.96 becomes 1,000.0),
    // and a negative number that rounds to zero loses its sign. padLeft counts the comma too:
    // "1,234" has five characters, so a width of 8 adds three zeros.
    for (const auto& [made, expected] : std::initializer_list<Case>{
             {Formatter::commaSep(1234567), "1,234,567"},
             {Formatter::commaSep(-2147483647 - 1), "-2,147,483,648"},
             {Formatter::commaSep(1234.56f, 1), "1,234.6"},
             {Formatter::commaSep(2.5f, 0), "3"},
             {Formatter::commaSep(1.005f, 2), "1.01"},           // 1.00499999... in binary
             {Formatter::commaSep(12345678.f, 0), "12,345,680"}, // only 7 digits are real
             {Formatter::commaSep(0.0049f, 2), "0.00"},
             {Formatter::commaSep(-0.4f, 0), "0"},
             {Formatter::commaSep(999.96f, 1), "1,000.0"},
             {Formatter::commaSep(0.6f, 0), "1"},
             {Formatter::commaSep(engine::Vec2(1.5f, 2), 0), "[2,2]"},
             {Formatter::commaSep(engine::Vec3(1.25f, 2.5f, 3), 2), "[1.25,2.50,3.00]"},
             {Formatter::padLeft(1234, 8), "0001,234"},
             {Formatter::padLeft(1234, 2), "1,234"},
         })
        EXPECT_EQ(made, expected);
}

TEST(Formatter, ShortensLargeNumbers)
{
    EXPECT_EQ(Formatter::brief(0, "-"), "-");
    EXPECT_EQ(Formatter::brief(999), "999");
    // Negative whole numbers are not shortened.
    EXPECT_EQ(Formatter::brief(-5000), "-5000");
    EXPECT_EQ(Formatter::brief(1000), "1 k");
    EXPECT_EQ(Formatter::brief(1500), "1.5 k");
    EXPECT_EQ(Formatter::brief(12000000), "12 M");
    EXPECT_EQ(Formatter::brief(2147483647), "2.1 B");

    EXPECT_EQ(Formatter::brief(0.f, "-"), "-");
    EXPECT_EQ(Formatter::brief(0.3f), "");
    EXPECT_EQ(Formatter::brief(0.6f), "1");
    EXPECT_EQ(Formatter::brief(1050.f), "1k");
    // Below ten thousand the first decimal is cut, not rounded: 9.99 gives 9.9, and 1.05 gives
    // 1.0, shown as 1. From ten on it rounds to whole numbers, so 10.5 gives 11, and 999,999 stays
    // in thousands as 1000k.
    EXPECT_EQ(Formatter::brief(9990.f), "9.9k");
    EXPECT_EQ(Formatter::brief(10500.f), "11k");
    EXPECT_EQ(Formatter::brief(999999.f), "1000k");
    EXPECT_EQ(Formatter::brief(2500000.f), "2.5M");
}

TEST(Formatter, TellsTime)
{
    EXPECT_EQ(Formatter::asTime(5), "05");
    // Fractions of a second are cut, so 59.9 never shows as a full minute.
    EXPECT_EQ(Formatter::asTime(59.9f, true), "0:59");
    EXPECT_EQ(Formatter::asTime(75.5f, true), "1:15");
    EXPECT_EQ(Formatter::asTime(3600), "1:00:00");
    // 90061 = 86400 + 3600 + 60 + 1, one of each unit.
    EXPECT_EQ(Formatter::asTime(90061, true), "1:01:01:01");
    EXPECT_EQ(Formatter::asTime(5, true, false, 2), "0:05.00");
    EXPECT_EQ(Formatter::asTime(3725, true, true), "1 hour, 2 minutes, 5 seconds");
    EXPECT_EQ(Formatter::asTime(86400, false, true), "1 day");
    // In words, units that are zero are left out, which leaves nothing for zero seconds.
    EXPECT_EQ(Formatter::asTime(0, true, true), "");
    EXPECT_EQ(Formatter::asGameTime(7), "0:07");
    EXPECT_EQ(Formatter::asGameTime5(121), "2:01");
    // Game time has no hours, so the minutes run past 59.
    EXPECT_EQ(Formatter::asGameTime(3600), "60:00");
}
