#include "engine/core/Instantiate.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/text/Unicode.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/OnScreenStick.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Text.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

struct ControlsTest : testing::Test {
    TestScreen screen;
    Hands hands;

    ControlsTest() {
        Input::Install(screen.world);
        SceneObject::Create("events").AddComponent<EventSystem>();
        screen.canvas->sceneObject().AddComponent<GraphicRaycaster>();
    }
    template <class T>
    T& Make(const char* name, const Rect& place, Transform* parent = nullptr) {
        return screen.Add<UIImage>(name, place, parent).sceneObject().AddComponent<T>();
    }
    void Frame(float seconds = 0.02f) { screen.world.Frame(seconds); }
    void Click(const Vec2& at) {
        hands.PointTo(at);
        hands.Press();
        Frame();
        hands.Release();
        Frame();
    }
};

TEST_F(ControlsTest, ToggleGroupKeepsOneToggleOn) {
    ToggleGroup& group = SceneObject::Create("group").AddComponent<ToggleGroup>();
    std::vector<std::string> heard;
    std::vector<Toggle*> toggles;
    for (int i = 0; i < 3; ++i) {
        Toggle& toggle = Make<Toggle>("toggle", {float(i) * 100, 0, 90, 90});
        toggle.SetIsOn(false);
        toggle.onValueChanged.Add([&heard, i](bool on) { heard.push_back(fmt::format("{}{}", i, on ? "+" : "-")); });
        toggle.SetGroup(&group);
        toggles.push_back(&toggle);
    }
    Frame();
    Click({50, 50});
    Click({150, 50});
    toggles[2]->SetIsOn(true);
    EXPECT_THAT(heard, testing::ElementsAre("0+", "0-", "1+", "1-", "2+"));
    Click({250, 50});
    EXPECT_TRUE(toggles[2]->isOn()) << "the last toggle can't be switched off";
    group.allowSwitchOff = true;
    Click({250, 50});
    EXPECT_FALSE(group.anyTogglesOn());
}

TEST_F(ControlsTest, SliderFollowsClicksCodeAndDrags) {
    Slider& slider = Make<Slider>("slider", {100, 100, 200, 20});
    UIImage& fill = screen.Add<UIImage>("fill", {}, &slider.transform());
    slider.fillRect = &fill.rectTransform();
    fill.rectTransform().SetSizeDelta({});
    std::vector<float> heard;
    slider.onValueChanged.Add([&](float value) { heard.push_back(value); });
    slider.SetMaxValue(10);
    slider.SetWholeNumbers(true);
    Frame();
    Click({100 + 200 * 0.32f, 110});
    EXPECT_THAT(heard, testing::ElementsAre(3));
    EXPECT_FLOAT_EQ(fill.rectTransform().size().x, 60);
    slider.SetValue(50);
    EXPECT_EQ(slider.value(), 10);
    EXPECT_THAT(heard, testing::ElementsAre(3, 10)) << "values set by code are reported, too";
    hands.Touch(0, {290, 110});
    Frame();
    hands.Move(0, {200, 110});
    Frame();
    EXPECT_EQ(slider.value(), 5);
}

TEST_F(ControlsTest, ScrollViewFollowsDragsGlidesAndSpringsBack) {
    ScrollRect& scroll = Make<ScrollRect>("scroll", {0, 0, 200, 200});
    scroll.sceneObject().AddComponent<RectMask>();
    UIImage& content = screen.Add<UIImage>("content", {0, 0, 200, 1000}, &scroll.transform());
    scroll.content = &content.rectTransform();
    scroll.horizontal = false;
    std::vector<float> heard;
    scroll.onValueChanged.Add([&](Vec2 position) { heard.push_back(position.y); });
    scroll.SetVerticalNormalizedPosition(1);
    EXPECT_FLOAT_EQ(content.rectTransform().anchoredPosition().y, -800) << "1 is the top";
    EXPECT_FLOAT_EQ(heard.back(), 1);
    Frame();

    hands.Touch(0, {100, 50});
    Frame();
    for (int i = 1; i <= 5; ++i) {
        hands.Move(0, {100, 50 + float(i) * 20});
        Frame();
    }
    EXPECT_NEAR(content.rectTransform().anchoredPosition().y, -720, 1)
        << "the content follows from where the drag began";
    EXPECT_GT(scroll.velocity().y, 300);
    hands.Lift(0);
    for (int i = 0; i < 200; ++i) Frame();
    const float rest = content.rectTransform().anchoredPosition().y;
    EXPECT_GT(rest, -650) << "the content glides on";
    EXPECT_LE(rest, 0.01f);
    EXPECT_EQ(scroll.velocity().y, 0);

    hands.Touch(0, {100, 180});
    Frame();
    for (int i = 0; i < 20; ++i) {  // Drags the list far beyond its end.
        hands.Move(0, {100, 180 - float(i) * 60});
        Frame();
    }
    EXPECT_LT(content.rectTransform().anchoredPosition().y, -801);
    hands.Lift(0);
    for (int i = 0; i < 200; ++i) Frame();
    EXPECT_NEAR(content.rectTransform().anchoredPosition().y, -800, 0.1f) << "the content springs back";
}

