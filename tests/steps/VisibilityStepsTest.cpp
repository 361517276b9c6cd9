// Action graphs that hide creatures and objects of the scene.
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/world/EntityDefines.h"
#include "engine/core/Naming.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

struct VisibilityStepsTest : testing::Test {
    ActingWorld world;
    TestHero& hero = world.hero;
    bool IsHidden() const { return hero.IsModelHiddenBy(HideEntityReasonFlag::BehaviorDesigner); }
};

TEST_F(VisibilityStepsTest, GraphDoesNotShowACreatureHiddenByACutScene) {
    EntityDefines::SetCreatureModelVisible(hero, false, true, true, false, HideEntityReasonFlag::Story);
    world.Run(R"({"HideCreature": {}})", &hero);
    world.runner->OnUpdate();
    EXPECT_TRUE(IsHidden());
    world.Run(R"({"RestoreCreatureVisible": {}})", &hero);
    world.runner->OnUpdate();
    EXPECT_FALSE(IsHidden());
    EXPECT_TRUE(hero.IsModelHiddenBy(HideEntityReasonFlag::Story));
}

TEST_F(VisibilityStepsTest, InterruptedGraphLeavesNoCreatureHidden) {
    for (const char* last :
         {R"("SetCreatureVisible": {"RestoreVisiblityIfNotStarted": true})", R"("RestoreCreatureVisible": {})"}) {
        world.Run(fmt::format(
                      R"({{"Sequence": [{{"SetCreatureVisible": {{"IsVisible": false}}}}, {{"Idle": {{}}}}, {{{}}}]}})",
                      last),
                  &hero);
        world.runner->OnUpdate();
        EXPECT_TRUE(IsHidden());
        world.runner->Disable();
        EXPECT_FALSE(IsHidden()) << last;
    }
}

TEST_F(VisibilityStepsTest, SceneObjectsAreFoundByName) {
    SceneObject& door = SceneObject::Create("door");
    world.Run(R"({"Sequence": [{"Find": {"gameObjectName": "door", "storeValue": "#STORE_VALUE0"}},
                               {"SetActive": {"targetGameObject": "#STORE_VALUE0", "active": false}}]})",
              &hero);
    world.runner->OnUpdate();
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    EXPECT_FALSE(door.activeSelf());
    SceneObject& gate = SceneObject::Create("gate");
    world.Run(R"({"ShowSceneObjects": {"gameObjectName": "gate", "isShow": false}})", &hero);
    world.runner->OnUpdate();
    EXPECT_FALSE(gate.activeSelf());
}

TEST_F(VisibilityStepsTest, SceneObjectsAreFoundByTag) {
    Tags::Declare({"Lamp"});
    std::vector<Ref<SceneObject>> lamps;
    for (const char* name : {"small", "large"}) {
        lamps.emplace_back(&SceneObject::Create(name));
        lamps.back()->SetTag("Lamp");
    }
    world.Run(R"({"Parallel": [{"FindGameObjectsWithTag": {"tag": "Lamp", "storeValue": "#STORE_VALUE0"}},
                               {"FindAssignWithTag": {"tag": "Lamp", "nodeName": "large", "storeValue": "#STORE_VALUE1"}}]})",
              &hero);
    world.runner->SetSharedVariable(G_STORE_VALUE0, std::vector<Ref<SceneObject>>());
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    EXPECT_EQ(world.runner->GetSharedVariable<std::vector<Ref<SceneObject>>>(G_STORE_VALUE0), lamps);
    EXPECT_EQ(world.runner->GetSharedVariable<Ref<SceneObject>>(G_STORE_VALUE1), lamps[1]);
}

}  // namespace
}  // namespace client
