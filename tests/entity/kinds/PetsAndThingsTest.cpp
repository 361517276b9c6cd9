// Pets, traps and objects on the map.
#include "client/actor/model/Actor.h"
#include "client/common/PathRunner.h"
#include "client/entity/control/PKModeControl.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/kinds/Dummies.h"
#include "client/entity/kinds/MapObject.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/PlayerPet.h"
#include "client/entity/kinds/SceneTrap.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/gamestate/ai/AIMachines.h"
#include "engine/files/Files.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

// Runs pets, traps, dropped items, map objects and dummies in a small test world and checks their
// camp, AI, movement and effects. A test makes its entities through world or the helpers below,
// advances time with world.Frames, then reads the entity or counts effects. Effect 9, added in the
// constructor, is what traps, gates and loot show here, so the effect count tells whether such an
// object can be seen. Several tests change settings that are reached without any object of the
// test, such as the effect level or the PK mode, and put them back before they end.
struct PetsAndThingsTest : testing::Test {
    KindsWorld world;

    PetsAndThingsTest() {
        for (int id : {1, 2, 50, 60, 104}) world.Behaviour(id);
        world.AddEffect(9, world.AddTemplate<ParticleSystemLoopController>("glow"));
    }
    OtherPlayer& Stranger(uint32_t team) {
        return world.MakePerson<OtherPlayer>(TYPE_OTHER_PLAYER, {32, 0, 40},
                                             [=](actor_attr& record) { record.set_teamId(team); });
    }
    // The callback more runs last, so a test can override the values set here. It is checked first
    // because calling an empty std::function throws.
    SceneTrap& Trap(int64_t owner, int hides, const std::function<void(monster_attr&)>& more = {}) {
        SceneTrap& trap = world.Make<SceneTrap>(TYPE_OBJ, {32, 0, 36}, [&](monster_attr& record) {
            record.set_owner(owner);
            record.set_entity_ai_state(hides);
            record.set_body(9);
            record.set_moveSpeed(200);
            if (more) more(record);
        });
        // Tests count effects as soon as the trap is returned, before any frame has run, so its
        // body must be set here.
        trap.ChangeBodyInternal(9);
        return trap;
    }
    DropObject& Loot() {
        TableOf<dropobject_outfit_lookup>().CreateData(0);
        TableOf<dropobject_outfit_config>().CreateData(0);
        dropobject_outfit_config look;
        look.id = -256;  // Unknown items use this row.
        // The row names effect 9 twice, as effectID and as quality_effect, so one drop shows two
        // effects.
        look.effectID = std::vector<int>{9};
        look.quality_effect = 9;
        TableOf<dropobject_outfit_config>().Add(look);
        return world.Make<DropObject>(TYPE_DROPBAG, {32, 0, 35});
    }
    int Playing() { return world.effects->EffectObjectCount(); }
};

}  // namespace

TEST_F(PetsAndThingsTest, PetOfAnotherPlayerHasItsOwnersCamp) {
    OtherPlayer& owner = Stranger(3);
    auto make = [&](int kind) -> OtherPet& {
        return world.Make<OtherPet>(TYPE_PET, {32, 0, 41}, [&](monster_attr& record) {
            record.set_owner(owner.handle());
            record.set_P_PET_KIND(kind);
        });
    };
    // Must come before the pets are made, since the test expects them to have the right camp from
    // the start.
    owner.SetCampValue(EntityDefines::EnemyPlayerCampValue);
    // The two pets differ only in kind. Kind 0 takes team and camp from its owner; kind 1 stays
    // neutral although its owner is an enemy.
    OtherPet &pet = make(0), &spirit = make(1);
    EXPECT_EQ(pet.serverTeamID(), 3u);
    EXPECT_EQ(pet.campValue(), EntityDefines::EnemyPlayerCampValue);
    EXPECT_TRUE(pet.IsCollider2DLogicFlag(1 << TYPE_PET));
    EXPECT_EQ(spirit.campValue(), EntityDefines::NeutralCampValue) << "expected the camp from the settings of its kind";
    // The mask -1 has all bits set, so a false result means that not a single collision flag is
    // left.
    EXPECT_FALSE(spirit.IsCollider2DLogicFlag(-1)) << "skills must not hit it";
    EXPECT_FALSE(pet.StartAI("idle", -1)) << "the AI must run on the owner's client only";
}