TEST_F(ControlsTest, TapThatStopsAGlidingListIsNoClick) {
    ScrollRect& scroll = Make<ScrollRect>("scroll", {0, 0, 200, 400});
    UIImage& content = screen.Add<UIImage>("content", {0, -2000, 200, 5000}, &scroll.transform());
    scroll.content = &content.rectTransform();
    int clicks = 0;
    content.sceneObject().AddComponent<Button>().onClick.Add([&] { ++clicks; });
    const auto tap = [&] {
        hands.Touch(0, {100, 100});
        Frame();
        hands.Lift(0);
        Frame();
    };
    Frame();
    hands.Touch(0, {100, 100});
    for (int i = 1; i <= 5; ++i) {
        Frame();
        hands.Move(0, {100, 100 + float(i) * 20});
    }
    Frame();
    hands.Lift(0);
    Frame();
    ASSERT_GT(scroll.velocity().y, 300);
    tap();
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(scroll.velocity().y, 0);
    tap();
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, ListThatHasReachedItsEndCanBeTappedAtOnce) {
    ScrollRect& scroll = Make<ScrollRect>("scroll", {0, 0, 200, 400});
    scroll.movementType = MovementType::Clamped;
    UIImage& content = screen.Add<UIImage>("content", {0, -200, 200, 600}, &scroll.transform());
    scroll.content = &content.rectTransform();
    bool clicked = false;
    content.sceneObject().AddComponent<Button>().onClick.Add([&] { clicked = true; });
    Frame();
    hands.Touch(0, {100, 100});
    for (int i = 1; i <= 5; ++i) {
        Frame();
        hands.Move(0, {100, 100 + float(i) * 35});
    }
    Frame();
    hands.Lift(0);
    for (int i = 0; i < 10; ++i) Frame();
    const float end = content.rectTransform().anchoredPosition().y;
    Frame();
    ASSERT_EQ(content.rectTransform().anchoredPosition().y, end);
    hands.Touch(0, {100, 100});
    Frame();
    hands.Lift(0);
    Frame();
    EXPECT_TRUE(clicked);
}

TEST_F(ControlsTest, LatestFingerOnAListScrollsIt) {
    ScrollRect& scroll = Make<ScrollRect>("scroll", {0, 0, 200, 400});
    UIImage& content = screen.Add<UIImage>("content", {0, -2000, 200, 5000}, &scroll.transform());
    scroll.content = &content.rectTransform();
    scroll.inertia = false;
    Frame();
    const float start = content.rectTransform().anchoredPosition().y;
    const auto move = [&](int finger, float y) {
        hands.Move(finger, {100, y});
        Frame();
        return content.rectTransform().anchoredPosition().y - start;
    };
    hands.Touch(0, {100, 50});
    Frame();
    EXPECT_NEAR(move(0, 100), 0, 1) << "the first finger's drag begins here";
    EXPECT_NEAR(move(0, 110), 10, 1);
    hands.Touch(1, {100, 300});
    Frame();
    EXPECT_NEAR(move(1, 340), 10, 1) << "the second finger's drag begins here";
    EXPECT_NEAR(move(0, 120), 10, 1) << "the first finger no longer scrolls";
    EXPECT_NEAR(move(1, 350), 20, 1);
    hands.Lift(1);
    Frame();
    EXPECT_NEAR(move(0, 130), 30, 1) << "the first finger scrolls again once it is alone";
    scroll.SetVerticalNormalizedPosition(0.5f);
    const float middle = content.rectTransform().anchoredPosition().y - start;
    EXPECT_NEAR(move(0, 150), middle + 20, 1) << "scrolling continues from where code moved the list";
    hands.Touch(1, {100, 300});
    Frame();
    move(1, 340);
    scroll.SetVerticalNormalizedPosition(0.5f);
    hands.Lift(0);
    Frame();
    EXPECT_NEAR(move(1, 350), middle + 10, 1) << "also when the first finger has left since";
    hands.Lift(1);
    Frame();
    EXPECT_FALSE(scroll.dragging());
}

TEST_F(ControlsTest, InputFieldMayReclaimTheFocusInItsEndEvent) {
    InputField& name = Make<InputField>("name", {0, 0, 100, 30});
    InputField& word = Make<InputField>("word", {0, 100, 100, 30});
    name.onEndEdit.Add([&](const std::string& text) {
        if (text.empty()) name.ActivateInputField();
    });
    Frame();
    Click({50, 10});
    Click({50, 110});
    EXPECT_TRUE(name.isFocused());
    EXPECT_FALSE(word.isFocused()) << "only one field may have the focus";
    name.SetText("Ada");
    Click({50, 110});
    EXPECT_FALSE(name.isFocused());
    EXPECT_TRUE(word.isFocused());
}

