#include "engine/core/Scene.h"

#include "TestWorld.h"

namespace engine {
namespace {

struct SceneTest : testing::Test {
    TestWorld world;
    std::vector<std::string> notices;
    int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name == "missing") return nullptr;
        return [name] {
            SceneObject& root = SceneObject::Create(name + " root");
            SceneObject::Create("child", &root.transform());
        };
    });
    Signal<void(Scene&, LoadMode)>::Listener loaded{
        [this](Scene& scene, LoadMode) { notices.push_back("loaded " + scene.name()); }};
    Signal<void(const std::string&)>::Listener unloaded{
        [this](const std::string& name) { notices.push_back("unloaded " + name); }};
    SceneTest() {
        Scenes::loaded.Add(loaded);
        Scenes::unloaded.Add(unloaded);
    }
    ~SceneTest() {
        Scenes::RemoveSource(source);
        Scenes::loaded.Remove(loaded);
        Scenes::unloaded.Remove(unloaded);
    }
};

TEST_F(SceneTest, LoadReplacesTheSceneButKeepsMarkedObjects) {
    SceneObject::Create("old");
    SceneObject& kept = SceneObject::Create("kept");
    kept.KeepAcrossScenes();
    auto operation = Scenes::Load("town");
    EXPECT_TRUE(SceneObject::Find("old"));
    world.Frame(0.01f);
    EXPECT_TRUE(operation->isDone());
    EXPECT_FALSE(SceneObject::Find("old"));
    EXPECT_TRUE(SceneObject::Find("kept"));
    EXPECT_TRUE(SceneObject::Find("town root/child"));
    EXPECT_EQ(Scenes::active().name(), "town");
    Scenes::Load("house", LoadMode::Added);
    world.Frame(0.01f);
    EXPECT_EQ(Scenes::active().name(), "town");
    EXPECT_EQ(SceneObject::Find("house root")->scene()->name(), "house");
    Scenes::Unload("house");
    world.Frame(0.01f);
    EXPECT_FALSE(SceneObject::Find("house root"));
    EXPECT_THAT(notices, testing::ElementsAre("unloaded ", "loaded town", "loaded house", "unloaded house"));
}

// Creates itself anew whenever it is destroyed.
struct Phoenix : Component {
    void OnDestroy() override { SceneObject::Create("phoenix").AddComponent<Phoenix>(); }
    BOOST_DESCRIBE_CLASS(Phoenix, (Component), (), (), ())
};

TEST_F(SceneTest, ObjectThatRecreatesItselfDoesNotBlockASceneLoad) {
    Register<Phoenix>("Test.Phoenix");
    SceneObject::Create("phoenix").AddComponent<Phoenix>();
    Scenes::Load("town");
    world.Frame(0.01f);
    EXPECT_TRUE(SceneObject::Find("town root"));
    EXPECT_FALSE(SceneObject::Find("phoenix"));
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("\"phoenix\" is created again whenever it is destroyed"));
}

TEST_F(SceneTest, ObjectCreatedByAnUnloadListenerSurvives) {
    Signal<void(const std::string&)>::Listener maker([](const std::string&) { SceneObject::Create("report"); });
    Scenes::unloaded.Add(maker);
    SceneObject::Create("old");
    Scenes::Load("town");
    world.Frame(0.01f);
    Scenes::unloaded.Remove(maker);
    EXPECT_TRUE(SceneObject::Find("report"));
    EXPECT_EQ(Scenes::active().name(), "town");
}

TEST_F(SceneTest, UnknownSceneFailsAndTheCurrentOneStays) {
    SceneObject::Create("old");
    auto operation = Scenes::Load("missing");
    world.Frame(0.01f);
    EXPECT_TRUE(operation->isDone() && operation->failed());
    EXPECT_TRUE(SceneObject::Find("old"));
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("scene \"missing\": no such scene"));
}

}  // namespace
}  // namespace engine
