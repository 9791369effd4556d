/*
 * Checks the signal bus from binding to dispatch. Components declare listeners as ListenTo
 * members; they are bound once a manager is registered and the world has stepped, or directly
 * through BindSignals. GlobalContext::Invoke then calls them in the order of binding. The test
 * panels write what they hear to one shared log, which take() reads and empties. Apart from order,
 * the tests cover what happens when listeners are bound, unbound, destroyed or throw during a
 * dispatch, and the exact wording of the errors.
 */
#include "core/signals/GlobalContext.hpp"
#include "core/signals/SignalContextCommon.hpp"
#include "core/signals/SignalListenerComponent.hpp"
#include "tests/FreshWorld.hpp"

using engine::Component;
using engine::Ref;
using SimpleSignals::Arguments;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct BombsLeftSignal : Signal<int> {};
struct MoveSignal : Signal<Ref<Component>, int> {};
struct StrikeSignal : Signal<int, float, engine::Vec3> {};
struct ForeignSignal : Signal<> {};

std::vector<std::string> heard;

// Writes each call with the object's name to the log, so one list shows who heard what and in
// which order.
class Panel : public SignalListenerComponent {
public:
    void say(const std::string& what) { heard.push_back(name() + " " + what); }
    virtual void pause()
    {
        say("pause");
        // Runs after the log entry and inside the dispatch, so a test can disturb the bus just
        // before the next listener's turn.
        if (onPause) onPause();
    }
    void bombs(int left) { say("bombs " + std::to_string(left)); }
    void resume() { say("resume"); }
    ListenTo<PauseGameSignal, &Panel::pause> paused{this};
    ListenTo<BombsLeftSignal, &Panel::bombs> bombsLeft{this};
    ListenTo<ResumeGameSignal, &Panel::resume, ListenerType::Once> resumed{this};
    std::function<void()> onPause;
};

// Listens to the same signal through two methods of its own and replaces the listener it inherits.
// Without that replacement rule the virtual pause would be called once for the base's listener and
// once for this one.
class WidePanel : public Panel {
public:
    void pause() override { say("wide pause"); }
    void alsoPause() { say("also pause"); }
    ListenTo<PauseGameSignal, &WidePanel::alsoPause> alsoPaused{this};
    ListenTo<PauseGameSignal, &WidePanel::pause> pausedAnew{this}; // stands for the base's
};

class Loud : public Panel { // marks an inherited method, for itself only
public:
    // As pause is inherited, &Loud::pause has the type of a pointer to a member of Panel, and
    // ListenTo must accept it with a Loud as owner.
    ListenTo<ExitGameSignal, &Loud::pause> left{this};
};

// Listens to a signal that Signals doesn't register, so binding it there fails.
class Lost : public SignalListenerComponent {
public:
    void hear() {}
    ListenTo<ForeignSignal, &Lost::hear> foreign{this};
};

// What doesn't fit doesn't compile.
static_assert(ListenTo<BombsLeftSignal, &Panel::bombs>::fits(static_cast<BombsLeftSignal*>(nullptr)));
// The null pointer only carries the signal's type. A method with an int doesn't fit a signal
// without arguments.
static_assert(!ListenTo<PauseGameSignal, &Panel::bombs>::fits(static_cast<PauseGameSignal*>(nullptr)));
// Nor may a method leave out the later arguments of a signal, though the first one matches.
static_assert(!ListenTo<StrikeSignal, &Panel::bombs>::fits(static_cast<StrikeSignal*>(nullptr)));

class Signals : public SignalContextCommon {
    void OnRegister() override
    {
        // The base registers the common signals, such as pause, resume and exit, so this call
        // can't be dropped.
        SignalContextCommon::OnRegister();
        RegisterSignal<BombsLeftSignal>();
        RegisterSignal<MoveSignal>();
        RegisterSignal<StrikeSignal>();
    }
};

// Catches only the given type of error. Another type passes through and fails the test, so the
// type is checked along with the text.
template <class Error, class Work> std::string messageOf(const Work& work)
{
    try {
        work();
    } catch (const Error& error) {
        return error.what();
    }
    return "no such error was thrown";
}

class SignalTest : public FreshWorld {
protected:
    // The log is global and would otherwise carry entries over from the test before.
    SignalTest() { heard.clear(); }
    template <class T = Panel> T& panel(const std::string& name) { return engine::newObject(name).add<T>(); }
    void begin()
    {
        GlobalContext::RegisterSignals(std::make_shared<Signals>());
        // A step of no length lets the panels made so far bind, without moving the clock.
        engine::step(0);
    }
    // Emptying the log means that each expectation covers only what happened since the last one.
    std::vector<std::string> take() { return std::exchange(heard, {}); }
};

} // namespace