TEST_F(ControlsTest, InputFieldTypesEditsSelectsAndSubmits) {
    InputField& field = Make<InputField>("field", {100, 100, 200, 30});
    Text& text = screen.Add<Text>("text", {10, 0, 180, 30}, &field.transform());
    Text& hint = screen.Add<Text>("hint", {10, 0, 180, 30}, &field.transform());
    text.raycastTarget = hint.raycastTarget = false;
    field.textComponent = &text;
    field.placeholder = &hint;
    field.characterLimit = 8;
    std::vector<std::string> changes, ends;
    field.onValueChanged.Add([&](const std::string& now) { changes.push_back(now); });
    field.onEndEdit.Add([&](const std::string& now) { ends.push_back(now); });
    Frame();
    hands.Type("lost");
    Frame();
    EXPECT_EQ(field.text(), "") << "the field doesn't have the focus yet";
    Click({200, 110});
    EXPECT_TRUE(field.isFocused() && Input::typing());
    Input::StopTyping();  // The player closes the on-screen keyboard.
    Click({200, 110});
    EXPECT_TRUE(field.isFocused() && Input::typing()) << "a tap brings the keyboard back";
    hands.Type("<b>你好");
    Frame();
    EXPECT_EQ(text.text(), "<b>你好");
    EXPECT_EQ(text.layout().characters.size(), 5u) << "tags are shown as typed";
    EXPECT_FALSE(hint.enabled());
    hands.Strike(SDLK_LEFT);
    hands.Strike(SDLK_BACKSPACE);
    Frame();
    EXPECT_EQ(field.text(), "<b>好");
    EXPECT_EQ(field.caretPosition(), 3);
    const auto* marks = field.sceneObject().GetComponentInChildren<InputMarks>();
    ASSERT_TRUE(marks);
    EXPECT_NEAR(marks->transform().TransformPoint({marks->caret.x, 0, 0}).x, 110 + text.layout().characters[3].x, 0.01f)
        << "the caret stands before the third character";
    hands.Type("123456");
    Frame();
    EXPECT_EQ(field.text(), "<b>1234好") << "text beyond the limit is dropped";

    // While an input method composes characters, they are shown in place, and its keys don't edit the text.
    hands.Compose("ni hao");
    hands.Strike(SDLK_BACKSPACE);
    Frame();
    EXPECT_EQ(text.text(), "<b>1234ni hao好");
    EXPECT_EQ(field.text(), "<b>1234好");
    hands.Compose("");
    hands.Strike(SDLK_RETURN);
    Frame();
    EXPECT_EQ(text.text(), "<b>1234好");
    EXPECT_TRUE(field.isFocused());

    hands.Key(SDLK_LCTRL, true);
    hands.Strike(SDLK_a);
    hands.Strike(SDLK_x);
    Frame();
    EXPECT_EQ(std::exchange(DeviceInfo::clipboard, "a\r\n\tb\r\n"), "<b>1234好");
    hands.Strike(SDLK_v);
    Frame();
    EXPECT_EQ(field.text(), "a b") << "words of different lines stay apart, and line ends at the edges vanish";
    DeviceInfo::clipboard.clear();
    hands.Strike(SDLK_a);
    hands.Strike(SDLK_v);
    Frame();
    EXPECT_EQ(field.text(), "a b") << "an empty clipboard pastes nothing";
    DeviceInfo::readSystemClipboard = [] { return std::string("<b>1234好"); };  // copied in another program meanwhile
    hands.Strike(SDLK_a);
    hands.Strike(SDLK_v);
    hands.Strike(SDLK_v);
    hands.Key(SDLK_LCTRL, false);
    Frame();
    DeviceInfo::readSystemClipboard = nullptr;
    DeviceInfo::clipboard.clear();
    EXPECT_EQ(field.text(), "<b>1234好");
    EXPECT_TRUE(ends.empty());
    hands.Strike(SDLK_RETURN);
    Frame();
    EXPECT_THAT(ends, testing::ElementsAre("<b>1234好"));
    EXPECT_FALSE(field.isFocused());
    EXPECT_TRUE(Input::keysAreTyped()) << "the key that ended the input still counts as typed";
    EXPECT_EQ(EventSystem::current()->selected(), nullptr)
        << "the field is deselected, so the next key is for the game";
    Frame();
    EXPECT_FALSE(Input::keysAreTyped());

    field.Select();
    hands.Strike(SDLK_RETURN);  // The Return key starts a new input.
    Frame();
    EXPECT_TRUE(field.isFocused());
    hands.Type("x");
    Frame();
    EXPECT_EQ(field.text(), "x") << "the whole text was selected";
    hands.Strike(SDLK_ESCAPE);
    Frame();
    EXPECT_EQ(field.text(), "<b>1234好") << "Escape restores the old text";
    Click({200, 110});
    hands.PointTo({700, 500});
    hands.Press(SDL_BUTTON_RIGHT);
    Frame();
    hands.Release(SDL_BUTTON_RIGHT);
    EXPECT_TRUE(field.isFocused()) << "the right mouse button turns the view while the user types";
    Click({700, 500});
    EXPECT_FALSE(field.isFocused()) << "a click elsewhere ends the input";
    const size_t before = changes.size();
    field.SetText("from code, and too long");
    EXPECT_EQ(field.text(), "from cod");
    EXPECT_EQ(changes.size(), before + 1);

    // The caret of an empty field stands where its first letter will be.
    text.SetAlignment(TextAnchor::MiddleCenter);
    field.SetText("");
    Click({200, 110});
    Frame();
    EXPECT_EQ(marks->caret.x, 90);
    field.SetText("x");
    for (const auto& [anchor, above] : {std::pair(TextAnchor::UpperCenter, 0.0f),
                                        {TextAnchor::LowerCenter, 1.0f},
                                        {TextAnchor::MiddleCenter, 0.5f}}) {
        text.SetAlignment(anchor);
        Frame();
        const Rect area = text.rectTransform().rect();
        EXPECT_NEAR(area.yMax() - marks->caret.yMax(), (area.height - marks->caret.height) * above, 0.01f);
        EXPECT_LT(marks->caret.height, area.height - 5);
    }
    field.SetText("");
    field.DeactivateInputField();

    // Events of one slow frame apply in order, up to Return.
    std::string sent;
    field.onSubmit.Add([&](const std::string& line) { sent = line; });
    field.ActivateInputField();
    Frame();
    hands.Type("helo");
    hands.Strike(SDLK_BACKSPACE);
    hands.Type("lo");
    hands.Strike(SDLK_RETURN);
    hands.Type("wasd");
    Frame();
    EXPECT_EQ(field.text(), "hello");
    EXPECT_EQ(ends.back() + sent, "hellohello");
    field.ActivateInputField();
    field.DeactivateInputField();
    EXPECT_EQ(std::exchange(sent, ""), "hello") << "ending the input without Return submits nothing";

    // Another field can take over the event handlers.
    InputField& other = Make<InputField>("other", {100, 200, 200, 30});
    other.onValueChanged = field.onValueChanged;
    other.SetText("hi");
    EXPECT_EQ(changes.back(), "hi");
    EXPECT_EQ(Instantiate(other).text(), "hi");
}

