/*
 * Checks which gesture signals are raised, and in what order, for simulated touches and mouse
 * clicks. The fixture puts one Gestures component into a test world and adds listeners that append
 * a short name to `heard`. A test sends events through `hands`, runs a frame with Frame() and
 * compares the names heard in that frame alone. The signals and settings are static and so outlive
 * a test, which is why the fixture's destructor takes the listeners out and restores the settings.
 */
#include "engine/input/Gestures.h"

#include "engine/core/SceneObject.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/engine/input/Hands.h"

namespace engine {
namespace {

struct GesturesTest : testing::Test {
    TestWorld world;
    Hands hands;
    std::vector<std::string> heard;
    // Each listener with the signal it was added to. Tests that add a listener for their own
    // locals put it here too, so that the destructor removes it.
    std::vector<std::pair<GestureSignal*, GestureSignal::Listener>> listeners;

    GesturesTest() {
        Input::Install(world);
        Register<Gestures>("engine.Gestures");
        SceneObject::Create("hands").AddComponent<Gestures>();
        // Neither the double tap nor the plain pinch signal is in this table. A listener for
        // double taps changes when a single tap is reported, so tests add it by Listen() where
        // they want that.
        const std::pair<const char*, GestureSignal*> all[] = {{"start", &Gestures::touchStart},
                                                              {"down", &Gestures::touchDown},
                                                              {"up", &Gestures::touchUp},
                                                              {"tap", &Gestures::simpleTap},
                                                              {"swipe start", &Gestures::swipeStart},
                                                              {"swipe", &Gestures::swipe},
                                                              {"swipe end", &Gestures::swipeEnd},
                                                              {"pinch in", &Gestures::pinchIn},
                                                              {"pinch out", &Gestures::pinchOut},
                                                              {"pinch end", &Gestures::pinchEnd},
                                                              {"interface up", &Gestures::interfaceTouchUp}};
        for (const auto& [name, signal] : all) Listen(name, *signal);
    }
    ~GesturesTest() {
        // The listeners capture `this`, so one left in a static signal would write to a destroyed
        // fixture during a later test.
        for (auto& [signal, listener] : listeners) signal->Remove(listener);
        Gestures::pickInterface = nullptr;
        Gestures::alwaysSendsSwipes = false;
        Gestures::sparesInterface = true;
    }
    void Listen(const char* name, GestureSignal& signal) {
        // Only the pointer `name` is captured, so it must outlive the fixture; string literals do.
        GestureSignal::Listener listener([this, name](const Gesture&) { heard.push_back(name); });
        signal.Add(listener);
        listeners.emplace_back(&signal, listener);
    }
    // Clears the list first, so that the result holds only what this one frame raised.
    std::vector<std::string> Frame(float seconds = 0.02f) {
        heard.clear();
        world.Frame(seconds);
        return heard;
    }
};

using testing::ElementsAre;

TEST_F(GesturesTest, TapsAndDoubleTapsAreRecognised) {
    hands.Touch(0, {100, 100});
    EXPECT_THAT(Frame(), ElementsAre("start", "down"));
    EXPECT_THAT(Frame(), ElementsAre("down"));
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("up", "tap")) << "a tap is reported at once while nothing listens for double taps";
    // From here on a first tap raises only "up", since a second one might still follow.
    Listen("double", Gestures::doubleTap);
    for (int tap = 0; tap < 2; ++tap) {
        hands.Touch(0, {100, 100});
        Frame();
        hands.Lift(0);
        // The two matchers have different types, and the conditional operator needs a common one,
        // hence the explicit Matcher.
        EXPECT_THAT(Frame(), tap == 0 ? testing::Matcher<std::vector<std::string>>(ElementsAre("up"))
                                      : ElementsAre("up", "double"));
    }
    hands.Touch(0, {100, 100});
    Frame();
    hands.Lift(0);
    Frame();
    EXPECT_THAT(Frame(0.4f), ElementsAre("tap")) << "reported once no second tap can follow";
    hands.Touch(0, {100, 100});
    // Two frames of half a second hold the finger down for a whole second.
    Frame(0.5f);
    Frame(0.5f);
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("up")) << "held too long for a tap";
}

TEST_F(GesturesTest, QuickTapsInTwoPlacesAreNoDoubleTap) {
    Listen("double", Gestures::doubleTap);
    // The taps are 500 pixels apart. Lifting the second finger settles that the first tap was
    // single, so that "tap" is reported then; the second tap's own follows after the waiting time,
    // in the 0.4 second frame.
    for (const float x : {100.0f, 600.0f}) {
        hands.Touch(0, {x, 100});
        Frame();
        hands.Lift(0);
        EXPECT_THAT(Frame(), x == 100 ? testing::Matcher<std::vector<std::string>>(ElementsAre("up"))
                                      : ElementsAre("up", "tap"));
    }
    EXPECT_THAT(Frame(0.4f), ElementsAre("tap"));
}

