// How characters look while the game is played: shadows, names, weapons and poses.
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/culling/EntityBlocks.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/hud/overhead/HUDComponent.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SharedTable.h"
#include "engine/animation/Animator.h"
#include "engine/core/Scene.h"
#include "engine/lua/ScriptState.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

struct Beings {
    ValleyGame game;
    std::set<std::string> namesWithoutBodies;

    Beings() {
        game.world.OnPhase(Phase::EndOfFrame, "names", [this] {
            ForEach([this](Creature& each) {
                const HUDModule* signs = each.FindModule<HUDModule>();
                const auto* sign = signs ? dynamic_cast<const HUDComponent*>(signs->display()) : nullptr;
                if (sign && sign->GetVisible() && each.hasActor() && !each.actor()->mainAsset())
                    namesWithoutBodies.insert(each.entityName());
            });
        });
    }
    static void ForEach(const std::function<void(Creature&)>& call) {
        if (EntityManager* world = EntityManager::Instance())
            for (const auto& [handle, each] : world->entities())
                if (each) call(*each);
    }
    Image Look() {
        Render::draws = true;
        game.Frame(0);
        Render::draws = false;
        return Render::screen().Read();
    }
    // Returns how many pixels are darkened by the shadows of the matching creatures.
    int DotsInShadowOf(const std::function<bool(const Creature&)>& counts) {
        const auto show = [&](bool shown) {
            ForEach([&](Creature& each) {
                if (counts(each)) each.SetShowShadow(shown);
            });
            Look();
            return Look();
        };
        const Image without = show(false), with = show(true);
        int dots = 0;
        for (int y = 0; y < with.height; ++y)
            for (int x = 0; x < with.width; ++x) dots += without.At(x, y).g - with.At(x, y).g > 0.03f;
        return dots;
    }
};

