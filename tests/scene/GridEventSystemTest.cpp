#include "client/scene/gridtriggers/GrassMotion.h"

#include "client/scene/SceneTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct Bell : LocalTrigger {
    std::string heard;
    void OnEnter(TriggerContact& who) override { LocalTrigger::OnEnter(who), heard += 'e'; }
    void OnTouchingSelf(TriggerContact&) override { heard += 't'; }
    void OnLeave(TriggerContact& who) override { LocalTrigger::OnLeave(who), heard += 'l'; }
    BOOST_DESCRIBE_CLASS(Bell, (LocalTrigger), (), (), ())
};

// A grid with cells of ten metres. The tests move contacts to bells, which are triggers. Both have a radius of one
// metre.
struct GridEventSystemTest : testing::Test {
    TestWorld world;
    SceneObject& yard = SceneObject::Create("yard");
    GridEventSystem* grid = nullptr;

    GridEventSystemTest() {
        RegisterSceneTypes();
        Register<Bell>("Bell");
    }
    Bell& Hang(const Vec3& place, SceneObject& below) {
        SceneObject& made = SceneObject::Create("bell");
        made.transform().SetParent(&below.transform());
        made.transform().SetPosition(place);
        return made.AddComponent<Bell>();
    }
    void Start() {
        grid = &yard.AddComponent<GridEventSystem>([](GridEventSystem& made) {
            made.CellSize = 10;
            made.EnableTouching = true;
        });
    }
    TriggerContact& Walker() {
        TriggerContact& made = SceneObject::Create("walker").AddComponent<TriggerContact>();
        grid->TriggerContacts.emplace_back(&made);
        return made;
    }
    std::string Go(TriggerContact& who, const Vec3& place, Bell& bell) {
        who.transform().SetPosition(place);
        world.Frames(int(grid->TriggerContacts.size()), 0.1f);
        return std::exchange(bell.heard, {});
    }
};

TEST_F(GridEventSystemTest, TriggersReportEnteringTouchingAndLeaving) {
    Bell& bell = Hang({5, 0, 5}, yard);
    Start();
    TriggerContact& walker = Walker();
    EXPECT_EQ(Go(walker, {7, 0, 5}, bell), "") << "two metres are too far";
    EXPECT_EQ(Go(walker, {6.5f, 0, 5}, bell), "et");
    EXPECT_TRUE(bell.enabled());
    EXPECT_EQ(Go(walker, {6, 0, 5}, bell), "t");
    TriggerContact& other = Walker();
    EXPECT_EQ(Go(other, {5, 0, 5}, bell), "ett");
    EXPECT_EQ(Go(walker, {105, 0, 5}, bell), "tl") << "into a cell without triggers";
    EXPECT_EQ(walker.mTouchingGrid, -1);
    EXPECT_TRUE(bell.enabled()) << "the other walker is still there";
    DestroyImmediate(other.sceneObject());
    EXPECT_EQ(std::exchange(bell.heard, {}), "l");
    EXPECT_FALSE(bell.enabled());
    world.Frame(0.1f);
    bell.sceneObject().SetActive(false);
    EXPECT_EQ(Go(walker, {5, 0, 5}, bell), "") << "hidden grass would stay bent";
    bell.sceneObject().SetActive(true);
    EXPECT_EQ(Go(walker, {5, 0, 5}, bell), "et");
    grid->Clear();
    EXPECT_FALSE(bell.enabled());
}

TEST_F(GridEventSystemTest, GrassStandsUpWhenTheLastWalkerLeaves) {
    SceneObject& reed = SceneObject::Create("reed");
    reed.AddComponent<GrassMotion>();
    auto walker = [](const Vec3& place) -> TriggerContact& {
        SceneObject& made = SceneObject::Create("walker");
        made.transform().SetPosition(place);
        return made.AddComponent<TriggerContact>();
    };
    TriggerContact &left = walker({-0.5f, 0, 0}), &right = walker({0.5f, 0, 0});
    auto& grass = *reed.GetComponent<GrassMotion>();
    grass.OnTouching(left);
    grass.OnTouching(right);
    const Vec3 top = reed.transform().up();
    EXPECT_NEAR(top.x, -0.5f, 0.01f) << "bent by 30 degrees, away from the walker";
    grass.OnLeave(left);
    EXPECT_EQ(reed.transform().up(), top);
    grass.OnLeave(right);
    EXPECT_EQ(reed.transform().up(), Vec3::up);
}

TEST_F(GridEventSystemTest, GroupedTriggersReactOnlyWithinTheirGroup) {
    SceneObject& hedge = SceneObject::Create("hedge");
    hedge.transform().SetParent(&yard.transform());
    hedge.transform().SetPosition({5, 0, 5});
    Bell& left = Hang({3, 0, 5}, hedge);
    hedge.AddComponent<LocalTriggerGroup>([](LocalTriggerGroup& made) { made.mTriggerRadius = 3; });
    Start();
    TriggerContact& walker = Walker();
    EXPECT_EQ(Go(walker, {1.5f, 0, 5}, left), "et");
    EXPECT_EQ(Go(walker, {8, 0, 5}, left), "l");
    EXPECT_EQ(Go(walker, {2, 0, 5}, left), "et");
    EXPECT_EQ(Go(walker, {9.5f, 0, 5}, left), "l") << "left together with its group";
}

TEST_F(GridEventSystemTest, GrassStandsUpWhenItsWalkerDisappears) {
    SceneObject& reed = SceneObject::Create("reed");
    reed.transform().SetParent(&yard.transform());
    reed.transform().SetPosition({5, 0, 5});
    reed.AddComponent<GrassMotion>();
    Start();
    for (bool isDestroyed : {false, true}) {
        SceneObject& walker = Walker().sceneObject();
        walker.transform().SetPosition({5.3f, 0, 5});
        world.Frames(3, 0.1f);
        EXPECT_NE(reed.transform().up(), Vec3::up);
        // A walker is deactivated when it returns to its pool.
        isDestroyed ? DestroyImmediate(walker) : walker.SetActive(false);
        world.Frames(3, 0.1f);
        EXPECT_EQ(reed.transform().up(), Vec3::up) << isDestroyed;
    }
}

}  // namespace
}  // namespace client
