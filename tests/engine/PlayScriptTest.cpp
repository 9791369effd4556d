/*
 * Plays short scripts against a small scene and compares what they complain about with what is
 * expected. The scene has a button that raises a Counter, a label with markup and a faded label.
 * play() runs a script by stepping the engine and turns a failure into its text, so an empty
 * string means success. World and count last for a whole test, so scripts played one after the
 * other build on each other.
 */
#include "engine/play/PlayScript.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Widgets.hpp"
#include <gmock/gmock.h>

using namespace engine;
using testing::AllOf;
using testing::HasSubstr;

namespace {

class Counter : public Component {
public:
    int count = 0;
    void add() { count++; }
    // Scripts read the number through this, as Counter.count, canvas.count or just count.
    void describe(Description& description) const override { description("count", count); }
};

class PlayScriptTest : public testing::Test {
protected:
    void SetUp() override
    {
        resetWorld();
        registerScene("test", [](Scene& scene) {
            SceneObject& canvas = scene.addRect("canvas");
            canvas.add<Canvas>();
            Counter& counter = canvas.add<Counter>();
            SceneObject& button = canvas.add("button");
            button.add<Image>();
            button.add<Button>().clicked.add(counter, &Counter::add);
            Label& label = button.add("label").add<Label>();
            // Scripts look for "Play now": the tags don't count and the line break reads as a
            // space.
            label.text = "<size=70%>Play\nnow</size>";
            Label& gone = canvas.add("gone").add<Label>();
            gone.text = "Faded";
            // Neither to be seen nor to be hit, so to a script it is not there.
            gone.color.a = 0, gone.takesHits = false;
        });
        loadScene("test");
        // Lets the scene come up without time passing, as a test adds up the seconds later.
        step(0);
    }
    void TearDown() override { resetWorld(); }

    // What the script says when it fails; empty if it doesn't.
    static std::string play(std::string_view text)
    {
        try {
            // The comma drops whatever step gives back and answers true. Exceptions other than
            // Failure are not caught here and fail the test.
            PlayScript("test.play", text).run([](float seconds) { return step(seconds), true; });
        } catch (const PlayScript::Failure& failure) {
            return failure.what();
        }
        return "";
    }
};

TEST_F(PlayScriptTest, FindsWhatAPersonSees)
{
    // Finds the button by its text, by its object's name and by a pattern, hence a count of 3.
    EXPECT_EQ(play("tap \"Play now\"  # a comment\n\n  tap button\ntap \"Play*\"\nexpect Counter.count = 3\n"
                   "expect canvas.count >= 3\nexpect no \"Faded\"\n"),
              "");
    EXPECT_EQ(play("step 1/10\nwait 2"), "");
    // The three taps above took 6 frames of 1/60 second together; the wait added 2 seconds in
    // frames of a tenth.
    EXPECT_NEAR(Time::scene(), 2 + 6 / 60., 1e-4);
}

TEST_F(PlayScriptTest, TellsWhatFailedAndWhatWasThereInstead)
{
    // All run in one world, but no case gets as far as a tap that counts, so the count is still 0.
    // In "each 1 2 3" the two @ use two words a round, and the second round has just one left.
    // "each 1 soon" fails in its second round and shows the line with the word put in.
    const std::pair<const char*, testing::Matcher<std::string>> cases[] = {
        {"wait 0.1\nexpect \"play now\"",
         AllOf(HasSubstr("test.play:2: expect \"play now\""), HasSubstr("\"Play now\""))},
        {"until count = 2 within 0.5", AllOf(HasSubstr("not within 0.5 seconds"), HasSubstr("count is 0"))},
        {"expect score = 2", HasSubstr("reported are: Counter.count")},
        {"tap board", HasSubstr("there is no object 'board'")},
        {"tap button 3,4", HasSubstr("has no point '3,4'")},
        {"wait soon", HasSubstr("must be a number, not 'soon'")},
        {"wait inf", HasSubstr("must be a number, not 'inf'")},
        {"wait 1e9", HasSubstr("no time to wait")},
        {"random match 1.5", HasSubstr("random values lie")},
        {"drag button", HasSubstr("drag needs two points")},
        {"state", HasSubstr("into which file?")},
        {"record", HasSubstr("into which file?")},
        {"fly", HasSubstr("there is no command 'fly'")},
        {"end", HasSubstr("nothing to end")},
        {"repeat 2\nrepeat 3\nend", HasSubstr("test.play:1: repeat 2")},
        {"repeat\nend", HasSubstr("how often?")},
        {"each 1\nwait 1\nend", HasSubstr("no @")},
        {"each 1 2 3\ndrag @ -> @\nend", HasSubstr("lacks a word")},
        {"each 1 soon\nwait @\nend", HasSubstr("test.play:2: wait soon")},
    };
    for (const auto& [text, says] : cases) EXPECT_THAT(play(text), says);

    // Added last, so it lies over the button: the text is still found, but a tap would land on the
    // cover.
    SceneObject& cover = findObject("canvas")->add("cover");
    cover.add<Image>();
    EXPECT_THAT(play("tap \"Play now\""), HasSubstr("'canvas/cover' covers it"));
}

TEST_F(PlayScriptTest, BlocksArePlayedAgainAndAgain)
{
    // The block has two @, so it takes the words in pairs: from 0 to 2, then from 2 to 4, with two
    // taps each time.
    EXPECT_EQ(play("each 0 2  2 4\n  expect count = @\n  repeat 2\n    tap button\n  end\n  expect count = @\nend"),
              "");
}

TEST_F(PlayScriptTest, AnExceptionOfTheProgramFailsTheScript)
{
    findObject("button")->get<Button>()->clicked.add([] { throw Error("broken"); });
    // The engine reports the exception on stderr, which would clutter the test's output. The
    // script has to fail at the tap, not at the wait.
    testing::internal::CaptureStderr();
    EXPECT_THAT(play("tap button\nwait 1"), HasSubstr("test.play:1"));
    testing::internal::GetCapturedStderr();
}

} // namespace