TEST_F(PetsAndThingsTest, PetTakesTheCampOfAnOwnerWhoComesLater) {
    const int64_t ownerHandle = 900;
    // No entity has handle 900 yet, so the pet starts out neutral. Nothing is called on the pet
    // afterwards; its camp must change through its owner's arrival and team change alone.
    const OtherPet& pet =
        world.Make<OtherPet>(TYPE_PET, {32, 0, 41}, [=](monster_attr& record) { record.set_owner(ownerHandle); });
    EXPECT_EQ(pet.campValue(), EntityDefines::NeutralCampValue);
    PKModeControl::MainPlayerChangePkMode(ePKMode::fpTeam);
    OtherPlayer& owner = world.MakePerson<OtherPlayer>(TYPE_OTHER_PLAYER, {32, 0, 40}, [=](actor_attr& record) {
        record.set_handle(ownerHandle);
        record.set_teamId(3);
    });
    EXPECT_EQ(pet.campValue(), EntityDefines::EnemyPlayerCampValue);
    // The teams are still different after this, 4 and 3. Only the owner's change in the next line
    // makes them equal, and that is what must turn the pet neutral.
    world.player.EntityAttr()->SetUInt(actor_def::P_TEAM_ID, 4);
    owner.EntityAttr()->SetUInt(actor_def::P_TEAM_ID, 4, true);  // joins the local player's team
    EXPECT_EQ(pet.campValue(), EntityDefines::NeutralCampValue);
    PKModeControl::MainPlayerChangePkMode(ePKMode::fpPeaceful);
}

TEST_F(PetsAndThingsTest, PlayersPetRunsItsAiExceptDuringTeleports) {
    ProvideAIMachines();
    PlayerPet& pet = world.Make<PlayerPet>(TYPE_PLAYER_PET, {32, 0, 34}, [&](monster_attr& record) {
        record.set_owner(world.player.handle());
        // A player's pet with no hit points must not count as dead.
        record.set_hp(0);
    });
    EXPECT_FALSE(pet.IsDead());
    EXPECT_EQ(pet.campValue(), EntityDefines::MainPlayerAndPetCampValue | EntityDefines::PlayerOwnFlagValue);
    pet.CommandIdle();
    EXPECT_EQ(pet.HasAIModuleRunning(), 1);
    pet.CommandTeleport(40, 40, 0, 50, -1, 90, false);
    EXPECT_EQ(pet.HasAIModuleRunning(), -1);
    // Stopping the teleport must be enough to bring the AI back, without another idle command.
    // HasAIModuleRunning gives 1 while the AI runs and -1 while it is held.
    pet.StopMainCommand();
    EXPECT_EQ(pet.HasAIModuleRunning(), 1);
}

TEST_F(PetsAndThingsTest, TrapsAreVisibleToFriends) {
    constexpr int soon = 1, atOnce = 2;
    world.player.EntityAttr()->SetUInt(actor_def::P_TEAM_ID, 3);
    const int64_t mine = world.player.handle(), friends = Stranger(3).handle(), strangers = Stranger(4).handle();
    struct Case {
        int64_t owner;
        int hides, first, later;
    };
    // Each row has the owner, the hiding mode, and the number of effects at first and after two
    // seconds. A stranger's trap with mode 1 goes from 1 to 0, with mode 2 it is never seen, and
    // with mode 0 it stays. A trap without an owner is treated like a stranger's.
    for (const Case& each : {Case{mine, soon, 1, 1},
                             {mine, atOnce, 1, 1},
                             {friends, atOnce, 1, 1},
                             {strangers, soon, 1, 0},
                             {strangers, atOnce, 0, 0},
                             {strangers, 0, 1, 1},
                             {0, atOnce, 0, 0}}) {
        SceneTrap& trap = Trap(each.owner, each.hides);
        EXPECT_EQ(Playing(), each.first) << each.owner << " " << each.hides;
        world.Frames(20, 0.1f);
        EXPECT_EQ(Playing(), each.later) << each.owner << " " << each.hides;
        world.Remove(trap);
        // Half a second lets the effect of the removed trap end, so that the next case starts
        // counting from zero.
        world.Frames(5, 0.1f);
        EXPECT_EQ(Playing(), 0);
    }
}

TEST_F(PetsAndThingsTest, EffectOfARemovedTrapFadesOutAtItsPosition) {
    SceneTrap& trap = Trap(world.player.handle(), 0);
    EffectSystemLocator::OnEffectLODChanged(3, 3);
    EXPECT_EQ(trap.effectQualityLevel(), 3) << "0 would be the lowest level";
    EffectSystemLocator::OnEffectLODChanged(0, 1);
    world.Frames(3, 0.1f);
    trap.CommandDead(false, 0, 0);
    world.Remove(trap);
    // The trap is gone but its effect still counts, because it fades out on its own. Half a second
    // later it must have ended.
    EXPECT_EQ(Playing(), 1);
    world.Frames(5, 0.1f);
    EXPECT_EQ(Playing(), 0);
}

