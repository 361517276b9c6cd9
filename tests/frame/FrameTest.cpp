#include "client/frame/FrameTypes.h"
#include "client/frame/GameFrame.h"
#include "client/frame/JobSystemScheduler.h"
#include "client/frame/Looper.h"
#include "client/frame/ObjectLookup.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct FrameTest : testing::Test {
    TestWorld world;
    std::vector<std::string> calls;
    FrameTest() {
        RegisterFrameTypes();
        Register<Camera>("Camera");
    }

    struct Service : ILoopAble {
        std::vector<std::string>& calls;
        std::string name;
        std::function<void()> onUpdate;
        Service(std::vector<std::string>& calls, std::string name) : calls(calls), name(std::move(name)) {}
        void OnUpdate() override {
            calls.push_back(name);
            if (onUpdate) onUpdate();
        }
        void OnDestroy() override { calls.push_back(name + " ends"); }
    };
};

struct Window : Component, IObjectLookupItem {
    BOOST_DESCRIBE_CLASS(Window, (Component), (), (), ())
};

struct CameraRoot : Component, IMainCameraController {
    Ref<Camera> camera;
    Camera* targetCamera() const override { return camera.get(); }
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>&, bool) override {}
    bool GetFollowTarget(Transform*& target) const override { return target = nullptr; }
    float cameraDistance() const override { return 0; }
    float maxCameraDistance() const override { return 0; }
    BOOST_DESCRIBE_CLASS(CameraRoot, (Component), (), (), ())
};

}  // namespace

TEST_F(FrameTest, ServicesUpdateInOrderAndAnErrorEndsThePass) {
    Looper& looper = Looper::Create();
    EXPECT_EQ(looper.name(), "[Runtime]ManagerRoot");
    auto first = std::make_shared<Service>(calls, "a");
    auto late = std::make_shared<Service>(calls, "c");
    looper.AddLoopAble(first);
    looper.AddLoopAble(std::make_unique<Service>(calls, "b"));
    first->onUpdate = [&] {
        looper.AddLoopAble(late);
        first->onUpdate = [] { throw InvalidOperation("a fails"); };
    };
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("a", "b", "c")) << "a service added during a pass must run in it";
    calls.clear();
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("a"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("a fails")));
    first->onUpdate = nullptr;
    calls.clear();
    world.Frame(0.1f);
    DestroyImmediate(looper.sceneObject());
    EXPECT_THAT(calls, ElementsAre("a", "b", "c", "a ends", "b ends", "c ends"));
}

TEST_F(FrameTest, ObjectLookupDropsDestroyedObjectsOneByOne) {
    Register<Window>("Window");
    ObjectLookup<Window> windows;
    std::vector<Window*> made;
    for (int i = 0; i < 3; ++i) windows.OnAwake(*made.emplace_back(&SceneObject::Create("w").AddComponent<Window>()));
    Window* found = nullptr;
    EXPECT_TRUE(windows.Get(3, found));
    EXPECT_EQ(found, made[2]);
    windows.OnDestroy(*made[2]);
    windows.OnDestroy(*made[2]);
    EXPECT_EQ(made[2]->objectLookupID, 0);
    EXPECT_FALSE(windows.Get(3, found));

    Looper::Create().AddLoopAble(std::make_unique<ObjectLookupUpdater>(1.0f));
    DestroyImmediate(*made[0]);
    DestroyImmediate(*made[1]);
    world.Frames(2, 0.4f);
    EXPECT_THAT(world.complaints, IsEmpty());
    world.Frame(0.4f);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("ObjectLookup type = Window id = 1 is lost reference"));
    world.Frames(2, 0.4f);
    EXPECT_EQ(windows.size(), 1u) << "time left over from the second interval must be dropped";
    world.Frame(0.4f);
    EXPECT_EQ(windows.size(), 0u);
    world.TakeComplaints();
}

TEST_F(FrameTest, MapCameraHasPriorityOverTheWindowCamera) {
    Register<CameraRoot>("CameraRoot");
    Camera& mapCamera = SceneObject::Create("map").AddComponent<Camera>();
    Camera& uiCamera = SceneObject::Create("ui").AddComponent<Camera>();
    CameraRoot& root = mapCamera.sceneObject().AddComponent<CameraRoot>();
    root.camera = &mapCamera;
    Camera* told = nullptr;
    Camera* camera = nullptr;
    GameFrame::mapCameraChanged.Add([&](Camera* now) { told = now; });
    EXPECT_FALSE(GameFrame::GetActiveMainCamera(camera));

    GameFrame::SetMainMapCameraRoot(&root);
    GameFrame::SetUISceneCamera(&uiCamera);
    EXPECT_EQ(told, &mapCamera);
    EXPECT_TRUE(GameFrame::GetActiveMainCamera(camera));
    EXPECT_EQ(camera, &mapCamera);
    GameFrame::EnableMapCamera(false);
    EXPECT_TRUE(GameFrame::GetActiveMainCamera(camera));
    EXPECT_EQ(camera, &uiCamera);
    EXPECT_TRUE(GameFrame::hasMapCamera());

    DestroyImmediate(uiCamera);
    EXPECT_FALSE(GameFrame::GetActiveMainCamera(camera));
    GameFrame::SetMainMapCameraRoot(nullptr);
    EXPECT_EQ(told, nullptr);
    GameFrame::mapCameraChanged.Clear();
}

TEST_F(FrameTest, JobsRunOncePerFrameLastAddedFirst) {
    struct Job : JobSystemScheduler::IJobSystemSchedulerUpdateJob {
        std::vector<std::string>* calls;
        const char* name;
        int jobs;
        Job(std::vector<std::string>* calls, const char* name, int jobs) : calls(calls), name(name), jobs(jobs) {}
        int OnUpdate() override {
            calls->push_back(name);
            return jobs;
        }
        void OnLateUpdate() override {}
    } first{&calls, "first", 2}, second{&calls, "second", 0};
    JobSystemScheduler& scheduler = JobSystemScheduler::Instance();
    scheduler.AddUpdateJob(&first);
    scheduler.AddUpdateJob(&first);
    scheduler.AddUpdateJob(&second);
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("second", "first"));
    scheduler.RemoveUpdateJob(&first);
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("second", "first", "second"));
    scheduler.RemoveUpdateJob(&second);
}

struct Tick : Asset, JobSystemScheduler::IJobSystemSchedulerUpdateJob {
    int count = 0;
    int OnUpdate() override {
        ++count;
        return 0;
    }
    void OnLateUpdate() override {}
};

TEST_F(FrameTest, JobAtTheAddressOfADestroyedOneRuns) {
    std::optional<Tick> tick;
    for (int map = 0; map < 2; ++map) {
        tick.emplace();
        JobSystemScheduler::Instance().AddUpdateJob(&*tick);
        world.Frame(0.1f);
        EXPECT_EQ(tick->count, 1) << map;
    }
}

}  // namespace client