TEST_F(GesturesTest, SwipeStartsAfterASmallMoveAndTellsItsDirection) {
    Gesture last;
    GestureSignal::Listener listener([&](const Gesture& gesture) { last = gesture; });
    Gestures::swipe.Add(listener);
    listeners.emplace_back(&Gestures::swipe, listener);
    hands.Touch(0, {100, 100});
    Frame();
    hands.Move(0, {105, 100});
    EXPECT_THAT(Frame(), ElementsAre("down")) << "too small a move for a swipe";
    hands.Move(0, {140, 102});
    EXPECT_THAT(Frame(), ElementsAre("down", "swipe start", "swipe"));
    // The delta counts from the previous frame, not from where the finger came down: 140 - 105 =
    // 35 and 102 - 100 = 2.
    EXPECT_LT(Distance(last.deltaPosition, Vec2(35, 2)), 0.01f);
    EXPECT_EQ(last.swipe, SwipeDirection::Right);
    EXPECT_LT(Distance(last.position, Vec2(140, 102)), 0.01f);
    EXPECT_THAT(Frame(), ElementsAre("down"));
    // A resting finger raises no "swipe" unless this is set.
    Gestures::alwaysSendsSwipes = true;
    EXPECT_THAT(Frame(), ElementsAre("down", "swipe"));
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("swipe end", "up"));
}

TEST_F(GesturesTest, SecondFingerEndsTheSwipeAndPinches) {
    float pinched = 0;
    GestureSignal::Listener listener([&](const Gesture& gesture) { pinched += gesture.deltaPinch; });
    Gestures::pinch.Add(listener);
    listeners.emplace_back(&Gestures::pinch, listener);
    hands.Touch(0, {100, 100});
    Frame();
    hands.Move(0, {200, 100});
    Frame();
    hands.Touch(1, {400, 100});
    // The first "down" is finger 0; "start" and the second "down" are finger 1, whose arrival then
    // ends the swipe.
    EXPECT_THAT(Frame(), ElementsAre("down", "start", "down", "swipe end"));
    hands.Move(1, {500, 100});
    EXPECT_THAT(Frame(), ElementsAre("down", "down", "pinch out"));
    hands.Move(1, {450, 100});
    EXPECT_THAT(Frame(), ElementsAre("down", "down", "pinch in"));
    // The fingers are 200 pixels apart, then 300, then 250, so the signed changes are +100 and
    // -50.
    EXPECT_FLOAT_EQ(pinched, 50);
    hands.Lift(1);
    EXPECT_THAT(Frame(), ElementsAre("down", "up", "pinch end"));
}

TEST_F(GesturesTest, TouchesOnTheInterfaceRaiseNoGestures) {
    SceneObject& button = SceneObject::Create("button");
    // Everything left of x = 200 counts as the button.
    Gestures::pickInterface = [&](const Vec2& at) { return at.x < 200 ? &button : nullptr; };
    hands.Touch(0, {100, 100});
    EXPECT_THAT(Frame(), ElementsAre());
    // The finger leaves the button, but its touch began there, so it stays without gestures until
    // it is lifted.
    hands.Move(0, {300, 100});
    EXPECT_THAT(Frame(), ElementsAre());
    // The finger is still known, only with no element beneath it now, whereas finger 1, which
    // never touched, has no entry at all.
    EXPECT_FALSE(Gestures::UnderFinger(0)->interfaceElement);
    EXPECT_FALSE(Gestures::UnderFinger(1));
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("interface up"));
    Gestures::sparesInterface = false;
    hands.Touch(0, {100, 100});
    EXPECT_THAT(Frame(), ElementsAre("start", "down"));
    EXPECT_EQ(Gestures::UnderFinger(0)->interfaceElement.get(), &button);
}

TEST_F(GesturesTest, ClickBetweenTwoFramesIsATap) {
    hands.PointTo({50, 50});
    for (int click = 0; click < 2; ++click) {
        hands.Press();
        hands.Release();
        // Press and release came before the same frame, yet the release is held back to the next
        // one, so that both are seen.
        EXPECT_THAT(Frame(), ElementsAre("start", "down"));
        EXPECT_THAT(Frame(), ElementsAre("up", "tap"));
    }
}

TEST_F(GesturesTest, DragWithinOneSlowFrameIsASwipe) {
    hands.PointTo({50, 50});
    hands.Press();
    hands.PointTo({250, 50});
    hands.Release();
    // The first frame sees only the press at x = 50. The move to 250 and the release follow
    // together in the second, which therefore has to raise the whole swipe, and no tap.
    EXPECT_THAT(Frame(0.2f), ElementsAre("start", "down"));
    EXPECT_THAT(Frame(0.2f), ElementsAre("down", "swipe start", "swipe", "swipe end", "up"));
}

TEST_F(GesturesTest, MouseActsAsAFingerAndListenersMayBeAddedTwice) {
    GestureSignal::Listener listener([this](const Gesture&) { heard.push_back("mine"); });
    Gestures::touchStart.Add(listener);
    Gestures::touchStart.Add(listener);
    hands.PointTo({50, 50});
    hands.Press();
    EXPECT_THAT(Frame(), ElementsAre("start", "mine", "mine", "down"));
    hands.Release();
    EXPECT_THAT(Frame(), ElementsAre("up", "tap"));
    Gestures::touchStart.Remove(listener);
    hands.Press();
    EXPECT_THAT(Frame(), ElementsAre("start", "mine", "down")) << "Remove takes out only one of the two";
    // This listener isn't in `listeners`, so the test itself must remove the copy that is left.
    Gestures::touchStart.Remove(listener);
}

}  // namespace
}  // namespace engine
