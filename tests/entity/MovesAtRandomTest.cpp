// A creature walks, leaps, is pushed, carried, killed and so on at random, and each of these may interrupt the others.
// When all has ended, it has to stand, look and walk like its twin, to whom nothing has happened.
#include "client/actor/model/Actor.h"
#include "client/common/components/TransformHook.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/creature/CreatureMoments.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/looks/AppearModule.h"
#include "client/entity/modules/CreatureHookModule.h"
#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "client/entity/trains/Train.h"
#include "client/net/NetworkManager.h"
#include "engine/navigation/Navigation.h"
#include "engine/text/Text.h"
#include "tests/RandomStory.h"
#include "tests/actor/ModelContent.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

struct Twins {
    static constexpr int dying = 1, rising = 2, leaping = JumpCommand::JumpBehavior, flying = 50;

    const int kind;
    NetWorkService service;
    KindsWorld world;
    ModelContent models{world};
    Ref<Creature> who, twin, carriers[2], carrier;  // `carrier`: the last one that has picked it up
    Ref<Train> train;

    explicit Twins(int kind) : kind(kind) {
        NetworkManager::Instance().SetNetWorkService(&service);
        Director::Install(world);
        Navigation::Install(world);
        static const NavMeshData field =
            NavMeshData::Build({{{0, 0, 0}, {64, 0, 0}, {64, 0, 64}, {0, 0, 64}}, {0, 2, 1, 0, 3, 2}});
        Navigation::Add(field);
        world.LayGround([](float x, float) { return x > 32 ? 2.0f : 0.0f; });
        AddContent();
        for (Ref<Creature>& each : carriers) {
            each = &world.Make(TYPE_NPC, {&each == carriers ? 28.0f : 34.0f, 0, 36});
            SceneObject& shoulder = SceneObject::Create("shoulder", &each->transform());
            shoulder.transform().SetLocal({0, 1.5f, 0}, Quat::Euler(60, 0, 0), Vec3::one);
            shoulder.AddComponent<TransformHook>();
        }
        train = &SceneObject::Create("train").AddComponent<Train>([](Train& made) { made.SetEnabled(false); });
        Begin();
        // Loads the mount, so that it is there at once later.
        Ride(*twin, true);
        EXPECT_TRUE(world.RunUntil([&] { return twin->actor()->hasActiveMountActor() == twin->IsMounting(); }));
    }
    ~Twins() { NetworkManager::Release(); }
    // Replaces both by new ones.
    void Begin() {
        for (const Ref<Creature>& each : {who, twin})
            if (each) world.entities->RemoveEntity(each->handle(), -1, true);
        EntityPool::GetInstance()->ClearTransform();
        carrier = nullptr;
        who = &Make({30, 0, 40});
        twin = &Make({30, 0, 44});
    }