TEST_F(ControlsTest, HebrewIsTypedToTheLeft) {
    InputField& field = Make<InputField>("field", {100, 100, 200, 30});
    Text& text = screen.Add<Text>("text", {10, 0, 180, 30}, &field.transform());
    text.raycastTarget = false;
    field.textComponent = &text;
    Frame();
    field.ActivateInputField();
    Frame();
    hands.Type("אבג");
    Frame();
    const auto* marks = field.sceneObject().GetComponentInChildren<InputMarks>();
    const float left = text.rectTransform().rect().x;
    EXPECT_NEAR(marks->caret.x, left, 0.01f) << "left of the last letter";
    field.SelectAll();
    EXPECT_NEAR(marks->selection.x, left, 0.01f);
    EXPECT_NEAR(marks->selection.width, text.preferredWidth(), 0.01f);
    Click({200, 110});
    EXPECT_EQ(field.caretPosition(), 0);
    Click({111, 110});
    EXPECT_EQ(field.caretPosition(), 3);
    field.SetText("ab אב cd");
    Frame();
    Click({299, 110});
    EXPECT_EQ(field.caretPosition(), 8) << "behind the last word";
    field.SetText("");
    for (int word = 0; word < 8; ++word) hands.Type("אבגדה ");
    Frame();
    EXPECT_EQ(text.layout().lines.size(), 1u) << "a long text scrolls";
    EXPECT_THAT(text.text(), testing::EndsWith("דה "));
}

TEST_F(ControlsTest, ClickKeepsWhatIsStillComposed) {
    InputField& field = Make<InputField>("field", {100, 100, 200, 30});
    Text& text = screen.Add<Text>("text", {0, 0, 200, 30}, &field.transform());
    text.raycastTarget = false;
    field.textComponent = &text;
    field.SetText("Anna");
    Frame();
    Click({200, 110});  // selects the whole text
    hands.Compose("小明");
    Frame();
    Click({700, 500});
    EXPECT_EQ(field.text(), "小明") << "this is what the field has shown";
    field.ActivateInputField();
    Frame();
    hands.Strike(SDLK_END);
    Frame();
    hands.Compose("你好");
    Frame();
    Click({101, 110});
    EXPECT_TRUE(field.isFocused() && Input::typing());
    hands.Type("王");
    Frame();
    EXPECT_EQ(field.text(), "王小明你好") << "only the caret has moved";
    field.DeactivateInputField();
}

struct WordsTest : ControlsTest {
    InputField& field = Make<InputField>("field", {100, 100, 200, 30});
    Text& text = screen.Add<Text>("text", {0, 0, 200, 30}, &field.transform());

