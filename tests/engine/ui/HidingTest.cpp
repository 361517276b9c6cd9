// Scripts hide windows by scaling them to 0, and flatten elements by a scale of 0 in z.
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

// Keeps width and height, but makes the matrix of the transform singular, so it has no plain
// inverse.
const Vec3 flat{1, 1, 0};

// Scrolls a list of 100 cells, each 40 high, to position 1000 before each test. As 1000 / 40 = 25,
// cell 25 is then the first one in view. The fixture is also the list's source, so the list calls
// back into it for the number, size and view of cells.
struct HidingTest : testing::Test, ListSource {
    TestScreen screen;
    RecyclingList* list;
    ListCell* line;

    HidingTest() {
        ScrollRect& scroll = screen.Add<UIImage>("list", {0, 0, 300, 200}).sceneObject().AddComponent<ScrollRect>();
        scroll.content = &screen.Add<UIImage>("content", {0, 0, 300, 100}, &scroll.transform()).rectTransform();
        line = &screen.Add<ListCell>("line", {0, 0, 300, 40});
        // The line is only the pattern that GetCellView hands to the list, so it is switched off
        // itself.
        line->sceneObject().SetActive(false);
        list = &scroll.sceneObject().AddComponent<RecyclingList>();
        list->SetSource(this);
        list->ReloadData();
        list->SetScrollPosition(1000);
        // These frames run before a test adds its listeners, so events of the setup aren't
        // recorded.
        screen.world.Frames(3);
    }
    int GetNumberOfCells(RecyclingList&) override { return 100; }
    float GetCellViewSize(RecyclingList&, int) override { return 40; }
    ListCell* GetCellView(RecyclingList& from, int, int) override { return from.GetCellView(*line); }
};

TEST_F(HidingTest, HiddenListKeepsItsPositionAndRaisesNoEvents) {
    std::vector<std::string> told;
    list->scrollerScrolled.Add([&](auto, float position) { told.push_back(fmt::format("{}", position)); });
    list->cellViewVisibilityChanged.Add([&](ListCell& cell) { told.push_back(cell.name()); });
    list->scrollRect().onValueChanged.Add([&](Vec2) { told.push_back("value"); });
    const Vec2 before = list->scrollRect().normalizedPosition();
    // Hides the list itself, the canvas and the list's content in turn. Each round ends with
    // Vec3::one, so the next one starts from a visible list.
    for (Transform* hidden :
         {&list->transform(), &screen.canvas->transform(), &list->scrollRect().content->transform()})
        for (const Vec3& scale : {Vec3::zero, flat, Vec3::one}) {
            hidden->SetLocalScale(scale);
            screen.world.Frames(3);
            EXPECT_EQ(list->scrollPosition(), 1000);
            EXPECT_EQ(list->scrollRect().normalizedPosition(), before);
            EXPECT_EQ(list->activeCellViews().front()->dataIndex, 25);
        }
    // Checked after all nine changes of scale, so showing the list again must be as silent as
    // hiding it.
    EXPECT_THAT(told, testing::ElementsAre());
    list->transform().SetLocalScale(Vec3::zero);
    list->JumpToDataIndex(50);
    // No frame runs after the jump, so the cells must be replaced within the call itself.
    EXPECT_EQ(list->activeCellViews().front()->dataIndex, 50) << "a hidden list can be prepared by scripts";
}

TEST_F(HidingTest, TopCanvasOfScaleZeroIsHidden) {
    UIImage& box = screen.Add<UIImage>("box", {400, 0, 100, 100});
    box.SetColor(Color::green);
    screen.canvas->sceneObject().AddComponent<GraphicRaycaster>();
    EventSystem& events = SceneObject::Create("events").AddComponent<EventSystem>();
    // Starts with an empty result on each call and counts a hit on any object at the center of the
    // box's first place.
    auto isMet = [&] {
        std::vector<RaycastResult> met;
        events.RaycastAll({450, 50}, met);
        return !met.empty();
    };
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(450, 50), Color::green) && isMet());
    screen.canvas->transform().SetLocalScale(Vec3::zero);
    screen.Frame();
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(450, 50), Color::black));
    EXPECT_FALSE(isMet());
    // Changes made while the canvas is hidden are visible when it is shown again.
    box.rectTransform().SetAnchoredPosition({500, 0});
    // This image is first added while the scale is 0, so it has never been drawn before the canvas
    // returns.
    UIImage& fresh = screen.Add<UIImage>("fresh", {600, 0, 100, 100});
    fresh.SetColor(Color::red);
    screen.Frame();
    screen.canvas->transform().SetLocalScale(Vec3::one);
    screen.Frame();
    // The box moved from 400 to 500, so its old center is empty and 550 lies inside it; the new
    // image spans 600 to 700.
    EXPECT_TRUE(Near(screen.picture.At(450, 50), Color::black));
    EXPECT_TRUE(Near(screen.picture.At(550, 50), Color::green));
    EXPECT_TRUE(Near(screen.picture.At(650, 50), Color::red));
}

TEST_F(HidingTest, ElementsFlattenedInZAreDrawnAndTouched) {
    screen.canvas->sceneObject().AddComponent<GraphicRaycaster>();
    EventSystem& events = SceneObject::Create("events").AddComponent<EventSystem>();
    RectTransform& window = screen.Add<UIImage>("window", {400, 100, 200, 200}).rectTransform();
    UIImage& box = screen.Add<UIImage>("box", {50, 50, 100, 100}, &window);
    box.SetColor(Color::green);
    // The scales aren't reset, so in the last round canvas, window and box are all flat at once.
    // The box begins at 400 + 50 and 100 + 50, which puts the point (455, 155) just inside its
    // corner.
    for (Transform* each : {&screen.canvas->transform(), static_cast<Transform*>(&window), &box.transform()}) {
        each->SetLocalScale(flat);
        screen.Frame();
        EXPECT_TRUE(Near(screen.picture.At(455, 155), Color::green)) << each->name();
        std::vector<RaycastResult> met;
        events.RaycastAll({455, 155}, met);
        // Both the window and the box are hit, and the box must come first because it lies on top.
        ASSERT_EQ(met.size(), 2u) << each->name();
        EXPECT_EQ(met[0].object, &box.sceneObject());
    }
    // World positions stay correct for children of flattened elements.
    box.transform().SetPosition({430, 130, 0});
    // The window's corner is at (400, 100), so the world position (430, 130) is (30, 30) within
    // it.
    EXPECT_EQ(box.rectTransform().anchoredPosition(), Vec2(30, 30));
    // Moving the box to the canvas and back must keep its world position, although the window it
    // returns to is still flat.
    box.transform().SetParent(&screen.canvas->transform());
    box.transform().SetParent(&window);
    EXPECT_EQ(box.transform().position().xy(), Vec2(430, 130));
    EXPECT_EQ(ScreenPlace::ToLocal(window, {430, 130}, nullptr), Vec2(30, 30));
}

}  // namespace
}  // namespace engine
