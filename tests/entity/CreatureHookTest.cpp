#include "client/entity/creature/CreatureHook.h"

#include "client/common/CommonTypes.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/entity/StandInCreature.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A horse with two hooks that share a name.
struct CreatureHookTest : testing::Test {
    TestWorld world;
    StandInCreature& horse = StandInCreature::Create("horse");
    StandInCreature& rider = StandInCreature::Create("rider");
    TransformHook *front, *back;
    CreatureHook* hook;

    CreatureHookTest() {
        RegisterCommonTypes();
        RegisterEntityTypes();
        // The order of creation matters: both hooks are called "saddle", and the tests expect the
        // one created last to be used.
        front = &SceneObject::Create("saddle", &horse.transform()).AddComponent<TransformHook>();
        back = &SceneObject::Create("saddle", &horse.transform()).AddComponent<TransformHook>();
        hook = &horse.sceneObject().AddComponent<CreatureHook>([&](CreatureHook& made) { made.owner = &horse; });
    }
    // The lookup id is given out at run time, so the expected text has to be built from it.
    std::string CarriedBy(const char* what = "carried by") const {
        return fmt::format("{} {}", what, horse.objectLookupID);
    }
};

}  // namespace

TEST_F(CreatureHookTest, CreatureCarriesAnotherAndReleasesIt) {
    // There is no hook called "wing". A refused attempt must not start action 4 on the horse
    // either, which the empty record below shows.
    EXPECT_FALSE(hook->Hook(4, rider, 0, "wing"));
    EXPECT_FALSE(hook->Hook(4, horse, 0, "saddle")) << "a creature can't carry itself";
    EXPECT_THAT(horse.done, IsEmpty());
    EXPECT_TRUE(hook->Hook(4, rider, 0, "saddle"));
    EXPECT_EQ(back->targetNode(), &rider.transform()) << "the last hook of that name must be used";
    EXPECT_EQ(back->targetNodeID, rider.objectLookupID);
    EXPECT_THAT(horse.TakeDone(), ElementsAre("action 4"));
    EXPECT_THAT(rider.TakeDone(), ElementsAre(CarriedBy()));

    // Disabling hides the rider without releasing it, and enabling shows it again. In between, new
    // attempts to carry are refused.
    hook->DisableHook();
    EXPECT_FALSE(hook->Hook(0, rider, 0, "saddle"));
    hook->EnableHook();
    EXPECT_THAT(rider.TakeDone(), ElementsAre("hidden", "shown"));

    // The result is false although the rider is released, as the next lines show, so it can't be
    // read as a failure. Action 5 goes to the carrier and action 6 to the carried creature.
    EXPECT_FALSE(hook->UnHook("saddle", 5, 6));
    EXPECT_EQ(back->targetNode(), nullptr) << "the hook that carries the rider must release it";
    EXPECT_THAT(horse.TakeDone(), ElementsAre("action 5"));
    EXPECT_THAT(rider.TakeDone(), ElementsAre(CarriedBy("let go by"), "action 6"));
    // An action of 0 plays nothing: the horse's record is still empty at the end of the test.
    EXPECT_TRUE(hook->Hook(0, rider, 0, "saddle"));
    hook->UnHookAll(0, CarriedCreatures::idle);
    EXPECT_THAT(rider.TakeDone(), ElementsAre(CarriedBy(), CarriedBy("let go by"), "idle"));
    hook->UnHookAll(7, 7);
    EXPECT_THAT(horse.done, IsEmpty()) << "there is nobody left to release";
}

TEST_F(CreatureHookTest, CarryingWaitsForTheModelNodeButNotForARemovedCreature) {
    // The target is held through a CreaturePtr, so it can disappear while the request is still
    // waiting.
    CreatureHook::WaitHook wait{.srcActionID = 0, .dstPtr = std::make_shared<CreaturePtr>(&rider)};
    // Must come before the hooking, because carrying the player's avatar is what changes the
    // culling of the horse.
    PlayerAvatarControl::SetPlayerAvatar(&rider);
    // False means that the request has to be tried again: there is no "tail" yet. The same request
    // succeeds once the node has been added.
    EXPECT_FALSE(hook->TryHook("tail", wait));
    EXPECT_THAT(horse.done, IsEmpty());
    SceneObject::Create("tail", &horse.transform()).AddComponent<TransformHook>();
    EXPECT_TRUE(hook->TryHook("tail", wait));
    EXPECT_THAT(horse.TakeDone(), ElementsAre("don't cull 4 true"))
        << "whoever carries the player must never be culled";
    hook->UnHookAll(0, 0);
    EXPECT_THAT(horse.TakeDone(), ElementsAre("don't cull 4 false"));
    // True means that there is nothing left to wait for, and not that something is carried.
    // Without this answer a request for a removed creature would be repeated forever.
    wait.dstPtr->Clean();
    EXPECT_TRUE(hook->TryHook("nowhere", wait));
}

}  // namespace client
