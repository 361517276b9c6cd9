#include "client/app/AppTypes.h"
#include "client/app/LoadingScript.h"
#include "client/app/StartSteps.h"
#include "client/app/StartTrouble.h"
#include "client/app/UpdateScript.h"
#include "client/frame/Looper.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/text/Text.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct LoadingTest : testing::Test {
    TestWorld world;
    std::vector<std::string> calls;
    Slider* bar = nullptr;
    Text* message = nullptr;
    Ref<SceneObject> screen;
    LoadingScript* loading = nullptr;

    LoadingTest() {
        RegisterAppTypes();
        RegisterInterfaceTypes();
        AppDataModel::SetAppConfig(PropertiesReader::Load("data_from_bundle:false"));
        Looper::Create().AddLoopAble(MsgDispatcher::Instance());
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
        for (const std::string& step : provided) StartSteps::Remove(step);
        MsgDispatcher::Instance().OnDestroy();
        AppDataModel::Reset();
        world.TakeComplaints();
    }
    void Provide(const std::string& name) {
        provided.push_back(name);
        StartSteps::Provide(name, [this, name] { calls.push_back(name); });
    }
    std::vector<std::string> provided;
};

}  // namespace

TEST_F(LoadingTest, ModulesThenScriptsThenAssets) {
    for (const char* step :
         {"LuaManager::Create", "DataLoader::LoadStartupBundles", "AssetBundleCacheManager::StartLoading",
          "ActorEasyCollider2D::SetHandlers", "EntityDefines::Init", "GameModeManager::OnApplicationLoading"})
        Provide(step);
    bool shaders = false;
    provided.push_back("ShaderManager::LoadShader");
    StartSteps::ProvideSequence("ShaderManager::LoadShader", [&]() -> Sequence {
        static bool* ready;
        ready = &shaders;
        struct Load {
            static Sequence Run() {
                co_await Until([] { return *ready; });
            }
        };
        return Load::Run();
    });
    MsgDispatcher::AddEventListener(GlobalEventType::APPLICATION_EVT_UPDATE_INITUI,
                                    [&](const Variant::List&) { calls.push_back("scripts"); });
    MsgDispatcher::AddEventListener(GlobalEventType::APPLICATION_EVT_CS_INITLOAD_FINISH,
                                    [&](const Variant::List&) { calls.push_back("loaded"); });

    screen->AddComponent<UpdateScript>();
    world.Frames(10);
    EXPECT_THAT(calls, ElementsAre("LuaManager::Create", "scripts"))
        << "without bundles nothing is opened for the start";
    EXPECT_TRUE(SceneObject::Find("[Runtime]GameModeManager"));
    EXPECT_FALSE(loading->enabled());

    calls.clear();
    MsgDispatcher::SendMessage(GlobalEventType::APPLICATION_EVT_LUA_UPDATE_FINISH);
    world.Frames(10);
    EXPECT_THAT(calls, ElementsAre("AssetBundleCacheManager::StartLoading", "EntityDefines::Init"));
    EXPECT_TRUE(screen) << "waits for the shaders";
    shaders = true;
    world.Frames(10);
    EXPECT_THAT(calls, testing::Contains("loaded"));
    EXPECT_FALSE(screen);
}

TEST_F(LoadingTest, StartThatStopsTellsWhy) {
    screen->AddComponent<StartTrouble>();
    auto shown = [] { return SceneObject::Find("Trouble/Message"); };
    LogError("a file is missing");
    EXPECT_FALSE(shown()) << "the start goes on";
    LogException(FileError("the disk is full"), "installer");
    ASSERT_TRUE(shown());
    EXPECT_THAT(shown()->GetComponent<Text>()->text(), HasSubstr("the disk is full"));
}

TEST_F(LoadingTest, BarClimbsToItsTarget) {
    loading->OnLoadingProgress(50, 100, "half");
    EXPECT_EQ(bar->value(), 0);
    for (int i = 0; i < 70; ++i) loading->FixedUpdate();
    EXPECT_FLOAT_EQ(bar->value(), 0.5f);
    EXPECT_EQ(message->text(), "half");
    loading->isProgressAnimation = false;
    loading->OnLoadingProgress(100, 100, "end");
    EXPECT_FLOAT_EQ(bar->value(), 1);
}

}  // namespace client
