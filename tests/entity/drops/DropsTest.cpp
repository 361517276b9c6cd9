#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/drops/DropObjectCollector.h"
#include "client/entity/drops/DropObjectControl.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/models/MonsterModel.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/scene/SceneModel.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/tables/Language.h"
#include "client/tables/SceneTables.h"
#include "client/tables/TableHost.h"
#include "engine/tween/Tween.h"
#include "tests/entity/ServerWorld.h"
#include "tests/entity/SignStandIn.h"

namespace client {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Drops = DropObjectInterface;

constexpr int money = 1, axe = 12;

// Items 12 and 30 exist. The script variables `falseDrop` and `dropDelay` define how a monster's drops are arranged,
// and after how many milliseconds they appear.
struct DropsTest : testing::Test {
    ServerWorld world;
    std::vector<std::string> notices;
    std::vector<std::vector<int>> awards;

    DropsTest() {
        Tweens::Install(world);
        world.scripts.Run(R"(
            falseDrop, dropDelay = {}, 0
            local items = {[12] = {5, 2, 3, 4, "axe"}, [30] = {5, 0, 1, 4, "coin"}}
            function Answer(kind, key)
                if kind == 0 then return items[key] end
                if kind == 3 and key == 1 then return {1, 30} end
                if kind == 4 then return 1 end
                if kind == 8 then
                    return {"wolf", 0, 0, 0, 0, 0, 100, 2, 100, 0, 0, 0, 0, 0, 0, 0, dropDelay, 0, 0, "", 20, 0,
                        falseDrop, {}}
                end
            end)");
        PlinthConfigLookup::SetConfigSource(world.scripts.Function("Answer"));
        TableOf<dropobject_outfit_lookup>().CreateData(0);
        TableOf<dropobject_outfit_config>().CreateData(0);
        dropobject_outfit_config look;
        look.id = -256;
        look.effectID = std::vector<int>{7};
        TableOf<dropobject_outfit_config>().Add(look);
        TableOf<monstertype>().CreateData(0);
        TableOf<sceneconfig>().CreateData(0);
        sceneconfig scene;
        scene.id = 1;
        scene.field = true;
        TableOf<sceneconfig>().Add(scene);
        SceneEnterParam enter;
        enter.Scene_id = 1;
        SceneModel::Instance().SetSceneEnterParams(enter);
        PlayerNotices::SendPlayerNotify = [this](const std::string& notice) { notices.push_back(notice); };
        Drops::SetOnUpdateLuaDropInfoCallback([this](const std::vector<int>& all) { awards.push_back(all); });
        Drops::SetAutoPickupSettingWithAllColor(3, true);
        Drops::SetBagIsFull(0, false);
        DropObjectControl::Instance().StartupApplication();
        const std::vector<bool> allSteps(6, true);
        for (int kind : {TYPE_DROPBAG, TYPE_DROPBAG_CLIENT}) world.Options(kind).spawnSteps = allSteps;
        world.Options(TYPE_MONSTER).spawnSteps = std::vector<bool>{false, true, false, false, false, false};
    }
    ~DropsTest() override {
        PlayerNotices::SendPlayerNotify = [](const std::string&) {};
        Drops::SetOnUpdateLuaDropInfoCallback(nullptr);
        SceneModel::Instance().Cleannup();
        PlinthConfigLookup::SetConfigSource({});
    }

    DropObject& Drop(int item, const Vec3& place, int monster = 0) {
        CountedPtr<monster_attr> record = world.Record(TYPE_DROPBAG, place);
        record->set_drop_award_id(item);
        record->set_drop_count(1);
        record->set_drop_monster_id(monster);
        return dynamic_cast<DropObject&>(*EntityManager::CreateEntity(record));
    }
    static std::string Request(const DropObject& drop) {
        const int64_t handle = drop.handle();
        return "15.1 " + ToHex(AsBytes({reinterpret_cast<const char*>(&handle), sizeof(handle)}));
    }
    std::vector<Creature*> Shown() {
        std::vector<Creature*> shown;
        for (auto& [handle, creature] : world.entities->entities())
            if (creature && creature->IsEntityOf(TYPE_DROPBAG_CLIENT)) shown.push_back(creature.get());
        return shown;
    }
};

}  // namespace

