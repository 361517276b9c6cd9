// Creatures of all kinds are created, act and are removed in random order, also from inside callbacks. They have bodies
// and buffs, ride, carry each other and take the train. In the end no creature may be left, no old id or handle may
// find one, and whatever their behaviours and clips started must have ended.
#include "client/actor/model/Actor.h"
#include "client/common/components/TransformHook.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/clips/ActorAnimEventHandler.h"
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Pet.h"
#include "client/entity/modules/CreatureHookModule.h"
#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "client/entity/trains/TrainStation.h"
#include "client/gamestate/ai/AIMachines.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "tests/actor/ModelContent.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

struct LivesLongRunTest : testing::Test {
    // The id, handle and pointer by which scripts, other creatures and the server knew a creature.
    struct Life {
        int id;
        int64_t handle;
        std::shared_ptr<CreaturePtr> pointer;
        bool Answers() const {
            Creature* creature = nullptr;
            return Creature::GetObject(id, creature) || pointer->IsVaild() ||
                   EntityManager::Instance()->FindEntity(handle);
        }
    };
    struct Step {
        const char* name;
        bool (LivesLongRunTest::*run)(Creature& who);
    };

    KindsWorld world;
    ModelContent models{world};
    // with --gtest_shuffle, each run has another seed
    Random chance{uint64_t(23 + testing::UnitTest::GetInstance()->random_seed())};
    std::map<std::string, int> effective;  // how often each step had an effect
    std::vector<Life> lives;
    Train* train = nullptr;
    int depth = 0;
    int held = 0;  // number of behaviours that have started but not yet cleaned up
    Strong<AnimatorController> vanishing = MakeAsset<AnimatorController>();