// Each object has an effect already and gets another one while it is hidden.
TEST_F(PetsAndThingsTest, EffectsAddedWhileAnObjectIsHiddenStayHidden) {
    SceneTrap& trap = Trap(world.player.handle(), 0);
    MapObject& gate = world.Make<MapObject>(TYPE_TELEPORT, {32, 0, 37});
    gate.ChangeBodyInternal(9);
    DropObject& loot = Loot();
    // Counts the effect objects found below the entity root, after three frames in which pending
    // changes can take place. Unlike Playing, it is expected to give 0 while the objects are
    // hidden.
    const auto seen = [&] {
        world.Frames(3, 0.1f);
        return EntityManager::Root()->sceneObject().GetComponentsInChildren<EffectObject>().size();
    };
    const auto show = [&](bool visible) {
        // The list type is spelled out because the three pointers have different types, from which
        // no common element type can be deduced.
        for (Creature* each : std::initializer_list<Creature*>{&trap, &gate, &loot})
            each->SetVisible(visible, HideEntityReasonFlag::Story, false);
    };
    show(false);
    EXPECT_EQ(seen(), 0u);
    // The new effects are made while their owners are hidden, so they must take over the hidden
    // state instead of starting visible.
    for (Creature* each : std::initializer_list<Creature*>{&trap, &gate}) each->ChangeBodyInternal(9);
    EXPECT_EQ(seen(), 0u);
    show(true);
    // The trap and the gate have one each, since a new body replaces the old effect, and the loot
    // has two: 1 + 1 + 2 = 4.
    EXPECT_EQ(seen(), 4u) << "two of the effects belong to the dropped item";
    EXPECT_EQ(trap.sceneObject().GetComponentInChildren<EffectObject>()->renderLayer, trap.sceneObject().layer());
    show(false);
    trap.CommandDead(false, 0, 0);
    loot.CommandDead(false, 0, 0);
    EXPECT_EQ(seen(), 0u) << "no effect must flash when the object is removed";
}

TEST_F(PetsAndThingsTest, DropIsPlayedAtTheQualityTiersLevel) {
    AssetBundleNameLOD::Instance().Initialize({"glow.ab", "glow-lod1.ab"});
    // The level must be set before the drop is made, because its effect is created along with it.
    // At level 3 the plain bundle is expected, not the lod1 one.
    EffectSystemLocator::OnEffectLODChanged(3, 3);
    const auto* effect = Loot().sceneObject().GetComponentInChildren<EffectObject>();
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->assetbundleName, "glow.ab");
    EffectSystemLocator::OnEffectLODChanged(0, 1);
}

TEST_F(PetsAndThingsTest, TrapsFollowStoredPaths) {
    PathInfomation way;
    way.id = 4;
    way.distance = 10;
    way.points = {{{0, 0, 0}, 0}, {{10, 0, 0}, 1}};
    ScratchFolder folder;
    // The trap finds this path through npc_func, which holds the same id, 4. The points are
    // offsets from the trap's own position, so the path leads from x = 32 towards 42.
    PathInfomation::SaveToFile((folder / PathInfomation::cDataPath).string(), {{4, way}});
    GamePath::writablePath = folder.path().string();
    // Makes the loader read the file saved above. Bundles are switched on again once the trap
    // exists.
    DataLoader::loadFromBundle = false;
    SceneTrap& trap = Trap(0, 0, [](monster_attr& record) {
        record.set_movetype(5);
        record.set_npc_func(4);
        record.set_title(250);
    });
    DataLoader::loadFromBundle = true;
    trap.SetLODSetting(EntityQualityConfigAsset::bestLOD);
    world.Frames(10, 0.1f);
    // The title 250 puts the trap 2.5 along the path at the start. A moveSpeed of 200 is 2 per
    // second, so ten frames of 0.1 s add 2, which gives x = 36.5.
    EXPECT_NEAR(trap.GetPosition3D().x, 32 + 2.5f + 2, 0.3f);
    EXPECT_NEAR(trap.GetPosition3D().z, 36, 0.01f);
    const Vec3 place = trap.GetPosition3D();
    trap.RunPath(3000, 3000, 0, 0, 99, 0);
    // Takes the expected complaint and checks that it names the missing path.
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("can't follow path 99")));
    world.Frames(3, 0.1f);
    // RunPath gets its position in hundredths, so 3000 means 30.
    EXPECT_NEAR(trap.GetPosition3D().x, 30, 0.01f) << "must stand at its position if the path doesn't exist";
    EXPECT_NE(trap.GetPosition3D(), place);
}

