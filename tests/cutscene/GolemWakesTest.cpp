// Plays the sample's own cut-scene from its files: it introduces the boss and can be skipped with a tap.
#include "engine/content/Template.h"
#include "engine/files/Files.h"
#include "engine/ui/Interface.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/video/VideoPlayer.h"
#include "tests/cutscene/CutsceneWorld.h"
#include "tests/engine/input/Hands.h"

namespace client {
namespace {

using testing::Contains;
using testing::HasSubstr;

struct GolemWakesTest : testing::Test {
    CutsceneWorld world;
    Hands hands;
    Ref<Director> director;

    GolemWakesTest() {
        Input::Install(world);
        InstallInterface(world);
        SceneObject::Create("events").AddComponent<EventSystem>();
        auto read = [](const char* kind) {
            const std::string file = fmt::format("sample/content/map/meadow.ab/GolemWakes.{}.json", kind);
            // This clip is in another bundle, which the test doesn't load.
            return ReplaceAll(ReadTextFile(file), R"("@actor/golem.ab:Strike")", "null");
        };
        Bundle* bundle = Bundle::Open(PackBundle("golem.ab", {{"GolemWakes", "template", read("template")},
                                                              {"GolemWakes", "data", read("data"), "engine.CutScene"}}),
                                      "golem.ab");
        director = Instantiate(*bundle->Load<engine::Template>("GolemWakes")).GetComponent<Director>();
    }
    ~GolemWakesTest() { Input::Reset(); }
    // Plays the cut-scene up to this time. No creature has a model here, so this also tests that the cut-scene doesn't
    // wait for models forever.
    void Watch(double until) {
        for (int i = 0; i < 100 && director->time() < until; ++i) world.Frame(0.1f);
        EXPECT_GE(director->time(), until);
    }
};

TEST_F(GolemWakesTest, CutScenePlaysToItsEndOrIsSkipped) {
    Camera& own = *director->sceneObject().GetComponentInChildren<Camera>(true);
    for (bool skipped : {false, true}) {
        TimelineManager::StartWithTag("GolemWakes(Clone)");
        Watch(0.6);
        world.Frame(float(Time::longestFrame));
        EXPECT_FALSE(own.enabled()) << "must wait for the video that hides the golem, even on a slow phone";
        Watch(3);
        EXPECT_TRUE(own.enabled());
        EXPECT_FALSE(world.eye->enabled());
        EXPECT_THAT(world.TakeCalls(), Contains("Story.Say 1"));
        if (skipped) {
            world.scripts.Run("function onCall() TimelineManager.Stop('GolemWakes(Clone)') end");
            hands.Touch(0, {1280 - 84, 720 - 39});
            world.Frame(0.02f);
            hands.Lift(0);
            world.Frame(0.02f);
            EXPECT_THAT(world.TakeCalls(), Contains("Story.Skip"));
        } else {
            world.Frames(80, 0.1f);
        }
        EXPECT_FALSE(director->isPlaying());
        EXPECT_FALSE(own.enabled());
        EXPECT_TRUE(world.eye->enabled());
        EXPECT_FALSE(world.hero->IsModelHiddenBy(-1));
    }
    for (const std::string& complaint : world.TakeComplaints())
        EXPECT_THAT(complaint, testing::AnyOf(HasSubstr("film"), HasSubstr("body"), HasSubstr("LoadMainAsset")));
}

TEST_F(GolemWakesTest, FilmFillsEveryScreenInItsOwnProportions) {
    const auto& film =
        RectTransform::Of(director->sceneObject().GetComponentInChildren<VideoPlayer>(true)->sceneObject());
    for (const auto& [width, height] : {std::pair(1280, 720), {2400, 1080}, {1024, 768}}) {
        Render::SetResolution(width, height);
        world.Frames(2);
        const Vec3 size = film.worldCorners()[2] - film.worldCorners()[0];
        EXPECT_NEAR(size.x / size.y, 16 / 9.0f, 0.01f);
        EXPECT_NEAR(std::min(size.x / float(width), size.y / float(height)), 1, 0.01f);
    }
    Render::SetResolution(0, 0);
}

}  // namespace
}  // namespace client