TEST(Shadows, ShadowsLieUnderAllCharactersOnBothMaps) {
    Beings beings;
    ValleyGame& game = beings.game;
    game.Play(sample::Evening::Login());
    const auto isHero = [](const Creature& each) { return each.IsEntityOf(TYPE_MAIN_PLAYER); };
    for (const char* map : {"Village", "Meadow"}) {
        if (Scenes::active().name() != map) game.Play(sample::Evening::GoTo(4));
        ASSERT_TRUE(game.Until([&] {
            return Scenes::active().name() == map && game.valley->IsHere("Traveller") && EntityManager::MainPlayer();
        }));
        game.Pass(5);
        game.TakePicture(map);
        EXPECT_GT(beings.DotsInShadowOf(isHero), 100) << "the hero's shadow, in the " << map;
        EXPECT_GT(beings.DotsInShadowOf(std::not_fn(isHero)), 30)
            << "round shadows of other characters, in the " << map;
        const auto& spots = *SceneObject::FindComponent<ShadowNodeManager>();
        Claim<EntityBlock> story;
        ClaimBlock(story, EntityManager::Instance()->cullManager(), {true, false});
        game.Pass(1);
        EXPECT_EQ(spots.shadowNodeCount(), 0);
        story.End();
        game.Frame();
        EXPECT_GT(spots.shadowNodeCount(), 0) << "in the first picture after a cut-scene, in the " << map;
    }
    EXPECT_THAT(beings.namesWithoutBodies, testing::IsEmpty());
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Walking, HeroStandsOnThePierAndItsFeetHardlySlide) {
    ValleyGame game;
    game.valley->SetHome(2, {73, 91.8f});
    game.Play(sample::Evening::Login());
    game.Pass(9);  // waits for the end of the meadow's cut-scene
    const Creature& hero = *EntityManager::MainPlayer();
    constexpr float planks = 0.2f;
    ScriptState::current().Run("require('lua.travel').To(2, 82, 91.8)");
    ASSERT_TRUE(game.Until([&] { return hero.GetPosition2D().x > 76.5f; }, 10));
    const auto sole = [&](const char* shin) {
        return hero.actor()->FindNode(shin)->localToWorld().Point({0, -0.4f, 0});
    };
    Render::draws = true;  // models that aren't drawn aren't animated
    float slid = 0, way = 0;
    while (hero.GetPosition2D().x < 81) {
        const std::array before{sole("Hips/LeftLeg/LeftFoot"), sole("Hips/RightLeg/RightFoot")};
        const float from = hero.GetPosition2D().x;
        game.Frame(0.02f);
        EXPECT_NEAR(hero.GetPosition3D().y, planks, 0.03f);
        const std::array now{sole("Hips/LeftLeg/LeftFoot"), sole("Hips/RightLeg/RightFoot")};
        for (size_t i : {0, 1}) {
            if (std::max(before[i].y, now[i].y) > planks + 0.06f) continue;
            way += hero.GetPosition2D().x - from;
            slid += std::fabs(now[i].x - before[i].x);
        }
    }
    EXPECT_GT(way, 1);
    EXPECT_LT(slid, way / 2) << "the foot on the ground should stay in place";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The animator's speed follows the walking speed, and the blend from standing to walking slows down with it. If the blend
// is too long, a slow villager glides until he arrives.
TEST(Walking, SlowVillagerMovesHisLegsSoonAfterSettingOut) {
    ValleyGame game;
    game.valley->SetHome(1, {61, 64});
    game.Play(sample::Evening::Login());
    game.Pass(2);
    const Creature* elder = nullptr;
    Beings::ForEach([&](Creature& each) {
        if (each.entityName() == "Elder Ming") elder = &each;
    });
    ASSERT_TRUE(elder && elder->hasActor());
    ASSERT_TRUE(game.Until([&] { return !elder->IsMoving(); }, 20));
    ASSERT_TRUE(game.Until([&] { return elder->IsMoving(); }, 20));
    Render::draws = true;  // models that aren't drawn aren't animated
    game.Pass(0.6);
    ASSERT_TRUE(elder->IsMoving());
    EXPECT_TRUE(elder->actor()->actorAnimator()->GetCurrentState(0).IsName("walk"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The walk is requested while the hero is still dead, so it begins at the moment of the revival.
TEST(Walking, HeroWhoWalksOnAfterARevivalMovesItsLegs) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.Pass(2);
    const Creature& hero = *EntityManager::MainPlayer();
    ScriptState::current().Run("require('lua.chat').Say('@fall')");
    ASSERT_TRUE(game.Until([&] { return hero.IsDead(); }, 5));
    ScriptState::current().Run("require('lua.travel').To(1, 60, 70)");
    ASSERT_TRUE(game.Until([&] { return hero.IsMoving(); }, 20));
    game.Pass(0.2);
    ASSERT_TRUE(hero.IsMoving());
    EXPECT_EQ(hero.CurrentAnimationID(), CommandDefines::cWalkAnimationID);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroAttacks, WeaponPointsForwardOnlyWhenAHitLands) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.Pass(2);
    const Creature& hero = *EntityManager::MainPlayer();
    Render::draws = true;  // models that aren't drawn aren't animated
    const auto forward = [&] {
        return Dot(hero.actor()->FindNode("Hips/Chest/RightArm/RightHand/HP_RH")->up(), hero.GetForward());
    };
    game.Pass(0.1);
    EXPECT_LT(forward(), 0.6f) << "a long weapon would stick in the enemy between the attacks";
    const SequenceHandle touch = RunSequence(sample::Hand::Touch("skillbar/Attack"));
    ASSERT_TRUE(game.Until([&] { return hero.CurrentAnimationID() > 2000; }, 5));
    constexpr double lands = 0.22;  // seconds until the attack hits, from skillconfig.json
    game.Pass(lands);
    EXPECT_GT(forward(), 0.7f);
    game.Pass(1);
    EXPECT_LT(forward(), 0.6f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The hero attacks, walks on during the attack and stops again.
TEST(HeroAttacks, WalkingDuringAnAttackEndsInTheIdlePose) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.Pass(2);
    const Creature& hero = *EntityManager::MainPlayer();
    int struck = 0;
    for (const double later : {0.1, 0.2, 0.3, 0.45, 0.7})
        for (const float walks : {0.15f, 0.5f, 1.0f}) {
            game.Play(sample::Hand::Touch("skillbar/Attack"));
            game.Pass(later);
            struck += hero.CurrentAnimationID() > 2000;
            game.Play(sample::Hand::Press(KeyCode::W, walks));
            game.Pass(1.5);
            EXPECT_EQ(hero.CurrentAnimationID(), 0) << later << " and " << walks;
            EXPECT_TRUE(hero.actor()->actorAnimator()->GetCurrentState(0).IsName("stand")) << later << " and " << walks;
        }
    EXPECT_GT(struck, 5);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Riders, WeaponStaysHiddenThroughShapeAndMapChanges) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const auto isArmed = [] {
        const Renderer* weapon = EntityManager::MainPlayer()->actor()->GetAttachmentRenderer(eBodyParts::HP_RH);
        return weapon && weapon->sceneObject().activeInHierarchy();
    };
    const auto rides = [] { return EntityManager::MainPlayer()->actor()->hasActiveMountActor(); };
    const auto getOnOrOff = [&](bool on) {
        game.Play(sample::Hand::Touch("Menu/Ride"));
        EXPECT_TRUE(game.Until([&] { return rides() == on; }, 10));
        EXPECT_TRUE(game.Until([&] { return isArmed() != on; }, 10))
            << "the weapon is in the hand only while the hero doesn't ride";
    };
    ASSERT_TRUE(game.Until(isArmed, 20));
    getOnOrOff(true);
    constexpr int boar = 102;
    buffconfig shift;
    shift.id = 9999;
    shift.hasStateEffect = true;
    shift.animatorSpeed = -1;
    shift.transform = std::vector<int>{boar, -1, 0, 0};
    TableOf<buffconfig>().Add(std::move(shift));
    Creature& hero = *EntityManager::MainPlayer();
    const int64_t buff = hero.buffs().AddClientBuff(9999);
    EXPECT_TRUE(game.Until([&] { return hero.actor()->actorModelBuilder()->bodyID() == boar; }, 10));
    hero.buffs().RemoveBuffer(buff, true);
    game.Pass(3);
    getOnOrOff(false);

    getOnOrOff(true);
    game.Play(sample::Evening::GoTo(4));
    ASSERT_TRUE(game.Until([&] { return Scenes::active().name() == "Meadow" && game.valley->IsHere("Traveller"); }));
    game.Pass(5);
    ASSERT_TRUE(rides());
    EXPECT_FALSE(isArmed());
    getOnOrOff(false);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Riders, DeadRiderIsDismounted) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.Pass(3);
    Creature& hero = *EntityManager::MainPlayer();
    const auto rides = [&] { return hero.actor()->hasActiveMountActor(); };
    const float heightOfName = hero.BillBoardPosition().y;
    game.Play(sample::Hand::Touch("Menu/Ride"));
    ASSERT_TRUE(game.Until(rides, 10));
    game.Pass(1);
    EXPECT_GT(hero.BillBoardPosition().y, heightOfName + 0.5f);
    hero.EntityAttr()->SetULong(creature_def::P_HP, 0, true);
    hero.CommandDead(false, 0, 0);
    game.Pass(2);
    game.TakePicture("Fallen");
    EXPECT_FALSE(rides());
    EXPECT_NEAR(hero.BillBoardPosition().y, heightOfName, 0.05f);
    hero.EntityAttr()->SetULong(creature_def::P_HP, 100, true);
    EXPECT_TRUE(game.Until(rides, 10)) << "the revived hero rides again, as his state still says";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