TEST_F(SignalTest, ListenersAreCalledInTheOrderInWhichTheyWereBound)
{
    Panel& a = panel("a");
    panel("b");
    panel("c");
    Panel& leaves = panel("d");
    engine::step(0); // they wait for the first manager
    // No manager exists yet, so this takes d off the waiting list, and it hears nothing later.
    GlobalContext::UnbindSignals(leaves);
    GlobalContext::RegisterSignals(std::make_shared<Signals>());
    GlobalContext::Invoke<BombsLeftSignal>(3);
    EXPECT_THAT(take(), ElementsAre("a bombs 3", "b bombs 3", "c bombs 3"));

    GlobalContext::UnbindSignals(a);
    // Unbinding twice does no harm. Binding again puts a at the end, behind b and c.
    GlobalContext::UnbindSignals(a);
    GlobalContext::BindSignals(a);
    GlobalContext::Invoke<ResumeGameSignal>();
    GlobalContext::Invoke<ResumeGameSignal>(); // Once
    EXPECT_THAT(take(), ElementsAre("b resume", "c resume", "a resume"));
}

TEST_F(SignalTest, AClassesOwnListenersComeFirstAndAnOverriddenOneCountsOnce)
{
    panel<WidePanel>("w");
    begin();
    GlobalContext::Invoke<PauseGameSignal>();
    EXPECT_THAT(take(), ElementsAre("w also pause", "w wide pause"));
    GlobalContext::Invoke<BombsLeftSignal>(1); // inherited
    EXPECT_THAT(take(), ElementsAre("w bombs 1"));
    panel<Loud>("loud");
    engine::step(0);
    GlobalContext::Invoke<ExitGameSignal>();
    EXPECT_THAT(take(), ElementsAre("loud pause"));
}

TEST_F(SignalTest, DestroyedOwnersFallSilent)
{
    Panel& a = panel("a");
    Panel& b = panel("b");
    begin();
    // The object of b dies while its listener is still due. The lambda holds a plain reference to
    // b, so the signal may be invoked only once here.
    a.onPause = [&] { engine::destroyNow(b.object()); };
    GlobalContext::Invoke<PauseGameSignal>();
    EXPECT_THAT(take(), ElementsAre("a pause"));
    // The dead listener is not just skipped but gone from the list.
    EXPECT_EQ(GlobalContext::SignalManager()->GetSignal<PauseGameSignal>()->Listeners().size(), 1u);
}

TEST_F(SignalTest, UnbindingWaitsForTheEndOfADispatchAndBindingFailsIt)
{
    Panel& a = panel("a");
    Panel& b = panel("b");
    begin();
    a.onPause = [&] {
        GlobalContext::UnbindSignals(b);
        GlobalContext::UnbindSignals(b);
    };
    GlobalContext::Invoke<PauseGameSignal>();
    GlobalContext::Invoke<PauseGameSignal>();
    // In the first dispatch b still gets its turn, as removal waits until the end; in the second
    // it is gone.
    EXPECT_THAT(take(), ElementsAre("a pause", "b pause", "a pause"));

    // Binding during a dispatch makes the dispatch throw before b is called, yet b stays bound.
    // The last check of this test relies on that.
    a.onPause = [&] { GlobalContext::BindSignals(b); };
    EXPECT_THROW(GlobalContext::Invoke<PauseGameSignal>(), engine::InvalidOperationError);
    EXPECT_THAT(take(), ElementsAre("a pause"));

    // A listener's own error comes through, and the bus is in order afterwards.
    a.onPause = [] { throw engine::KeyNotFoundError("mine"); };
    EXPECT_EQ(messageOf<engine::KeyNotFoundError>([] { GlobalContext::Invoke<PauseGameSignal>(); }), "mine");
    // This must take effect at once, which shows that the bus no longer counts as dispatching
    // after the throw.
    GlobalContext::UnbindSignals(a);
    // Drops the "a pause" that was logged before the error was thrown.
    take();
    GlobalContext::Invoke<PauseGameSignal>();
    EXPECT_THAT(take(), ElementsAre("b pause"));
}

TEST_F(SignalTest, ANewRegistrationLeavesTheOldListenersBehind)
{
    Panel& a = panel("a");
    begin();
    // The listeners belong to the manager they were bound to. Panel a isn't carried over, and it
    // can be bound to the new one without counting as a duplicate.
    GlobalContext::RegisterSignals(std::make_shared<Signals>());
    GlobalContext::Invoke<PauseGameSignal>();
    EXPECT_TRUE(take().empty());
    GlobalContext::BindSignals(a);
    GlobalContext::Invoke<PauseGameSignal>();
    EXPECT_THAT(take(), ElementsAre("a pause"));
}