    void AddContent() {
        world.AddBehaviour(dying, R"({"Sequence": [
            {"RunAnimator": {"AnimationID": 1080, "AnimationSpeed": 1}}, {"Sink": {"SinkSpeed": 50}}, {"Idle": {}}]})");
        world.AddBehaviour(rising, R"({"Wait": {"waitTime": 0.3}})");
        world.AddBehaviour(leaping, R"({"JumpToTarget": {"TargetPoint": "#MOVETO", "ForwardSpeed": 9, "PoseIDs": [4, 5],
                                                         "PlayEndAct": true}})");
        world.AddBehaviour(flying,
                           R"({"AddFlowForce": {"JumpTime": 0.6, "FlowAnimationID": 1020, "LandAnimationID": 0}})");
        world.MonsterRow(7, "{monsterType = 1, moveSpeed = 500, deadBehavior = 1, delayRemove = 5000}");
        world.MonsterType(1);
        models.controller = ReplaceAll(ModelContent::moves, R"("states": [)", R"("states": [{"name": "lie"},
            {"name": "leap", "transitions": [{"to": "stand", "hasExitTime": true}],
             "behaviours": [{"EndAnimationWhenStateExit": {"EndOfAnimationStateID": 0}}]}, )");
        models.controller = ReplaceAll(models.controller, R"("any": [)", R"("any": [
            {"to": "leap", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 1020}]},
            {"to": "lie", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 1080}]}, )");
        models.Body(1, "wolf.ab", "HP_TAG_BILLBOARD").Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 2.0f};
        models.Body(2, "horse.ab", "HP_MOUNT");
        models.Start();
        AssetBundleNameLOD::Instance().Initialize({"wolf.ab", "horse.ab"});
    }
    Creature& Make(const Vec3& place) {
        const auto fill = [&](auto& record) {
            record.set_id(7);
            record.set_body(1);
            record.set_owner(world.player.handle());
            record.SetInt(actor_def::P_MOUNT, 2);
            record.SetInt(creature_def::P_SPEED, 500);
            record.SetInt(creature_def::P_STATE, 0);
        };
        const bool isPerson = kind == TYPE_MAIN_PLAYER || kind == TYPE_OTHER_PLAYER;
        Creature& made = isPerson ? world.MakePerson(kind, place, fill) : world.Make(kind, place, fill);
        Wait(0.2f);
        EXPECT_TRUE(world.RunUntil([&] { return made.actor()->IsBodyReady(); }));
        return made;
    }
    void Wait(float seconds, float frame = 0.05f) {
        for (; seconds > 0; seconds -= frame) world.Frame(frame);
    }

    // ---- what happens to it
    static void Ride(Creature& rider, bool rides) {
        if (dynamic_cast<Avatar*>(&rider))
            rider.EntityAttr()->SetInt(creature_def::P_STATE, rides ? eEntityState::esStateRide : 0, true);
    }
    void Leap(const Vec3& target) {
        auto leap = CommandPool::Spawn<JumpCommand>();
        leap->Init(*who, 0, target, {});
        who->RunCommand(std::move(leap));
    }
    void Teleport(const Vec3& target) {
        world.entities->SubSystem<EntityTeleportSubSystem>()->HandleEntityTeleport(
            who->handle(), {.x = int(target.x * 100), .z = int(target.z * 100)});
    }
    void PickUp() {
        carrier = carriers[carrier == carriers[0]];
        carrier->Hook(0, *who, 0, "shoulder");
    }
    void PutDown() {
        if (carrier) carrier->creatureHookerModule()->UnHookAll(0, CarriedCreatures::idle);
    }
    void Die() {
        who->EntityAttr()->SetULong(creature_def::P_HP, 0, true);
        CreatureMoments::OnDead(*who, false, 0);
    }
    void Revive() {
        if (who->m_HasDied) who->EntityAttr()->SetULong(creature_def::P_HP, 100, true);
        if (who->m_HasDied) who->CommandRelive();  // scripts revive pets
    }
    void ComeAgain() {
        world.Remove(*who);
        Wait(0.1f);
        who = &Make({30, 0, 40});
    }
    // Nobody orders a creature to move by itself then.
    bool isHeld() const {
        const BitFlag& flag = who->m_IsNotOnGroundFlag;
        return flag.GetBit(OffGroundReason::Hook) || flag.GetBit(OffGroundReason::Train) || who->m_HasDied;
    }

    // ---- how it is afterwards
    static std::vector<std::string> StateOf(const Creature& who) {
        const Actor& actor = *who.actor();
        const Transform& body = actor.modelRoot();
        const Vec3 place = who.GetPosition3D();
        return {fmt::format("at {:.1f} {:.1f} {:.1f}", place.x, place.y, place.z),
                fmt::format("heading {:.0f}", who.Dir()),
                fmt::format("upright {:.1f} {:.1f}", who.transform().up().y, body.up().y),
                fmt::format("model {:.1f} away, size {:.1f}", Distance(body.position(), place), body.lossyScale().x),
                fmt::format("animation {} x{:.1f}", who.CurrentAnimationID(), actor.GetSpeed()),
                fmt::format("pose {}", actor.actorAnimator()->GetInteger("nPoseID")),
                fmt::format("off the ground {}", who.m_IsNotOnGroundFlag.flag),
                fmt::format("conditions {}, can walk {}", who.CheckAbnormalCondition(~0u), who.CanWalk()),
                fmt::format("moves {}, walks {}, pushed {}", who.IsMoving(), who.IsWalking(), who.HasMoveTween()),
                fmt::format("busy {}", who.CurrentMainCommand() != nullptr),
                fmt::format("rides {}", actor.hasActiveMountActor()),
                fmt::format("turns {} {}", bool(who.SupportChangeDir), bool(who.SupportChangeDirAnimation)),
                fmt::format("visible {} {}", who.IsVisible(), body.sceneObject().activeInHierarchy()),
                fmt::format("name {}, shadow {}", who.GetHUDEnable(), who.GetShadowEnable()),
                fmt::format("selectable {}", who.IsSelectable()),
                fmt::format("hidden in crowds {}", who.enableDistanceEntityCountCull())};
    }
    std::string Difference() const {
        const std::vector<std::string> is = StateOf(*who), should = StateOf(*twin);
        std::string text;
        for (size_t i = 0; i < is.size(); ++i)
            if (is[i] != should[i]) text += fmt::format("{} instead of {}; ", is[i], should[i]);
        return text;
    }
    // Ends everything. Returns what is wrong then, or "".
    std::string End() {
        Wait(0.1f);
        const bool wasHeld = isHeld();
        const Vec2 place = who->GetPosition2D();
        train->GetOff();
        PutDown();
        Revive();
        Wait(5, 0.1f);
        const Vec2 now = who->GetPosition2D();
        if (wasHeld && Distance(place, now) > 0.1f) return "it moves on";
        twin->SetLocationXZ(now.x, now.y);
        twin->SetTargetDir_Impl(who->Dir());
        Ride(*twin, who->IsMounting());
        Wait(0.3f);
        if (const std::string wrong = Difference(); !wrong.empty()) return wrong;
        for (Creature* each : {who.get(), twin.get()}) {
            Ride(*each, false);
            each->CommandServerWalk({32, 0, 32}, 1, false);
        }
        Wait(0.3f);
        const std::string wrong = Difference();
        Wait(5, 0.1f);
        return wrong + Difference();
    }
};