TEST_F(DropsTest, NearestAvailableDropIsPickedUp) {
    DropObject& far = Drop(axe, {32.4f, 0, 32});
    DropObject& near = Drop(axe, {32.2f, 0, 32});
    Drop(axe, {40, 0, 32});
    Drops::Create_DropObjectCollector(world.hero->handle());
    world.Frame(0.02f);
    EXPECT_THAT(world.Heard(1), ElementsAre(Request(near)));
    world.Frame(0.02f);
    EXPECT_EQ(near.CheckPickup(), DropObject::SendingPickupRequest);

    const int64_t taken = near.handle();
    world.Receive(15, 1, uint8_t(0), taken);
    EXPECT_EQ(world.entities->FindEntity(taken), nullptr);
    world.Frames(30, 0.02f);
    EXPECT_THAT(awards, ElementsAre(ElementsAre(axe, 1)));
    EXPECT_THAT(world.Heard(1), ElementsAre(Request(far))) << "must be requested after the cool-down";
}

TEST_F(DropsTest, PickupFailureReasonsAreNotShownTooOften) {
    Drops::notifyMsgTimeInterval = 0;
    DropObject& drop = Drop(axe, {32.2f, 0, 32});
    world.Frame(0.02f);
    world.Receive(15, 4, drop.handle(), 30);
    EXPECT_EQ(drop.CheckPickup(), DropObject::InTimeOfOwnership);
    Drops::Create_DropObjectCollector(world.hero->handle());
    TableHost::GetLanguage = [](const std::string& own) -> std::optional<std::string> {
        return own.starts_with("该掉落属于其他玩家") ? std::optional("Not yours for {0} s") : std::nullopt;
    };
    Language::Init();
    world.Frame(0.02f);
    TableHost::GetLanguage = nullptr;
    EXPECT_THAT(notices, ElementsAre("Not yours for 29 s"));
    Drops::notifyMsgTimeInterval = 5;
    Drop(axe, {32.2f, 0, 32});
    Drops::SetBagIsFull(0, true);
    world.Frame(0.02f);
    EXPECT_THAT(notices, SizeIs(1)) << "too soon for the next message";
    EXPECT_THAT(world.Heard(0), IsEmpty()) << "nothing must be picked up into a full bag";
}

TEST_F(DropsTest, AwardIsSplitIntoTheMonstersDropPattern) {
    struct Case {
        const char* layout;
        int count;
        size_t pieces;
    };
    for (const Case& each : {Case{"{}", 12, 1},
                             {"{2}", 12, 1},
                             {"{0, 100, 100, 900}", 12, 1},
                             {"{1, 0, 0, 2, 3, 900}", 12, 6},
                             {"{1, 0, 0, 0, 0, 900}", 5, 5},
                             {"{9}", 12, 0}}) {
        SCOPED_TRACE(each.layout);
        world.scripts.Run(std::string("falseDrop = ") + each.layout);
        MonsterModel::Instance() = MonsterModel();
        CountedPtr<monster_attr> record = world.Record(TYPE_MONSTER, {34, 0, 32});
        record->SetInt(entity_def::P_ID, 5);
        Creature& wolf = *EntityManager::CreateEntity(record);
        ClientEntityManager::Of(*world.entities).SpawnClientDropObject(wolf.handle(), 0, money, 1, each.count);
        world.Frames(8, 0.11f);
        const std::vector<Creature*> shown = Shown();
        EXPECT_THAT(shown, SizeIs(each.pieces));
        int sum = 0;
        for (const Creature* drop : shown) sum += drop->EntityAttr()->drop_count();
        EXPECT_EQ(sum, each.pieces ? each.count : 0);
        world.Frames(30, 0.1f);
        EXPECT_THAT(Shown(), IsEmpty()) << "the drops must have flown to the player";
        world.Remove(wolf);
    }
    EXPECT_THAT(awards, SizeIs(6));
}

TEST_F(DropsTest, DropsLeaveTheirMonsterOneByOne) {
    world.LayGround([](float x, float) { return x / 2; });
    world.scripts.Run("dropDelay = 1000");
    MonsterModel::Instance() = MonsterModel();
    CountedPtr<monster_attr> record = world.Record(TYPE_MONSTER, {36, 0, 36});
    record->SetInt(entity_def::P_ID, 5);
    Creature& wolf = *EntityManager::CreateEntity(record);
    std::vector<DropObject*> drops;
    for (int i = 0; i < 3; ++i) drops.push_back(&Drop(axe, {36, 0, 36}, 5));
    world.Remove(wolf);
    world.Frames(18, 0.05f);
    EXPECT_FALSE(drops[0]->IsSelectable());
    world.Frames(4, 0.05f);
    EXPECT_TRUE(drops[0]->IsSelectable());
    EXPECT_FALSE(drops[2]->IsSelectable()) << "the third drop must still wait";
    world.Frames(30, 0.1f);
    for (const DropObject* drop : drops) {
        EXPECT_TRUE(drop->IsSelectable());
        EXPECT_LE(drop->Distance2D(36, 36), 2.5f);
        EXPECT_NEAR(drop->GetPosition3D().y, drop->GetPosition3D().x / 2, 0.01f) << "must lie on the slope";
    }
    EXPECT_GT(drops[0]->Distance2D(*drops[1]), 0.2f);
}