    WordsTest() {
        text.raycastTarget = false;
        field.textComponent = &text;
        Frame();
        field.ActivateInputField();
        Frame();
    }
    // Returns the distance of the caret from the left edge of the text.
    float Caret() const {
        return field.sceneObject().GetComponentInChildren<InputMarks>()->caret.x - text.rectTransform().rect().x;
    }
    std::string Selected() const {
        const size_t start = size_t(field.selectionStart()), end = size_t(field.selectionEnd());
        return ToUtf8(ToUtf32(field.text()).substr(start, end - start));
    }
};

// Korean and Japanese input methods also report their text when typing starts again, a long text in several pieces.
TEST_F(WordsTest, WordThatAClickHasCompletedIsWrittenOnce) {
    hands.Type("안");
    hands.Compose("녕하세요");
    Frame();
    Click({700, 500});
    Click({200, 110});  // selects the whole text
    hands.Compose("");
    hands.Type("녕하");
    hands.Type("세요");
    Frame();
    EXPECT_EQ(field.text(), "안녕하세요");

    // Chinese ones report nothing, and the next text is typed.
    hands.Strike(SDLK_END);
    Frame();
    for (const bool typedByKey : {true, false}) {
        hands.Compose("a");
        Frame(1);  // so that the click doesn't become a double click
        Click({290, 110});
        if (typedByKey) hands.Strike(SDLK_a);
        if (!typedByKey) hands.Compose("a");
        hands.Type("a");
        Frame();
    }
    EXPECT_EQ(field.text(), "안녕하세요aaaa");
}

TEST_F(WordsTest, TextStaysVisibleWhenItGetsShorter) {
    for (int i = 0; i < 6; ++i) hands.Type("0123456789");
    Frame();
    EXPECT_LT(text.text().size(), field.text().size());
    for (int i = 0; i < 48; ++i) hands.Strike(SDLK_BACKSPACE);
    Frame();
    EXPECT_EQ(text.text(), "012345678901");
}

TEST_F(WordsTest, ArabicStaysOnOneLineWhenAJoinedLetterIsScrolledOut) {
    for (int i = 0; i < 60; ++i) {
        hands.Type("لا");
        Frame();
        ASSERT_EQ(text.layout().lines.size(), 1u) << text.text();
    }
}

// As in a window that is just unfolding.
TEST_F(WordsTest, FieldWithoutRoomShowsNothingAndWorks) {
    hands.Type("hello");
    for (const float width : {0.0f, -20.0f}) {
        text.rectTransform().SetSizeDelta({width, 30});
        hands.Type("!");
        Frame();
        EXPECT_EQ(text.text(), "") << width;
    }
    EXPECT_EQ(field.text(), "hello!!");
}

TEST_F(WordsTest, ControlKeyMovesAndDeletesByWords) {
    hands.Type("Don't wait, 你好 friend");
    hands.Key(SDLK_LCTRL, true);
    std::vector<int> stops;
    for (int key : {SDLK_LEFT, SDLK_RIGHT}) {
        for (int i = 0; i < 7; ++i) {
            hands.Strike(key);
            Frame();
            stops.push_back(field.caretPosition());
        }
    }
    EXPECT_THAT(stops, testing::ElementsAre(15, 13, 12, 10, 6, 0, 0, 5, 10, 11, 13, 14, 21, 21));
    hands.Strike(SDLK_BACKSPACE);
    hands.Strike(SDLK_BACKSPACE);
    Frame();
    EXPECT_EQ(field.text(), "Don't wait, 你");
    hands.Strike(SDLK_HOME);
    hands.Strike(SDLK_DELETE);
    Frame();
    EXPECT_EQ(field.text(), " wait, 你");
}

// "ff" and "fi" are drawn as a single glyph, and the last letter of "café" as two characters.
TEST_F(WordsTest, CaretStandsBetweenAllLetters) {
    const Strong<Font> font = Font::Load({"/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf"});
    text.SetFont(font.get());
    struct Case {
        const char* written;
        std::vector<int> places;  // of the caret, from left to right
    };
    for (const auto& [written, places] :
         {Case{"off ", {0, 1, 2, 3, 4}}, {"wifi ", {0, 1, 2, 3, 4, 5}}, {"e\u0301 ", {0, 2, 3}}}) {
        field.SetText(written);
        field.SetCaretPosition(0);
        std::vector<float> edges;
        for (const int place : places) {
            field.SetCaretPosition(place);
            edges.push_back(Caret());
        }
        for (size_t i = 1; i < places.size(); ++i) {
            EXPECT_GT(edges[i], edges[i - 1] + 2) << written << i;
            Frame(1);  // so that the clicks don't become double clicks
            Click({100 + std::round(edges[i] - 1), 110});
            EXPECT_EQ(field.caretPosition(), places[i]) << written;
        }
        for (size_t i = places.size() - 1; i-- > 0;) {
            hands.Strike(SDLK_LEFT);
            Frame();
            EXPECT_EQ(field.caretPosition(), places[i]) << written;
        }
        hands.Strike(SDLK_RIGHT);
        Frame();
        EXPECT_EQ(field.caretPosition(), places[1]) << written;
        hands.Strike(SDLK_HOME);
        hands.Strike(SDLK_DELETE);
        Frame();
        EXPECT_EQ(field.text(), ToUtf8(ToUtf32(written).substr(size_t(places[1]))));
    }
}