using Target = const Vec3&;
const std::pair<const char*, void (*)(Twins& twins, Target target)> steps[]{
    {"walk", [](Twins& t, Target target) { t.who->CommandServerWalk(target, 1, false); }},
    {"walk by itself", [](Twins& t, Target target) { t.who->CommandWalk(target, 1); }},
    {"leap", [](Twins& t, Target target) { t.Leap(target); }},
    {"fly", [](Twins& t, Target) { t.who->DoBehavior(Twins::flying); }},
    {"push", [](Twins& t, Target target) { t.who->StartMoveTween(target, Ease::Linear, 8, true); }},
    {"bounce", [](Twins& t, Target target) { t.who->StartJumpTween(target, 1, 2, Ease::Linear, 8, true); }},
    {"pick up", [](Twins& t, Target) { t.PickUp(); }},
    {"put down", [](Twins& t, Target) { t.PutDown(); }},
    {"mount", [](Twins& t, Target) { t.Ride(*t.who, true); }},
    {"dismount", [](Twins& t, Target) { t.Ride(*t.who, false); }},
    {"take the train", [](Twins& t, Target) { t.who->StopMainCommand(), t.train->GetOn(*t.who); }},
    {"get off", [](Twins& t, Target) { t.train->GetOff(); }},
    {"teleport", [](Twins& t, Target target) { t.Teleport(target); }},
    {"enter",
     [](Twins& t, Target) {
         t.who->appearModule()->PlayAppearAnimation({.move = AppearAnimationType::APPEAR, .moveTime = 0.5f}, {});
     }},
    {"die", [](Twins& t, Target) { t.Die(); }},
    {"revive", [](Twins& t, Target) { t.Revive(); }},
    {"wait", [](Twins& t, Target) { t.who->CommandAny(Twins::rising, 0); }},
    {"stop", [](Twins& t, Target) { t.who->StopAllCommands(); }},
    {"come again", [](Twins& t, Target) { t.ComeAgain(); }},
};
constexpr int ownMovements = 6;  // the first steps

std::string Play(Twins& twins, const RandomStory& story) {
    twins.Begin();
    std::string told;
    for (uint64_t seed : story) {
        Random chance(seed);
        const int step = chance.Range(0, int(std::size(steps)));
        if (step < ownMovements && twins.isHeld()) continue;
        const auto& [name, act] = steps[step];
        act(twins, {chance.Range(28.0f, 36.0f), 0, chance.Range(36.0f, 42.0f)});
        const float seconds = std::array{0.0f, 0.05f, 0.3f, 1.0f}[size_t(chance.Range(0, 4))];
        const float frame = chance.Range(0, 4) ? 0.05f : 0.5f;
        twins.Wait(seconds, frame);
        told += fmt::format("{} for {} s{}, ", name, seconds, frame > seconds ? " in a slow frame" : "");
    }
    const std::string wrong = twins.End();
    twins.world.TakeComplaints();
    return wrong.empty() ? "" : told + "then: " + wrong;
}

TEST(MovesAtRandomTest, CreatureIsAsBeforeWhenAllMovementsHaveEnded) {
    for (int kind : {TYPE_MONSTER, TYPE_OTHER_PLAYER, TYPE_MAIN_PLAYER, TYPE_PLAYER_PET}) {
        Twins twins(kind);
        EXPECT_EQ(ShortestFailure({.seed = uint64_t(kind) + 1, .stories = 400, .steps = 5},
                                  [&](const RandomStory& story) { return Play(twins, story); }),
                  "")
            << "kind " << kind;
    }
}

}  // namespace
}  // namespace client