    LivesLongRunTest() {
        ProvideAIMachines();
        Director::Install(world);
        Navigation::Install(world);
        Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {64, 0, 0}, {64, 0, 64}, {0, 0, 64}}, {0, 2, 1, 0, 3, 2}}));
        for (int id : {1, 2, 10, 20, 50, 60, 100, 2001}) world.Behaviour(id);
        world.Add("hold", R"({"R0": {"does": "hold"}})");
        TestNode::scripts["hold"] = {
            .awake = [this] { ++held; },
            .complete = [this] { --held; },
            .update = [this] { return chance.Range(0, 30) ? ActionStatus::Running : ActionStatus::Success; }};
        world.AddEffect(9, world.AddTemplate<ParticleSystemLoopController>("glow"));
        TableOf<pet_common_config>().CreateData(0);
        world.MonsterType(1).cankickout = 1;
        world.MonsterRow(7,
                         "{monsterType = 1, volume = 2, delayRemove = 500, deadBehavior = 60, bornBehavior = 50, "
                         "footEffect = 9, moveSpeed = 300}");
        AddModels();
        AddVanishing();
        AddBuffs();
        SceneObject& stop = SceneObject::Create("stop");
        SceneObject& wagon = SceneObject::Create("wagon", &stop.transform());
        train = &wagon.AddComponent<Train>([](Train& made) { made.SetEnabled(false); });
        ListenInScripts();
    }
    ~LivesLongRunTest() override {
        TableOf<buffconfig>().CreateData(0);
        now = nullptr;
    }

    void AddModels() {
        for (int id : {1, 2}) {
            charModelInfo& body = models.Body(id, id == 1 ? "wolf.ab" : "horse.ab", "HP_MOUNT HP_TAG_BILLBOARD");
            body.Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 2.0f};
        }
        models.Start();
        AssetBundleNameLOD::Instance().Initialize({"wolf.ab", "horse.ab", "glow.ab"});
    }
    // Adds an animation controller with a state that hides the creature half-way and then changes to the other one. A
    // model that is shown again starts in the first state, which hides nothing.
    void AddVanishing() {
        auto hide = MakeAsset<ActorAnimEventCreatureVisibleScriptableObject>();
        hide->m_IsVisible = hide->m_IsShadowVisible = hide->m_IsHUDVisible = false;
        hide->m_EntityTypeFilter = {TYPE_MONSTER, TYPE_HUMAN_MONSTER, TYPE_NPC,         TYPE_COLLECTABLE,
                                    TYPE_PET,     TYPE_PLAYER_PET,    TYPE_OTHER_PLAYER};
        auto clip = MakeAsset<AnimationClip>();
        clip->length = 1;
        clip->events = {{.time = 0.3f, .function = "OnActorAnimEvent", .argument = {}, .asset = hide}};
        AnimatorState vanish, stand;
        vanish.name = "vanish";
        vanish.clip = clip;
        stand.name = "stand";
        AnimatorTransition& after = vanish.transitions.emplace_back();
        after.to = "stand";
        after.hasExitTime = true;
        vanishing->ChangeLayers().emplace_back().machine.states = {stand, vanish};
    }
    // Adds three buffs: 1 scales its target, 2 makes it glow and forbids turning, 3 hooks it to the caster.
    static void AddBuffs() {
        TableOf<buffconfig>().CreateData(0);
        for (int id : {1, 2, 3}) {
            buffconfig row;
            row.id = id;
            row.hasStateEffect = true;
            row.animatorSpeed = -1;
            if (id == 1) row.scale = 150;
            if (id == 2) row.groundeff = 9;
            if (id == 2) row.disableTurn = 1;
            if (id == 3) row.jsonData = R"({"hookHP": "saddle"})";
            row.DoneRead("");
            row.hasStateEffect = true;
            TableOf<buffconfig>().Add(std::move(row));
        }
    }
    void ListenInScripts() {
        now = this;
        world.scripts.SetFunction("Disturb", [](lua_State*) {
            if (now && now->depth < 3 && now->chance.Range(0, 6) == 0) now->Disturb();
            return 0;
        });
        world.scripts.Run(R"(for _, event in ipairs{"OnRemove", "OnAbnormalChange", "OnCommandStop", "OnCommandEnd",
                                 "OnCommandMoveStop", "OnEntityEvent", "OnTeleportEvent", "OnAttrChange", "OnBuffEvent",
                                 "OnBodyLoadDone"} do
                                 listener[event] = function() Disturb() end
                             end)");
        world.entities->onEntityRemoveEvent.Add([this](int64_t) {
            if (depth < 3 && chance.Range(0, 6) == 0) Disturb();
        });
    }
    static inline LivesLongRunTest* now = nullptr;

    float Place() { return chance.Range(20.0f, 44.0f); }
    Creature* Any() {
        std::vector<Creature*> all;
        for (auto& [handle, creature] : world.entities->entities())
            if (creature && creature.get() != &world.player) all.push_back(creature.get());
        return all.empty() ? nullptr : all[size_t(chance.Range(0, int(all.size())))];
    }

    // ---- creation and removal
    bool Come(Creature& owner) {
        if (world.entities->entities().size() > 40) return false;
        static constexpr int kinds[] = {TYPE_MONSTER,      TYPE_HUMAN_MONSTER, TYPE_NPC, TYPE_COLLECTABLE,
                                        TYPE_OBJ,          TYPE_TELEPORT,      TYPE_PET, TYPE_PLAYER_PET,
                                        TYPE_OTHER_PLAYER, TYPE_OTHER_PLAYER};
        const int kind = kinds[chance.Range(0, int(std::size(kinds)))];
        auto fill = [&](auto& record) {
            record.set_id(7);
            record.set_body(kind == TYPE_OBJ || kind == TYPE_TELEPORT ? 9 : 1);
            record.set_owner(kind == TYPE_PLAYER_PET || chance.Range(0, 2) ? world.player.handle() : owner.handle());
            record.set_is_robot(chance.Range(0, 4) == 0);
            record.set_entity_ai_state(chance.Range(0, 3) == 0 ? 1 << 8 : chance.Range(0, 3));
        };
        auto fillPerson = [&](actor_attr& record) {
            fill(record);
            record.set_mount(2);
        };
        const Vec3 place{Place(), 0, Place()};
        Creature& made =
            kind == TYPE_OTHER_PLAYER ? world.MakePerson(kind, place, fillPerson) : world.Make(kind, place, fill);
        lives.push_back({made.objectLookupID, made.handle(), made.creaturePtr()});
        if (!made.transform().Find("saddle"))
            SceneObject::Create("saddle", &made.transform()).AddComponent<TransformHook>();
        return true;
    }
    bool Go(Creature& who) {
        const int64_t handle = who.handle();
        world.Remove(who, chance.Range(0, 2) ? 0 : 0.3f);
        return !world.entities->FindEntity(handle);
    }
    bool BeAnnouncedAgain(Creature& who) {
        if (!who.IsEntityOf(TYPE_OTHER_PLAYER)) return false;
        auto record = EntityAttribute::Get<actor_attr>();
        who.EntityAttr()->CopyTo(*record);
        record->set_x(int(Place() * 100));
        record->set_hp(chance.Range(0, 2) ? 50 : 0);
        return !world.entities->CanEntityCreate(record);
    }
    bool AskWhoHasGone(Creature&) {
        const Life& life = lives[size_t(chance.Range(0, int(lives.size())))];
        if (life.pointer->IsVaild()) return false;
        EXPECT_FALSE(life.Answers());
        return true;
    }

    // ---- attributes
    bool Die(Creature& who) { return SetHealth(who, 0); }
    bool LiveAgain(Creature& who) { return SetHealth(who, 60); }
    bool SetHealth(Creature& who, uint64_t health) {
        const uint64_t before = who.GetAttrULong(creature_def::P_HP);
        const Ref<Creature> life = &who;
        who.EntityAttr()->SetULong(creature_def::P_HP, health, true);
        if (health == 0 && life && life->EntityAttr()) life->CommandDead(true, 0, world.player.handle());
        return before != health;
    }
    bool ChangeState(Creature& who) {
        constexpr int bits[] = {eEntityState::esStateRide, eEntityState::esStateRide, eEntityState::esBeYingzhi,
                                eEntityState::esStateHide, eEntityState::esStateBattle};
        const int before = who.GetAttrInt(creature_def::P_STATE);
        who.EntityAttr()->SetInt(creature_def::P_STATE, before ^ bits[chance.Range(0, int(std::size(bits)))], true);
        return true;
    }
    bool ChangeSpeed(Creature& who) {
        const float before = who.MoveSpeed();
        const Ref<Creature> life = &who;
        who.EntityAttr()->SetInt(creature_def::P_SPEED, chance.Range(100, 600), true);
        return life && life->MoveSpeed() != before;
    }
    bool ChangeSides(Creature&) {
        world.player.EntityAttr()->SetInt(creature_def::P_STAND_POINT, chance.Range(0, 3), true);
        return true;
    }

    // ---- buffs
    bool AddBuff(Creature& who) {
        const Ref<Creature> life = &who;
        const int64_t handle = who.buffs().AddClientBuff(chance.Range(1, 3));
        return life && life->EntityAttr() && CreatureBuffs::GetBuff(*life, handle);
    }
    bool RemoveBuff(Creature& who) {
        if (who.EntityAttr()->buffs.empty()) return false;
        who.buffs().RemoveBuffer(who.EntityAttr()->buffs.front()->buff_handle, true);
        return true;
    }
    bool ClearBuffs(Creature& who) {
        const bool had = !who.EntityAttr()->buffs.empty();
        who.buffs().RemoveAllBuffer(true);
        return had;
    }
    bool CastCarryingBuff(Creature& who) {
        const Creature* carrier = Any();
        if (!carrier || carrier == &who) return false;
        auto buff = otherPlayerbufferStruct::Create();
        buff->buff_handle = ++lastBuff;
        buff->id = 3;
        buff->src_handle = carrier->handle();
        who.buffs().AddBuffer(buff);
        return true;
    }
    int64_t lastBuff = 1000;

    // ---- behaviours
    bool Act(Creature& who) {
        const Ref<Creature> life = &who;
        return who.CommandAny(50, 0) > 0 && life && life->CurrentMainCommand();
    }
    bool Hold(Creature& who) {
        ActionRunner* runner = chance.Range(0, 2) ? who.mainActionRunner() : who.GetRuntimeActionRunner(0);
        if (!runner) return false;
        runner->SetRootAction("hold");
        runner->Enable();
        return held > 0;
    }
    bool Vanish(Creature& who) {
        Animator* animator = who.hasActor() ? who.actor()->actorAnimator() : nullptr;
        if (!animator) return false;
        animator->sceneObject().GetOrAddComponent<ActorAnimEventHandler>();
        animator->SetController(vanishing);
        animator->Play("vanish");
        return true;
    }
    static bool IsHiddenByClip(Creature& who) {
        return who.visiblityModule()->IsRendererLayerHiddenBy(HideEntityReasonFlag::ActorAnimEvent);
    }
    bool AppearTooEarly(Creature& who) {
        Animator* animator = who.hasActor() ? who.actor()->actorAnimator() : nullptr;
        if (!animator || !IsHiddenByClip(who)) return false;
        animator->Play("stand");
        return true;
    }
    bool ChangeShape(Creature& who) {
        who.ChangeBody(chance.Range(1, 3));
        return true;
    }
    bool Walk(Creature& who) {
        const Ref<Creature> life = &who;
        return who.CommandServerWalk({Place(), 0, Place()}, 1, false) && life && life->IsWalking();
    }
    bool Stop(Creature& who) {
        who.StopAllCommands();
        return true;
    }
    bool Blow(Creature& who) {
        who.OnRecvDamage(3);
        return true;
    }
    bool PlayTeleport(Creature& who) { return who.CommandTeleport(Place(), Place(), 0, 50, -1, -1, false); }
    bool TeleportByServer(Creature& who) {
        const Vec2 before = who.GetPosition2D();
        const Ref<Creature> life = &who;
        world.entities->SubSystem<EntityTeleportSubSystem>()->HandleEntityTeleport(
            who.handle(), {.x = int(Place() * 100), .z = int(Place() * 100)});
        return life && life->GetPosition2D() != before;
    }
    bool ChooseTarget(Creature&) {
        const int64_t before = world.player.currentTargetHandle();
        chance.Range(0, 2) ? void(world.player.TargetNextEnemy(0, 1))
                           : void(world.player.ChangeTargetRandomly(true, 0, 0, 0));
        return world.player.currentTargetHandle() != before;
    }
    bool Attack(Creature& who) {
        auto* other = dynamic_cast<Avatar*>(&who);
        if (other) world.player.SetAggressor(*other);
        return other;
    }

    // ---- mounts, hooks and trains
    static TransformHook* SaddleOf(Creature& who) {
        Transform* saddle = who.transform().Find("saddle");
        return saddle ? saddle->GetComponent<TransformHook>() : nullptr;
    }
    bool Carry(Creature& who) {
        Creature* rider = Any();
        return rider && rider != &who && who.creatureHookerModule()->Hook(0, rider->objectLookupID, 0, "saddle");
    }
    bool LetGo(Creature& who) {
        const Ref<Creature> life = &who;
        const TransformHook* saddle = SaddleOf(who);
        const bool carried = saddle && saddle->targetNode();
        who.creatureHookerModule()->UnHookAll(0, -1);
        return carried && life && !(SaddleOf(*life) && SaddleOf(*life)->targetNode());
    }
    // Returns whether any creature sits on a visible mount. Mounts load from their bundle some time after the rider has
    // mounted.
    bool SeeARider(Creature&) {
        for (auto& [handle, creature] : world.entities->entities())
            if (creature && creature->hasActor() && creature->actor()->hasActiveMountActor()) return true;
        return false;
    }
    bool TakeTheTrain(Creature& who) {
        train->GetOn(who);
        return train->IsRunning();
    }
    bool Arrive(Creature&) {
        const bool ran = train->IsRunning();
        train->Arrive();
        return ran;
    }
    bool BeFollowed(Creature& who) {
        who.CreateFollower(chance.Range(1, 3), 1, 4, 2, true);
        return true;
    }

    void Disturb() {
        ++depth;
        using Test = LivesLongRunTest;
        static constexpr Step steps[] = {{"come", &Test::Come},
                                         {"come", &Test::Come},
                                         {"come", &Test::Come},
                                         {"go", &Test::Go},
                                         {"announced again", &Test::BeAnnouncedAgain},
                                         {"ask who has gone", &Test::AskWhoHasGone},
                                         {"die", &Test::Die},
                                         {"live again", &Test::LiveAgain},
                                         {"another state", &Test::ChangeState},
                                         {"another speed", &Test::ChangeSpeed},
                                         {"other sides", &Test::ChangeSides},
                                         {"buff", &Test::AddBuff},
                                         {"buff that hangs on somebody", &Test::CastCarryingBuff},
                                         {"end of a buff", &Test::RemoveBuff},
                                         {"end of all buffs", &Test::ClearBuffs},
                                         {"act", &Test::Act},
                                         {"hold", &Test::Hold},
                                         {"vanish", &Test::Vanish},
                                         {"appear too early", &Test::AppearTooEarly},
                                         {"another shape", &Test::ChangeShape},
                                         {"walk", &Test::Walk},
                                         {"stop", &Test::Stop},
                                         {"blow", &Test::Blow},
                                         {"teleport with a behaviour", &Test::PlayTeleport},
                                         {"teleport by the server", &Test::TeleportByServer},
                                         {"target", &Test::ChooseTarget},
                                         {"attack", &Test::Attack},
                                         {"carry", &Test::Carry},
                                         {"let go", &Test::LetGo},
                                         {"ride", &Test::SeeARider},
                                         {"train", &Test::TakeTheTrain},
                                         {"arrive", &Test::Arrive},
                                         {"follow", &Test::BeFollowed}};
        const Step& step = steps[chance.Range(0, int(std::size(steps)))];
        Creature* who = Any();
        if (who || step.run == &Test::Come) effective[step.name] += (this->*step.run)(who ? *who : world.player);
        --depth;
    }
};

}  // namespace