TEST_F(WordsTest, CaretFollowsHebrewWithEnglishWords) {
    for (const std::string written : {"אב cd הו", "ab גד ef", "אב 12 ab", "ab אב"}) {
        field.SetText(written);
        for (int x = 0; x < 100; ++x) {
            Frame(1);
            Click({100 + float(x), 110});
            const float end = std::min(float(x), text.preferredWidth());
            if (field.caretPosition() < int(ToUtf32(written).size()))
                ASSERT_NEAR(Caret(), end, 8) << written << ": the caret stands where the player has clicked";
        }
        hands.Strike(SDLK_HOME);
        Frame();
        // In the direction of the line, the arrow keys reach its end. Their first steps are visible.
        const bool isHebrew = Caret() > 1;
        const int onward = isHebrew ? SDLK_LEFT : SDLK_RIGHT, back = isHebrew ? SDLK_RIGHT : SDLK_LEFT;
        const float start = Caret();
        hands.Strike(onward);
        Frame();
        EXPECT_EQ(Caret() < start, isHebrew) << written;
        for (int i = 1; i < int(ToUtf32(written).size()); ++i) hands.Strike(onward);
        Frame();
        EXPECT_EQ(field.caretPosition(), int(ToUtf32(written).size())) << written;
        hands.Strike(back);
        Frame();
        EXPECT_EQ(field.caretPosition(), int(ToUtf32(written).size()) - 1) << written;
    }
}

TEST_F(WordsTest, ScrolledHebrewKeepsItsDirection) {
    for (int i = 0; i < 20; ++i) {
        hands.Type(i % 2 ? "hello " : "אבגד ");
        Frame();
        if (i % 2) continue;
        const TextLayout& layout = text.layout();
        EXPECT_LT(layout.Left(layout.characters.back()), 1) << "the end of the line is at the left: " << text.text();
        EXPECT_LT(Caret(), 1);
    }
}

TEST_F(WordsTest, DoubleClickSelectsAWord) {
    field.SetText("one two, 你好 ");
    Frame();
    const auto doubleClick = [&](float character) {
        const TextCharacter& at = text.layout().characters[size_t(character)];
        const float x = 100 + text.layout().Left(at) + at.width * (character - std::floor(character));
        Frame(1);
        Click({x, 110});
        Click({x, 110});
        return Selected();
    };
    EXPECT_EQ(doubleClick(0.2f), "one");
    EXPECT_EQ(doubleClick(2.8f), "one") << "the right half of the last letter belongs to the word, too";
    EXPECT_EQ(doubleClick(3.5f), "one") << "a space selects the word before it";
    EXPECT_EQ(doubleClick(4.2f), "two");
    EXPECT_EQ(doubleClick(9.5f), "你");
    EXPECT_EQ(doubleClick(11.9f), "好");
    field.SetText("");
    Frame(1);
    Click({150, 110});
    Click({150, 110});
    EXPECT_EQ(Selected(), "");
}

TEST_F(WordsTest, DragAfterAClickSelectsWhatItCrossed) {
    field.SetText("one two three");
    Frame(1);
    const auto before = [&](size_t character) {
        return Vec2{100 + text.layout().Left(text.layout().characters[character]) + 1, 110};
    };
    const Vec2 from = before(0), to = before(10);
    Click(from);
    hands.Press();
    Frame();
    hands.PointTo(to);
    Frame();
    hands.Release();
    Frame();
    EXPECT_EQ(Selected(), "one two th");
}

