// The sample scenes with windows and fingers, drawn off screen and used.
#include "engine/input/Gestures.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "sample/scenes/SampleScenes.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

// Loads a sample scene into an off-screen picture and operates it by simulated hands. Interface,
// input and the sample scenes are installed before the scene is loaded, and two frames run before
// a test looks at it.
struct Shown : Picture {
    Hands hands;
    explicit Shown(const std::string& scene, int width = 960, int height = 600) : Picture(width, height) {
        pictureName = scene;
        InstallInterface(world);
        Input::Install(world);
        sample::SampleScenes::Install();
        Scenes::Load(scene);
        Frame(0.04f);
        Frame(0.04f);
    }
    // Converts from the upper left with a fixed height of 600, so it suits only pictures of that
    // height. The press gets a frame of its own before the release.
    void Click(const Vec2& fromUpperLeft) {
        hands.PointTo({fromUpperLeft.x, 600 - fromUpperLeft.y});
        hands.Press();
        world.Frame(0.04f);
        hands.Release();
        Frame(0.04f);
    }
};

TEST(InterfaceScenesTest, Window) {
    Shown scene("window");
    auto* list = SceneObject::FindComponent<RecyclingList>();
    ASSERT_TRUE(list);
    EXPECT_EQ(list->numberOfCells(), 10000);
    // Only the cells near the view may exist, however long the list is.
    EXPECT_LT(list->activeCellViews().size(), 10u);
    // The pointer is placed over the list first, so that the wheel scrolls it.
    scene.hands.PointTo({600, 400});
    scene.hands.Wheel(-20);
    for (int i = 0; i < 5; ++i) scene.Frame(0.04f);
    EXPECT_GT(list->activeCellViews()[0]->dataIndex, 3);

    scene.Click({500, 530});  // the input field
    scene.hands.Type("你好 hello");
    scene.Frame(0.04f);
    scene.Click({850, 530});  // send
    auto* line = SceneObject::Find("Chat line")->GetComponent<TextMeshGraphic>();
    EXPECT_THAT(line->text(), testing::HasSubstr("你好 hello"));
}

TEST(InterfaceScenesTest, Touch) {
    Shown scene("touch", 480, 300);
    Transform& hero = SceneObject::Find("Name")->transform();
    const Vec3 start = hero.position();
    // The test moves no hands here: the scene plays its own touches during 130 * 0.04 = 5.2
    // seconds.
    for (int i = 0; i < 130; ++i) scene.world.Frame(0.04f);
    scene.Frame(0.04f);
    EXPECT_GT(hero.position().x, start.x + 1) << "the stick leads it to the right";
    const std::string notes = SceneObject::Find("Fingers")
                                  ->transform()
                                  .Find("Rich words")
                                  ->sceneObject()
                                  .GetComponent<TextMeshGraphic>()
                                  ->text();
    // The text is compared with its markup, which is why a closing color tag stands within one of
    // the gestures.
    for (const char* gesture : {"tap", "double tap", "swipe</color>  Right", "pinch"})
        EXPECT_THAT(notes, testing::HasSubstr(gesture));
}

}  // namespace
}  // namespace engine