// Unlike other creatures, drops aren't updated in every frame. So they must be hidden and shown immediately, not by
// their next update.
TEST_F(DropsTest, DropsAreHiddenWithAllOtherCreatures) {
    std::vector<Ref<Sign>> signs;
    Sign::Provide(signs);
    DropObject& axes = Drop(axe, {33, 0, 33});
    const auto hang = [&](const char* name) { return &SceneObject::Create(name, axes.ModelRoot()); };
    const SceneObject* glow = hang("glow");
    world.Frames(5, 0.05f);
    ASSERT_THAT(signs, SizeIs(1));
    signs[0]->Take();
    EntityCullManager& culling = world.entities->cullManager();
    culling.SetBlockAllEntity(true, false, false);
    EXPECT_FALSE(glow->activeInHierarchy());
    EXPECT_FALSE(hang("glow of its quality")->activeInHierarchy())
        << "a part that is added while hidden must be hidden, too";
    EXPECT_THAT(signs[0]->Take(), Contains("visible false"));
    axes.SetVisible(false, HideEntityReasonFlag::Story, true);
    culling.SetBlockAllEntity(false, false, false);
    EXPECT_FALSE(glow->activeInHierarchy()) << "a cut-scene still hides it";
    axes.SetVisible(true, HideEntityReasonFlag::Story, true);
    EXPECT_TRUE(glow->activeInHierarchy());
    EXPECT_THAT(signs[0]->Take(), Contains("visible true"));

    culling.SetBlockAllEntity(true, false, false);
    EXPECT_FALSE(Drop(axe, {33, 0, 33}).ModelRoot()->sceneObject().activeInHierarchy())
        << "a drop that appears meanwhile must be hidden";
    const int64_t taken = axes.handle();
    world.entities->RemoveEntity(taken, 0, false);
    culling.SetBlockAllEntity(false, false, false);
    EXPECT_TRUE(Drop(axe, {33, 0, 33}).ModelRoot()->sceneObject().activeInHierarchy())
        << "a reused drop must be visible";
    Sign::ProvideNone();
}

TEST_F(DropsTest, ScriptedCreaturesAreInactiveWhileThePlayerIsFarAway) {
    Creature& wolf = world.Spawn(TYPE_NPC, {32, 0, 50});
    std::vector<Ref<Sign>> signs;
    Sign::Provide(signs);
    wolf.SetHUDName("wolf", false);
    ClientEntityManager& own = ClientEntityManager::Of(*world.entities);
    own.AddEntity(wolf, true);
    auto isAwake = [&] {
        world.Frames(2, 0.15f);
        return wolf.sceneObject().activeSelf();
    };
    const auto lastOfSign = [&] {
        std::string last;
        for (const std::string& each : signs[0]->Take())
            if (each.starts_with("culled")) last = each;
        return last;
    };
    EXPECT_TRUE(isAwake());
    EXPECT_EQ(lastOfSign(), "culled false");
    world.hero->SetLocationXZ(32, 20);
    EXPECT_FALSE(isAwake());
    isAwake();
    EXPECT_EQ(lastOfSign(), "culled true") << "the name of a sleeping creature must be hidden";
    world.hero->SetLocationXZ(32, 32);
    EXPECT_TRUE(isAwake());
    isAwake();
    EXPECT_EQ(lastOfSign(), "culled false");
    Sign::ProvideNone();
    const int64_t handle = wolf.handle();
    own.RemoveAllEntity();
    EXPECT_EQ(world.entities->FindEntity(handle), nullptr);
}

TEST_F(DropsTest, DropPositionsAndPickupSettingsFollowTheirPattern) {
    int x = 0, y = 0;
    Drops::GetClientDropPosOffset(3, x, y);
    EXPECT_EQ(x, 0) << "there is no pattern yet";
    Drops::SetClientDropRange(1);
    Drops::SetClientDropRange(1);
    Drops::GetClientDropPosOffset(9, x, y);
    EXPECT_EQ(std::pair(x, y), std::pair(-100, 0));
    Drops::SetAutoPickupSetting(4, 2, true);
    Drops::SetAutoPickupSetting(4, 5, true);
    EXPECT_TRUE(Drops::CheckAutoPickupSetting(4, 5));
    EXPECT_FALSE(Drops::CheckAutoPickupSetting(4, 1));
    EXPECT_FALSE(Drops::CheckAutoPickupSetting(3, 31));
}

}  // namespace client