TEST_F(ControlsTest, DropdownOpensItsListAndReportsTheChoice) {
    Dropdown& dropdown = Make<Dropdown>("dropdown", {100, 400, 200, 30});
    Text& caption = screen.Add<Text>("caption", {0, 0, 200, 30}, &dropdown.transform());
    caption.raycastTarget = false;
    dropdown.captionText = &caption;
    UIImage& list = screen.Add<UIImage>("template", {0, -120, 200, 120}, &dropdown.transform());
    list.rectTransform().SetAnchors({0, 0}, {1, 0});  // The list is as wide as the dropdown's button.
    list.rectTransform().SetSizeDelta({0, 120});
    VerticalLayoutGroup& rows = list.sceneObject().AddComponent<VerticalLayoutGroup>();
    rows.childControlHeight = false;
    rows.childForceExpandWidth = true;
    Toggle& item = Make<Toggle>("item", {0, 0, 200, 30}, &list.transform());
    Text& label = screen.Add<Text>("label", {0, 0, 200, 30}, &item.transform());
    label.raycastTarget = false;
    dropdown.itemText = &label;
    dropdown.listTemplate = &list.rectTransform();
    list.sceneObject().SetActive(false);
    dropdown.AddOptions({"low", "middle", "high"});
    int chosen = -1;
    dropdown.onValueChanged.Add([&](int value) { chosen = value; });
    EXPECT_EQ(caption.text(), "low");
    Frame();
    Click({150, 410});
    ASSERT_TRUE(dropdown.isOpen());
    Frame();
    EXPECT_EQ(RectTransform::Of(*SceneObject::Find("Dropdown List")).size(), Vec2(200, 120));
    Click({150, 400 - 75});  // Clicks on the third row.
    EXPECT_EQ(chosen, 2);
    EXPECT_EQ(caption.text(), "high");
    EXPECT_FALSE(dropdown.isOpen());
    Click({150, 410});
    Click({700, 50});
    EXPECT_FALSE(dropdown.isOpen()) << "a touch beside the list closes it";
    EXPECT_EQ(chosen, 2);
}

TEST_F(ControlsTest, DropdownListLiesInFrontAndFollowsItsButton) {
    UIImage& window = screen.Add<UIImage>("window", {0, 0, 800, 600});
    Canvas& sorted = window.sceneObject().AddComponent<Canvas>();
    sorted.SetOverrideSorting(true);
    sorted.SetSortingOrder(10);
    window.sceneObject().AddComponent<GraphicRaycaster>();
    Dropdown& dropdown = Make<Dropdown>("dropdown", {100, 400, 200, 30}, &window.transform());
    UIImage& list = screen.Add<UIImage>("template", {0, -60, 200, 60}, &dropdown.transform());
    list.SetColor(Color::red);
    Make<Toggle>("item", {0, 30, 200, 30}, &list.transform()).GetComponent<UIImage>()->SetColor(Color::clear);
    dropdown.listTemplate = &list.rectTransform();
    dropdown.AddOptions({"one"});
    list.sceneObject().SetActive(false);
    Frame();
    dropdown.Open();
    Frame();
    const RectTransform& shown = RectTransform::Of(*SceneObject::Find("Dropdown List"));
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(150, 345), Color::red));
    EXPECT_EQ(shown.position(), list.transform().position());
    RectTransform::Of(dropdown.sceneObject()).SetAnchoredPosition({400, 300});
    Frame();
    EXPECT_EQ(shown.position(), list.transform().position());
    Click({450, 285});
    EXPECT_FALSE(dropdown.isOpen()) << "touching an entry closes the list";
}

TEST_F(ControlsTest, ControlsWorkWithPartsAssignedAfterTheirCreation) {
    const auto part = [&](const char* name, Component& of) -> UIImage& {
        return screen.Add<UIImage>(name, {0, 0, 100, 100}, &of.transform());
    };
    Slider& slider = Make<Slider>("slider", {0, 0, 100, 100});
    slider.SetValue(0.25f);
    Toggle& toggle = Make<Toggle>("toggle", {100, 0, 100, 100});
    toggle.SetIsOn(false);
    ScrollRect& scroll = Make<ScrollRect>("scroll", {200, 0, 100, 100});
    scroll.content = &part("content", scroll).rectTransform();
    scroll.content->SetSizeDelta({100, 400});
    Scrollbar& bar = Make<Scrollbar>("bar", {300, 0, 10, 100});
    OnScreenStick& stick = Make<OnScreenStick>("stick", {400, 0, 100, 100});
    InputField& field = Make<InputField>("field", {500, 0, 100, 100});
    field.SetText("a");
    Dropdown& choice = Make<Dropdown>("choice", {600, 0, 100, 100});
    choice.AddOptions({"b"});
    Frame();

    UIImage &fill = part("fill", slider), &tick = part("tick", toggle), &handle = part("handle", bar),
            &base = part("base", stick);
    slider.fillRect = &fill.rectTransform();
    toggle.graphic = &tick;
    scroll.verticalScrollbar = &bar;
    bar.handleRect = &handle.rectTransform();
    stick.base = &base.rectTransform();
    Text &typed = screen.Add<Text>("typed", {0, 0, 100, 100}, &field.transform()),
         &hint = screen.Add<Text>("hint", {0, 0, 100, 100}, &field.transform()),
         &caption = screen.Add<Text>("caption", {0, 0, 100, 100}, &choice.transform());
    field.textComponent = &typed;
    field.placeholder = &hint;
    choice.captionText = &caption;
    Frame();
    EXPECT_EQ(typed.text() + caption.text(), "ab");
    EXPECT_FALSE(hint.enabled());
    EXPECT_EQ(fill.rectTransform().anchorMax(), Vec2(0.25f, 1));
    EXPECT_EQ(tick.tint().a, 0);
    EXPECT_EQ(bar.size(), 0.25f);
    EXPECT_EQ(handle.rectTransform().anchorMax().x, bar.size());
    EXPECT_EQ(base.rectTransform().localScale(), Vec3::zero) << "the stick is hidden until it is touched";
    bar.SetValue(1);
    EXPECT_FLOAT_EQ(scroll.Normalized(1), 1);
}

