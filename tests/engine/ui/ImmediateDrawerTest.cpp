// Debug panels drawn by immediate calls and operated by touches and mouse events of the window.
#include "engine/ui/immediate/ImmediateDrawer.h"

#include "engine/ui/controls/Button.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

// A panel with one control of each tested kind. OnGUI passes each value in and stores what comes
// back, so tests can both read and set the state between frames; presses are noted in done.
struct Tools : ImmediateDrawer {
    std::vector<std::string> done;
    std::string written = "a";
    Strong<Texture> red = Texture::From(Image(4, 4, Color::red));
    bool on = false, fails = false;
    int rows = 0, seen = 0;
    Vec2 pushed;

    void OnGUI() override {
        if (Button("once", Rect{100, 10, 80, 30})) done.push_back("once");
        if (HeldButton("held", Rect{200, 10, 80, 30})) done.push_back("held");
        on = Toggle(on, "on", Rect{300, 10, 80, 30});
        written = TextField(written, Rect{400, 10, 200, 30});
        // The color tints whatever is drawn after it, so it is set back to white before the second
        // picture.
        color = Color::green;
        Picture(red.get(), Rect{100, 50, 40, 40});
        color = Color::white;
        Picture(red.get(), Rect{150, 50, 40, 40});
        // Thrown between the pictures and the box, so a test can tell what was drawn before the
        // error from what wasn't.
        if (fails) throw BadArgument("a panel's fault");
        Box("a box", Rect{200, 50, 40, 40});
        // Without rows there is no scroll view, which keeps the other tests free of its objects.
        if (rows == 0) return;
        pushed = BeginScrollView(pushed, Rect{100, 300, 300, 200});
        for (int i = 0; i < rows; ++i)
            if (Button(fmt::format("row {}", i), Vec2{200, 40})) done.push_back(fmt::format("row {}", i));
        EndScrollView();
    }
    BOOST_DESCRIBE_CLASS(Tools, (ImmediateDrawer), (), (), ())
};

struct ImmediateDrawerTest : testing::Test {
    TestScreen screen;
    Hands hands;
    Tools* tools;
    int below = 0;

    // The cover fills the screen with a button that counts the clicks reaching it. Its canvas has
    // a high sorting order, so the panel must lie above even that.
    ImmediateDrawerTest() {
        Input::Install(screen.world);
        Register<Tools>("test.Tools");
        screen.canvas->sceneObject().AddComponent<GraphicRaycaster>();
        screen.canvas->SetSortingOrder(1000);
        UIImage& cover = screen.Add<UIImage>("cover", {0, 0, 800, 600});
        cover.SetColor(Color::blue);
        cover.sceneObject().AddComponent<Button>().onClick.Add([this] { ++below; });
        tools = &SceneObject::Create("tools").AddComponent<Tools>();
        screen.world.Frames(2);
    }
    // Clears the notes first, so the result holds only the presses reported during this frame.
    std::vector<std::string> Frame() {
        tools->done.clear();
        screen.world.Frame(0.02f);
        return tools->done;
    }
    // Takes the distance from the top, while the pointer counts from the bottom. The release is
    // left for the next frame, so a test has to call Frame before it sees the click's effect.
    void Click(float x, float fromTop) {
        hands.PointTo({x, 600 - fromTop});
        hands.Press();
        screen.world.Frame(0.02f);
        hands.Release();
    }
};
using testing::ElementsAre;

TEST_F(ImmediateDrawerTest, ControlsRespondAndBlockWhatLiesBelow) {
    Click(140, 25);
    EXPECT_THAT(Frame(), ElementsAre("once"));
    EXPECT_THAT(Frame(), ElementsAre());
    hands.PointTo({240, 575});
    hands.Press();
    // A held button reports on each frame while it is pressed, unlike the plain one above, which
    // reports once.
    EXPECT_THAT(Frame(), ElementsAre("held"));
    EXPECT_THAT(Frame(), ElementsAre("held"));
    hands.Release();
    Frame();
    EXPECT_THAT(Frame(), ElementsAre());
    Click(340, 25);
    Frame();
    EXPECT_TRUE(tools->on);
    Click(500, 25);
    Frame();
    hands.Type("你好");
    Frame();
    EXPECT_EQ(tools->written, "你好") << "typing replaces the selected text";
    tools->written = "from code";
    Frame();
    // The field was typed into and nothing else clicked since, yet a text set by code must win.
    EXPECT_EQ(tools->written, "from code");
    EXPECT_EQ(below, 0);
    Click(220, 70);  // Boxes and pictures don't block clicks.
    Frame();
    EXPECT_EQ(below, 1);
    tools->SetEnabled(false);
    Frame();
    // The same place as the first click, which the panel had kept from the cover.
    Click(140, 25);
    Frame();
    EXPECT_EQ(below, 2) << "a disabled panel blocks nothing";
}

TEST_F(ImmediateDrawerTest, PanelLiesOverEverythingFromTheUpperLeft) {
    screen.Frame();
    // The picture counts rows from the bottom, so 599 - 70 is row 70 from the top. Red times green
    // is black, and x = 145 lies in the gap between the pictures.
    EXPECT_TRUE(Near(screen.picture.At(120, 599 - 70), Color::black)) << "red, tinted green";
    EXPECT_TRUE(Near(screen.picture.At(170, 599 - 70), Color::red));
    EXPECT_TRUE(Near(screen.picture.At(145, 599 - 70), Color::blue));
    tools->fails = true;
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(170, 599 - 70), Color::red)) << "what was drawn before the error stays";
    // This point lies inside the box that comes after the throw, so the cover shows through.
    EXPECT_TRUE(Near(screen.picture.At(205, 599 - 55), Color::blue));
    EXPECT_THAT(screen.world.TakeComplaints(), ElementsAre(testing::HasSubstr("a panel's fault")));
}

TEST_F(ImmediateDrawerTest, DrawingOutsideOnGUIThrows) {
    // Makes Label callable from the test, without any panel being drawn.
    struct Hasty : ImmediateDrawer {
        using ImmediateDrawer::Label;
    };
    EXPECT_THROW(Hasty::Label("too early"), InvalidOperation);
}

TEST_F(ImmediateDrawerTest, LongListsCreateOnlyVisibleRows) {
    tools->rows = 5000;
    screen.world.Frames(3);
    const size_t objects = screen.world.objectCount();
    // The view is 200 high and shows about five rows, so the count must not grow with the 5000.
    EXPECT_LT(objects, 60u);
    Click(180, 330);
    EXPECT_THAT(Frame(), ElementsAre("row 0"));
    // A row takes 40 and a gap of 4, so this offset puts row 1000 at the upper edge of the view.
    tools->pushed = {0, 44 * 1000};
    Frame();
    Frame();
    EXPECT_EQ(tools->pushed.y, 44 * 1000);
    Click(180, 330);
    EXPECT_THAT(Frame(), ElementsAre("row 1000"));
    hands.Wheel(-5);
    Frame();
    Frame();
    EXPECT_GT(tools->pushed.y, 44 * 1000 + 50);
    // Scrolling far may add a few objects at most, so rows that left the view must not pile up.
    EXPECT_LE(screen.world.objectCount(), objects + 4);
}

}  // namespace
}  // namespace engine
