/*
 * Checks how Input turns SDL events into the state that a game reads in each frame: keys, text,
 * mouse, touches and recorded tracks. Events handed to Input::Take change nothing visible until
 * the next world frame. A key may go down and up within one frame, whereas a mouse button or
 * finger that does so is spread over two frames. Other tests cover what interrupts input, such as
 * a lost focus or a pause, and the playing back of a track. The fixture installs Input into a
 * fresh world for each test.
 */
#include "engine/input/Input.h"

#include "engine/input/InputTrack.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/engine/input/Hands.h"

namespace engine {
namespace {

struct InputTest : testing::Test {
    TestWorld world;
    Hands hands;
    InputTest() { Input::Install(world); }
};

TEST_F(InputTest, KeyPressesAndReleasesCountForOneFrame) {
    std::vector<std::string> heard;
    // Captures the local `heard`, so it is removed again at the end of the test.
    Delegate<void(const KeyEvent&)> listener(
        [&](const KeyEvent& key) { heard.push_back(KeyName(key.code) + (key.down ? " down" : " up")); });
    Input::keyEvents.Add(listener);
    hands.Key(SDLK_w, true);
    hands.Strike(SDLK_SPACE);
    EXPECT_FALSE(Input::IsHeld(KeyCode::W)) << "not before the next frame";
    world.Frame(0.02f);
    EXPECT_TRUE(Input::IsDown(KeyCode::W) && Input::IsHeld(KeyCode::W) && !Input::IsUp(KeyCode::W));
    EXPECT_TRUE(Input::IsDown(KeyCode::Space) && Input::IsUp(KeyCode::Space))
        << "a key that is pressed and released within one frame isn't missed";
    EXPECT_TRUE(Input::anyKeyDown());
    world.Frame(0.02f);
    EXPECT_TRUE(!Input::IsDown(KeyCode::W) && Input::IsHeld(KeyCode::W) && Input::anyKey() && !Input::anyKeyDown());
    // The press and the release of Space shared the last frame, so nothing of it remains held in
    // this one.
    EXPECT_FALSE(Input::IsHeld(KeyCode::Space));
    EXPECT_THAT(heard, testing::ElementsAre("W down", "Space down", "Space up"));
    EXPECT_EQ(int(KeyCode::Escape), 27);
    EXPECT_EQ(FindKey("LeftShift"), KeyCode::LeftShift);
    // Names are matched with their case, and an unknown one gives None rather than an error.
    EXPECT_EQ(FindKey("leftshift"), KeyCode::None);
    Input::keyEvents.Remove(listener);
}

TEST_F(InputTest, NonLatinKeyboardsAreReadByKeyPosition) {
    constexpr int tse = 0x446, em = 0x43C;  // what the keys W and V type on a Russian keyboard
    // The character isn't a Latin letter, so the position of the key decides: it counts as W.
    hands.Key(tse, true, SDL_SCANCODE_W);
    // Here the letter is Latin and wins over the position, as on keyboards where Y and Z are
    // swapped.
    hands.Key(SDLK_z, true, SDL_SCANCODE_Y);
    world.Frame(0.02f);
    EXPECT_TRUE(Input::IsHeld(KeyCode::W));
    EXPECT_TRUE(Input::IsHeld(KeyCode::Z) && !Input::IsHeld(KeyCode::Y))
        << "keys with Latin letters count by their letter, wherever they are";
    hands.Key(SDLK_LCTRL, true);
    hands.Key(em, true, SDL_SCANCODE_V);
    hands.Type("м");
    world.Frame(0.02f);
    EXPECT_TRUE(Input::IsDown(KeyCode::V));
    EXPECT_EQ(Input::typedText(), "") << "Ctrl+V types no text";
    hands.Compose("녀");
    world.Frame(0.02f);
    // An input method clears its composition and then sends the finished text. Control was pressed
    // above and isn't released in this test, so composed text must get through where the text of
    // Ctrl+V did not.
    hands.Compose("");
    hands.Type("녕");
    world.Frame(0.02f);
    EXPECT_EQ(Input::typedText(), "녕") << "text whose composition began in an earlier frame isn't lost";
    hands.Compose("하");
    hands.Compose("");
    hands.Type("하");
    world.Frame(0.2f);
    EXPECT_EQ(Input::typedText(), "하") << "nor is text that is composed within one slow frame";
    hands.Key(SDLK_RALT, true);
    hands.Type("€");
    world.Frame(0.02f);
    EXPECT_EQ(Input::typedText(), "€") << "AltGr counts as Ctrl and Alt, but its characters are text";
}

TEST_F(InputTest, LongCompositionIsShownWhole) {
    std::string composed = "zhe shi yi ge hen chang de ju zi, mei you kong ge";
    SDL_Event event{};
    // The ordinary editing event has a small fixed buffer, so SDL sends long compositions by this
    // event, which holds a pointer. The string it points to lives until the end of the test.
    event.type = SDL_TEXTEDITING_EXT;
    event.editExt.text = composed.data();
    Input::Take(event);
    world.Frame(0.02f);
    EXPECT_EQ(Input::composition(), composed);
}

TEST_F(InputTest, RightControlTypesLettersWhereTheLayoutHasThem) {
    hands.Key(SDLK_RCTRL, true);
    hands.Key(SDLK_a, true);
    // Right Control with A gives a letter on this layout, so the text counts and the key isn't
    // marked as a command.
    hands.Type("æ");
    world.Frame(0.02f);
    EXPECT_EQ(Input::typedText(), "æ");
    EXPECT_FALSE(Input::keys().back().control) << "the key would also select all text";
    hands.Key(SDLK_1, true);
    hands.Type("1");
    world.Frame(0.02f);
    EXPECT_EQ(Input::typedText(), "") << "commands with digits are also reported as text";
    EXPECT_TRUE(Input::keys().back().control);
    // The character isn't Latin, so V is found by its position and the combination is a command,
    // whose text is dropped.
    hands.Key(0x43C, true, SDL_SCANCODE_V);
    hands.Type("м");
    world.Frame(0.02f);
    EXPECT_EQ(Input::typedText(), "") << "on other layouts both Control keys are the same";
    EXPECT_TRUE(Input::keys().back().control);
    // With left Control held as well, the same letter no longer counts as text.
    hands.Key(SDLK_LCTRL, true);
    hands.Type("æ");
    world.Frame(0.02f);
    EXPECT_EQ(Input::typedText(), "");
}

TEST_F(InputTest, LosingTheFocusReleasesTheMouseButtons) {
    hands.PointTo({100, 200});
    hands.Press();
    world.Frame(0.02f);
    hands.PointTo({300, 250});
    // This press and the focus loss fall between the same two frames, while the left button was
    // already seen as held in a frame before.
    hands.Press(SDL_BUTTON_RIGHT);
    SDL_Event away{};
    away.type = SDL_WINDOWEVENT;
    away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    Input::Take(away);
    world.Frames(3, 0.02f);
    // Input numbers the buttons from 0, with the right one as 1, unlike SDL's own numbers.
    EXPECT_FALSE(Input::IsMouseHeld(0) || Input::IsMouseHeld(1));
    EXPECT_EQ(Input::mousePosition(), Vec2(300, 250))
        << "the pointer is where it was pressed last, also in a slow frame";
}

TEST_F(InputTest, UnfinishedPressInTheFrameOfAFocusLossIsDropped) {
    // Plays the events, loses the focus before any frame has run, and counts in how many of the
    // next four frames the left button went down. A single click already needs two frames, so
    // fewer could miss a late press.
    const auto clicks = [&](auto&& play) {
        play();
        SDL_Event away{};
        away.type = SDL_WINDOWEVENT;
        away.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
        Input::Take(away);
        int presses = 0;
        for (int i = 0; i < 4; ++i) {
            world.Frame(0.02f);
            presses += Input::IsMouseDown(0);
            // Only the last frame is checked, since a complete click may rightly be held for a
            // frame before.
            EXPECT_FALSE(i == 3 && Input::IsMouseHeld(0));
        }
        return presses;
    };
    EXPECT_EQ(clicks([&] { hands.Press(); }), 0);
    EXPECT_EQ(clicks([&] { hands.Press(), hands.Release(); }), 1) << "the click was complete";
    // The finished click is kept and only the second press, which has no release, is dropped.
    EXPECT_EQ(clicks([&] { hands.Press(), hands.Release(), hands.Press(); }), 1);
}

TEST_F(InputTest, QuickClickIsPressedInOneFrameAndReleasedInTheNext) {
    hands.PointTo({100, 200});
    hands.Press();
    hands.PointTo({160, 200});
    hands.Release();
    world.Frame(0.2f);
    EXPECT_TRUE(Input::IsMouseDown(0) && Input::IsMouseHeld(0) && !Input::IsMouseUp(0));
    // Each frame shows the pointer where its own button event happened: 100 at the press, 160 at
    // the release. So a drag between them isn't lost, even in a slow frame.
    EXPECT_EQ(Input::mousePosition(), Vec2(100, 200));
    world.Frame(0.2f);
    EXPECT_TRUE(Input::IsMouseUp(0) && !Input::IsMouseDown(0));
    EXPECT_EQ(Input::mousePosition(), Vec2(160, 200)) << "the pointer was dragged there";
}

TEST_F(InputTest, MouseMovesAndWheelSetTheirAxes) {
    hands.PointTo({100, 200});
    // This frame sets the position from which the next delta is measured: 140 - 100 = 40 and 180 -
    // 200 = -20, negative because y grows upwards.
    world.Frame(0.02f);
    hands.PointTo({140, 180});
    hands.Wheel(-1);
    hands.Press(SDL_BUTTON_RIGHT);
    world.Frame(0.02f);
    EXPECT_EQ(Input::mousePosition(), Vec2(140, 180));
    EXPECT_EQ(Input::mouseDelta(), Vec2(40, -20));
    EXPECT_GT(Input::Axis("Mouse X"), 0);
    EXPECT_LT(Input::Axis("Mouse Y"), 0);
    EXPECT_LT(Input::Axis("Mouse ScrollWheel"), 0);
    EXPECT_TRUE(Input::IsMouseDown(1) && Input::IsHeld(KeyCode::Mouse1));
    // A name without an axis reads as 0 and raises no error.
    EXPECT_EQ(Input::Axis("Steering"), 0);
}

TEST_F(InputTest, TouchesGoThroughTheirPhasesFrameByFrame) {
    // All of this happens between two frames; each phase still gets a frame of its own.
    hands.Touch(0, {100, 100});
    hands.Move(0, {120, 100});
    hands.Move(0, {130, 110});
    hands.Touch(1, {500, 100});
    hands.Lift(0);
    std::vector<std::string> seen;
    // Finger 0 begins in the first frame. Its two moves are merged into the lift in the second,
    // with the delta (130 - 100, 110 - 100), and afterwards it is gone. Finger 1 doesn't wait for
    // it and begins in the first frame too.
    for (int frame = 0; frame < 5; ++frame) {
        world.Frame(0.02f);
        std::string line;
        for (const Touch& touch : Input::touches())
            line += fmt::format("{} {} {},{}; ", touch.fingerId, boost::describe::enum_to_string(touch.phase, ""),
                                touch.delta.x, touch.delta.y);
        seen.push_back(line);
    }
    EXPECT_THAT(seen, testing::ElementsAre("0 Began 0,0; 1 Began 0,0; ", "0 Ended 30,10; 1 Stationary 0,0; ",
                                           "1 Stationary 0,0; ", "1 Stationary 0,0; ", "1 Stationary 0,0; "));
}

TEST_F(InputTest, UnfinishedTouchInTheFrameOfAPauseIsCanceled) {
    hands.Touch(0, {100, 100});
    // No frame runs between the touch and the pause, so the touch is still waiting when it is
    // canceled.
    world.Pause(true);
    world.Pause(false);
    world.Frames(3, 0.02f);
    EXPECT_TRUE(Input::touches().empty()) << "the system may never report that the finger was lifted";
    EXPECT_FALSE(Input::IsMouseHeld(0));
}

TEST_F(InputTest, FingerActsAsTheMouse) {
    hands.Touch(0, {300, 400});
    hands.Touch(1, {500, 400});
    world.Frame(0.02f);
    EXPECT_LT(Distance(Input::mousePosition(), Vec2(300, 400)), 0.01f);
    EXPECT_TRUE(Input::IsMouseDown(0));
    hands.Lift(0);
    world.Frame(0.02f);
    EXPECT_TRUE(Input::IsMouseUp(0));
    // Finger 0 was the mouse and is gone already; finger 1 doesn't take over its role.
    hands.Lift(1);
    world.Frame(0.02f);
    EXPECT_FALSE(Input::IsMouseUp(0)) << "the second finger never pressed the button";
}

TEST_F(InputTest, RecordedInputIsPlayedBack) {
    // The finger id is 2^53 + 1, which a double can't hold, so it comes back unchanged only if it
    // is kept as an integer. Typed text runs to the end of its line, spaces included.
    const std::string text =
        "0.000 touch 9007199254740993 down 400 300\n0.050 touch 9007199254740993 up 420 300\n"
        "0.100 key Space down\n0.100 key 33 down\n0.100 type hello you\n";
    const InputTrack track = InputTrack::Parse("# a comment\n" + text);
    EXPECT_EQ(track.ToText(), text);
    Input::Play(track);
    world.Frame(0.02f);
    ASSERT_EQ(Input::touches().size(), 1u);
    EXPECT_FALSE(Input::IsDown(KeyCode::Space));
    // Five frames of 0.02 seconds reach 0.1, the time of the last lines, after which playing is
    // over.
    world.Frames(4, 0.02f);
    EXPECT_TRUE(Input::IsDown(KeyCode::Space));
    EXPECT_EQ(Input::typedText(), "hello you");
    EXPECT_FALSE(Input::playing());
    try {
        // The second line has a word that is no touch phase; the message must give the number of
        // the line, its text and that word.
        InputTrack::Parse("0.1 touch 0 down 4 3\n0.2 touch 0 sideways 4 3");
        FAIL();
    } catch (const FormatError& error) {
        EXPECT_STREQ(error.what(),
                     "recorded input, line 2 (\"0.2 touch 0 sideways 4 3\"): \"sideways\" is not valid here");
    }
}

TEST_F(InputTest, PlayedBackKeyRepeatsAreStillMarkedAsRepeats) {
    InputTrack track;
    Input::Record(&track);
    // The first event is the press itself and the other three are marked as repeats.
    for (int i = 0; i < 4; ++i) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_w;
        event.key.repeat = i > 0;
        Input::Take(event);
    }
    hands.Key(SDLK_w, false);
    Input::Record(nullptr);
    // Clears what the live events left behind, so that the keys counted below come from the track
    // alone.
    Input::Reset();
    Input::Play(InputTrack::Parse(track.ToText()));
    world.Frame(0.02f);
    EXPECT_EQ(std::ranges::count(Input::keys(), true, &KeyEvent::repeat), 3);
}

}  // namespace
}  // namespace engine