TEST_F(LivesLongRunTest, NothingIsLeakedAfterRandomCreatureLives) {
    const int commands = CommandPool::countActive();
    for (int i = 0; i < 8000; ++i) {
        Disturb();
        if (i % 3 == 0) world.Frame(0.05f);
    }
    depth = 3;  // Prevents further random steps.
    train->GetOff();
    world.player.StopAllCommands();
    // The last clips end. They would take minutes on slow walkers, whose animations run at the speed of their steps.
    for (int i = 0; i < 40; ++i) {
        for (auto& [handle, creature] : world.entities->entities())
            if (creature && creature->hasActor() && creature->actor()->actorAnimator())
                creature->actor()->actorAnimator()->speed = 1;
        world.Frame(0.05f);
    }
    for (auto& [handle, creature] : world.entities->entities())
        if (creature && creature->IsVisible()) EXPECT_FALSE(IsHiddenByClip(*creature)) << creature->Describe();
    while (Creature* left = Any()) world.entities->RemoveEntity(left->handle(), 0, true);
    world.Frames(40, 0.1f);
    EXPECT_EQ(ICreature::sLookup().size(), 1u) << "only the player must be left";
    EXPECT_EQ(std::count_if(lives.begin(), lives.end(), [](const Life& life) { return life.Answers(); }), 0);
    EXPECT_EQ(world.effects->EffectObjectCount(), 0);
    EXPECT_EQ(CommandPool::countActive(), commands);
    EXPECT_EQ(held, 0);
    EXPECT_EQ(world.player.CurrentTarget(), nullptr);
    for (const auto& [step, times] : effective) {
        std::cout << times << " x " << step << "\n";
        EXPECT_GT(times, 0) << step;
    }
    world.TakeComplaints();
}

}  // namespace client