TEST_F(ControlsTest, TabChosenWhileItsWindowWasClosedStaysChosen) {
    for (const bool wasOpen : {false, true}) {
        SceneObject& window = SceneObject::Create("window", &screen.canvas->transform());
        ToggleGroup& group = window.AddComponent<ToggleGroup>();
        std::vector<Toggle*> tabs;
        const auto make = [&] {
            for (int i = 0; i < 3; ++i) {
                tabs.push_back(&Make<Toggle>("tab", {float(i) * 100, 0, 90, 90}, &window.transform()));
                tabs.back()->SetIsOn(i == 1);
                tabs.back()->SetGroup(&group);
            }
        };
        if (wasOpen) make();
        window.SetActive(false);
        if (!wasOpen) make();
        const auto on = [&] { return std::ranges::count_if(tabs, &Toggle::isOn); };
        tabs[0]->SetIsOn(true);
        EXPECT_EQ(on(), 1) << "also while the window is closed";
        window.SetActive(true);
        Frame();
        EXPECT_THAT(group.activeToggles(), testing::ElementsAre(tabs[0])) << wasOpen;
        tabs[2]->SetIsOn(true);
        EXPECT_THAT(group.activeToggles(), testing::ElementsAre(tabs[2])) << wasOpen;
        window.SetActive(false);
        tabs[0]->SetIsOn(true);
        tabs[2]->SetIsOn(true);
        EXPECT_EQ(on(), 1);
        window.SetActive(true);
        EXPECT_THAT(group.activeToggles(), testing::ElementsAre(tabs[2])) << "the last choice counts";
        DestroyImmediate(window);
    }
}

TEST_F(ControlsTest, PressedButtonThatIsDisabledGetsItsSpriteBack) {
    Button& button = Make<Button>("button", {0, 0, 100, 100});
    UIImage& image = *button.GetComponent<UIImage>();
    const Strong<Sprite> pressed = Sprite::Make(&Texture::white(), {0, 0, 1, 1});
    button.transition = Transition::SpriteSwap;
    button.spriteState.pressedSprite = pressed;
    Frame();
    hands.PointTo({50, 50});
    hands.Press();
    Frame();
    ASSERT_EQ(image.overrideSprite(), pressed.get());
    button.SetEnabled(false);
    EXPECT_EQ(image.overrideSprite(), nullptr);
}

TEST_F(ControlsTest, OnScreenStickReportsItsDirection) {
    OnScreenStick& stick = Make<OnScreenStick>("Joystick", {0, 0, 400, 600});
    UIImage& base = screen.Add<UIImage>("base", {100, 100, 160, 160}, &stick.transform());
    base.rectTransform().SetPivot({0.5f, 0.5f});
    UIImage& thumb = screen.Add<UIImage>("thumb", {80, 80, 40, 40}, &base.transform());
    base.raycastTarget = thumb.raycastTarget = false;
    thumb.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    stick.base = &base.rectTransform();
    stick.thumb = &thumb.rectTransform();
    stick.SetEnabled(false);
    stick.SetEnabled(true);
    std::vector<std::string> heard;
    stick.onMoveStart.Add([&] { heard.push_back("start"); });
    stick.onMove.Add([&](Vec2 way) { heard.push_back(fmt::format("{:.2f} {:.2f}", way.x, way.y)); });
    stick.onMoveEnd.Add([&] { heard.push_back("end"); });
    Frame();
    const float idle = OnScreenStick::idleTimestamp();
    EXPECT_GT(idle, 0);
    EXPECT_EQ(base.transform().localScale().x, 0) << "the stick is hidden until it is touched";
    hands.Touch(0, {200, 200});
    Frame();
    EXPECT_EQ(base.transform().localScale().x, 1);
    EXPECT_LT(Distance(base.transform().position(), Vec3(200, 200, 0)), 0.01f) << "the stick appears under the finger";
    hands.Move(0, {240, 200});
    Frame();
    Frame();
    hands.Move(0, {200, 500});
    Frame();
    hands.Lift(0);
    Frame();
    EXPECT_THAT(heard, testing::ElementsAre("start", "0.00 0.00", "0.50 0.00", "0.50 0.00", "0.00 1.00", "end"));
    EXPECT_EQ(OnScreenStick::idleTimestamp(), idle);
    base.rectTransform().SetAnchoredPosition({300, 200});
    hands.Touch(0, {200, 200});
    Frame();
    hands.Lift(0);
    Frame();
    EXPECT_EQ(base.rectTransform().anchoredPosition(), Vec2(300, 200)) << "a script has moved the stick";
}

}  // namespace
}  // namespace engine