TEST_F(SignalTest, WithoutAContextEverySignalIsThere)
{
    panel<Lost>("lost");
    engine::step(0);
    GlobalContext::RegisterSignals();
    // Without a context there is no list of known signals, so even this one is found and Lost can
    // bind.
    EXPECT_TRUE(GlobalContext::SignalManager()->GetSignal<ForeignSignal>());
    EXPECT_TRUE(GlobalContext::SignalManager()->GetSignal<PauseGameSignal>());
}

TEST_F(SignalTest, MisuseIsToldInFullWords)
{
    EXPECT_EQ(messageOf<engine::ApplicationError>([] { GlobalContext::Invoke<PauseGameSignal>(); }),
              "Attempted to invoke a signal with no SignalManager initialized");
    Panel& a = panel("a");
    begin();
    EXPECT_THAT(messageOf<engine::Error>([&] { GlobalContext::BindSignals(a); }),
                HasSubstr("Attempted to add a duplicate pause listener for a"));
    Lost& lost = panel<Lost>("lost");
    // Lost is bound by hand, without a step, so that the error arises here and can be caught.
    const std::string unknown = messageOf<engine::InvalidOperationError>([&] { GlobalContext::BindSignals(lost); });
    // The texts are compared in pieces because type names may be printed differently from one
    // compiler to another. The spelling is part of the expected text.
    EXPECT_THAT(unknown, HasSubstr("Unable to Bind Singals for an instance of '"));
    EXPECT_THAT(unknown, HasSubstr("Lost'. The Signal '"));
    EXPECT_THAT(unknown, HasSubstr("ForeignSignal' is not registered with the SignalManager."));
    EXPECT_EQ(messageOf<engine::ArgumentError>([&] { SimpleSignals::SignalManager::BindSignals(nullptr, a); }),
              "Attempting to bind signals to a null signalManager");
}

TEST_F(SignalTest, AMethodThatTakesSomethingElseIsRefused)
{
    PauseGameSignal pause;
    // AddListener takes a method whose signature is no longer part of its type, so the mismatch
    // shows only at run time. The refused listener must leave no entry.
    EXPECT_THROW(pause.AddListener({panel("a"), BombsLeftSignal::method<&Panel::bombs, Panel>()}),
                 engine::InvalidCastError);
    EXPECT_TRUE(pause.Listeners().empty());
}

TEST_F(SignalTest, LooseValuesAreCheckedOneByOne)
{
    panel("a");
    begin();
    // The first parameter is a null pointer that only tells the lambda which signal to raise.
    const auto raise = []<class S>(S*, Arguments list) { GlobalContext::Invoke<S>(&list); };
    constexpr BombsLeftSignal* one = nullptr;
    constexpr MoveSignal* two = nullptr;
    constexpr PauseGameSignal* none = nullptr;

    // Surplus values are ignored, and a null list stands for default values, here 0.
    raise(one, {7, std::string("surplus")});
    GlobalContext::Invoke<BombsLeftSignal>(nullptr); // defaults
    raise(none, {7});
    EXPECT_THAT(take(), ElementsAre("a bombs 7", "a bombs 0", "a pause"));
    // An empty value is fine for a reference to an object, but not for an int, as the cases below
    // show.
    raise(two, {std::any(), 5}); // an object may be missing

    // With one parameter a missing value is an index error; with two, as below, the number of
    // values is checked and reported.
    EXPECT_THROW(raise(one, {}), engine::IndexError);
    EXPECT_THROW(raise(one, {std::any()}), engine::NullReferenceError);
    const std::string count = messageOf<engine::ArgumentError>([&] { raise(two, {Ref<Component>()}); });
    EXPECT_THAT(count, HasSubstr("Incorrect number of arguments provided to Invoke<"));
    EXPECT_THAT(count, HasSubstr("MoveSignal>().\nExpected 2 arguments but 1 arguments were provided."));
    const std::string null = messageOf<engine::ArgumentError>([&] { raise(two, {Ref<Component>(), std::any()}); });
    EXPECT_THAT(null,
                HasSubstr("You provided a NULL argument for a prameter than cannot be null.\nCheck your Invoke<"));
    EXPECT_THAT(null, HasSubstr("MoveSignal>() arguments and make sure you're not passing NULL for a parameter with a "
                                "value type."));
    EXPECT_EQ(
        messageOf<engine::InvalidCastError>([&] { raise(one, {7.5}); }),
        "The type of an Invoke() argument did not match the type defined in the Signal.\nPlease check your Invoke() "
        "argument to see that they match the ones defined by SimpleSignals::Signal<int>");
}