TEST_F(PetsAndThingsTest, OnlyTeleportsToOtherMapsShowTheirName) {
    entity_hud_option always;
    always.id = TYPE_TELEPORT;
    always.name_flag = int(eHUD_DisplayFlag::eAlways);
    // This row asks for names of teleports to be shown always, so eNever below can only come from
    // comparing the two maps.
    TableOf<entity_hud_option>().Add(std::move(always));
    for (int toScene : {1, 2}) {
        teleportconfig gate;
        gate.id = toScene;
        gate.fromSceneid = 1;
        gate.toSceneid = toScene;
        TableOf<teleportconfig>().Add(std::move(gate));
        // The object's id selects the teleport row with the same id. Row 1 leads from map 1 to map
        // 1 and hides the name; row 2 leads to map 2 and keeps it.
        const MapObject& made =
            world.Make<MapObject>(TYPE_TELEPORT, {20, 0, 20}, [=](monster_attr& record) { record.set_id(toScene); });
        EXPECT_EQ(made.HUD_Name_DisplayFlag, toScene == 1 ? eHUD_DisplayFlag::eNever : eHUD_DisplayFlag::eAlways);
    }
}

TEST_F(PetsAndThingsTest, MapObjectsAreShownByAnEffect) {
    world.effects->EffectInfoDict().Get(9)->Bounds = {0, 0, 0, 1, 3};
    MapObject& gate = world.Make<MapObject>(TYPE_TELEPORT, {20, 0, 20}, [](monster_attr& record) {
        record.set_name("Gate");
        record.set_dir(90);
        record.set_moveSpeed(300);
    });
    gate.ChangeBodyInternal(9);
    EXPECT_EQ(Playing(), 1);
    // The billboard sits at half of the last bounds value: 3 / 2 = 1.5.
    EXPECT_FLOAT_EQ(gate.BillBoardPosition().y - gate.GetPosition3D().y, 1.5f);
    // A map object stays at speed 0 even though its record says 300, while the direction from the
    // record is used.
    EXPECT_EQ(gate.MoveSpeed(), 0);
    EXPECT_NEAR(gate.Dir(), 90, 0.1f);
    gate.ChangeBodyInternal(9);
    world.Frames(3, 0.1f);
    EXPECT_EQ(Playing(), 1) << "the new effect must replace the old one";
    world.Remove(gate);
    world.Frames(3, 0.1f);
    EXPECT_EQ(Playing(), 0);
}

TEST_F(PetsAndThingsTest, DummiesShowAnyModelAndCanCollide) {
    engine::SceneObject& barrel = engine::SceneObject::Create("barrel");
    // BodyPrefab is set in the callback, and the model must already be in place when AddComponent
    // returns.
    auto& shown = engine::SceneObject::Create("shown").AddComponent<DummyCreature>(
        [&](DummyCreature& made) { made.BodyPrefab = &barrel; });
    ASSERT_EQ(shown.actor()->modelRoot().children().size(), 1u);
    EXPECT_NE(shown.actor()->modelRoot().children()[0], &barrel.transform()) << "expected a copy of the model";
    engine::SceneObject& both = engine::SceneObject::Create("both");
    both.SetActive(false);  // so that the creature wakes before its actor
    auto& first = both.AddComponent<DummyCreature>([&](DummyCreature& made) { made.BodyPrefab = &barrel; });
    both.AddComponent<Actor>();
    both.SetActive(true);
    // The creature has to use the actor that was added to the same object. If it made another one,
    // there would be a second model root.
    ASSERT_TRUE(first.hasActor());
    EXPECT_EQ(first.actor()->modelRoot().children().size(), 1u);
    EXPECT_EQ(both.transform().childCount(), 1) << "expected a single model root";
    auto& solid = engine::SceneObject::Create("solid").AddComponent<Dummy>();
    EXPECT_EQ(solid.entityCollider3D(), solid.GetComponent<CharacterController>());
    // The comparison above would also hold if both pointers were null, so the collider is checked
    // by itself too.
    EXPECT_TRUE(solid.entityCollider3D());
}

}  // namespace client
