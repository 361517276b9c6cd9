#include "client/app/AppTypes.h"
#include "client/app/LoadingScript.h"
#include "client/app/MapLoadingScreen.h"
#include "client/app/StartTrouble.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/render/Render.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/text/Text.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

struct LoadingTest : testing::Test {
    TestWorld world;
    Slider* bar = nullptr;
    Text* message = nullptr;
    Ref<SceneObject> screen;
    LoadingScript* loading = nullptr;

    LoadingTest() {
        RegisterAppTypes();
        RegisterInterfaceTypes();
        screen = &SceneObject::Create("loading");
        bar = &screen->AddComponent<Slider>();
        message = &screen->AddComponent<Text>();
        loading = &screen->AddComponent<LoadingScript>([&](LoadingScript& made) {
            made.SetEnabled(false);
            made.m_LoadingProgress = bar;
            made.m_LoadingText = message;
        });
    }
    ~LoadingTest() {
        MsgDispatcher::Instance().OnDestroy();
        world.TakeComplaints();
    }
};

}  // namespace

TEST_F(LoadingTest, FailedStartShowsTheErrorMessage) {
    screen->AddComponent<StartTrouble>();
    auto shown = [] { return SceneObject::Find("Trouble/Message"); };
    LogError("a file is missing");
    EXPECT_FALSE(shown()) << "an error in the log alone doesn't stop the start";
    LogException(FileError("the disk is full"), "installer");
    ASSERT_TRUE(shown());
    EXPECT_THAT(shown()->GetComponent<Text>()->text(), HasSubstr("the disk is full"));
}

TEST_F(LoadingTest, ProgressBarReachesItsTarget) {
    loading->OnLoadingProgress(50, 100, "half");
    EXPECT_EQ(bar->value(), 0);
    for (int i = 0; i < 70; ++i) loading->FixedUpdate();
    EXPECT_FLOAT_EQ(bar->value(), 0.5f);
    EXPECT_EQ(message->text(), "half");
    loading->isProgressAnimation = false;
    loading->OnLoadingProgress(100, 100, "end");
    EXPECT_FLOAT_EQ(bar->value(), 1);
}

TEST_F(LoadingTest, ProgressBarContinuesFromTheScriptsProgressUnlessNearlyFull) {
    for (const auto& [left, next] : {std::pair(0.3f, 0.31f), {0.94f, 0.94f}, {0.95f, 0.01f}, {1.0f, 0.01f}}) {
        bar->SetValue(left);
        loading->Start();
        loading->OnLoadingProgress(50, 100, "half");
        loading->FixedUpdate();
        EXPECT_FLOAT_EQ(bar->value(), next) << left;
    }
}

TEST_F(LoadingTest, LoadingScreenFadesOnlyAfterTheMapWasDrawn) {
    SceneObject& closed = SceneObject::Create("map loading");
    closed.AddComponent<MapLoadingScreen>();
    auto opacity = [&] { return closed.GetOrAddComponent<CanvasGroup>().alpha(); };
    world.Frame(0.04f);
    EXPECT_EQ(Render::covers, 1);
    MsgDispatcher::SendMessage(GlobalEventType::UILOADING_PROGRESS, {-1.0f, std::string()});
    EXPECT_EQ(Render::covers, 0);
    world.Frame(0.04f);
    EXPECT_EQ(opacity(), 1) << "the screen must stay until the cameras have drawn a frame";
    world.Frame(0.04f);
    EXPECT_LT(opacity(), 1);
}

}  // namespace client
