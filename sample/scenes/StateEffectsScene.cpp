// How buffs, hits and fades change a creature: each change is switched on and off on a creature of its own.
#include "client/action/ActionDefine.h"
#include "client/action/ActionGroupPool.h"
#include "client/action/ActionKind.h"
#include "client/action/BehaviorActionConfig.h"
#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/slots/AttachmentBehavior.h"
#include "client/assets/pools/PoolManager.h"
#include "client/effects/material/MaterialGroupSwitcher.h"
#include "client/effects/play/HowEffectsEnd.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/stateeffects/StateEffects.h"
#include "client/entity/world/EntityDefines.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/render/quality/EntityQuality.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"
#include "engine/render/effects/ParticleSystem.h"
#include "sample/scenes/Beings.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

using namespace client;

// `greet` is the number of the greeting in the animator, and buff rows use it to ask for that
// state. `sparks` is the id under which Begin adds the effect that the "sparkles" buff names.
constexpr int greet = 1050, sparks = 1;
// These values are the ids of the rows in the body table. The enum is unscoped so that a body can
// stand directly in a buff's list of integers.
enum Body { Hero = 1, Stone, RimFlash, GlowFlash };

// ---- models of the creatures

Strong<AnimatorController> Moves(const Figure& figure) {
    const auto record = [&](float seconds, const std::function<void(float)>& pose) {
        Strong<AnimationClip> clip = figure.Record(seconds, pose);
        clip->loop = true;
        return clip;
    };
    // The lengths are chosen so that the loops close. The chest makes one full sine in 2 s, and
    // the greeting hand reaches 9 * 0.7 = 6.3, almost exactly one turn of 2 * kPi.
    const std::tuple<const char*, int, Strong<AnimationClip>> states[] = {
        {"stand", ActorAnimationID::stand,
         record(2,
                [&](float time) { figure.bone(Figure::Chest).SetLocalEulerAngles({2 * std::sin(time * kPi), 0, 0}); })},
        {"walk", ActorAnimationID::walk, record(kPi / 3, [&](float time) { figure.Walk(time); })},
        {"greet", greet, record(0.7f, [&](float time) {
             figure.bone(Figure::RightArm).SetLocalEulerAngles({0, 0, 150});
             figure.bone(Figure::RightHand).SetLocalEulerAngles({0, 0, 10 + 30 * std::sin(time * 9)});
         })}};
    Strong<AnimatorController> moves = MakeAsset<AnimatorController>();
    // Only nStateID and tBreak are read by the transitions below.
    moves->ChangeParameters() = {{"nStateID", ParameterType::Int}, {"nPoseID", ParameterType::Int},
                                 {"nFlagID", ParameterType::Int},  {"tBreak", ParameterType::Trigger},
                                 {"bLeave", ParameterType::Bool},  {"nIdleID"}};
    AnimatorStateMachine& machine = moves->ChangeLayers().emplace_back().machine;
    for (const auto& [name, id, clip] : states) {
        machine.states.push_back({.name = name, .clip = clip});
        // A state can be entered from any other, but only if its number is in nStateID and tBreak
        // is set. The trigger makes each switch a separate request; the number alone would go on
        // matching for as long as it stayed the same.
        machine.any.push_back(
            {.to = name, .conditions = {{"tBreak"}, {"nStateID", ConditionMode::Equals, float(id)}}, .duration = 0.2f});
    }
    return moves;
}

// Makes the template for a creature's model: a figure with an animator, the components that the
// client looks for on a body, and two sets of materials.
SceneObject& Model(const Color& color, const char* shader) {
    const Strong<Material> cloth = Paint(shader, color);
    const Figure figure = Figure::Make({}, cloth);
    SceneObject& made = *figure.object;
    made.AddComponent<Animator>().SetController(Moves(figure));
    made.AddComponent<ActorAnimControl>();
    made.AddComponent<AttachmentBehavior>([&](AttachmentBehavior& model) {
        model.RendererArray = {figure.body};
        model.IsRenderBody = eRenderBody::eBody;
        model.hasActorAnimControl = true;
    });
    made.AddComponent<MaterialSwitcher>([&](MaterialSwitcher& skins) {
        skins.mRenderer = figure.body;
        // Group 0 is the material that the figure already wears, so going back to it restores the
        // normal look. Group 1 is the gold skin that the "another skin" buff selects by its
        // number.
        skins.mMaterialGroup = {{0, {cloth}}, {1, {Paint("Scene/Lit", {0.95f, 0.8f, 0.3f, 1})}}};
    });
    return made;
}

// Adds a body in two places that belong together: a model in the pool and a row in the table.
// `flash` becomes the first of the row's flash values and differs for the bodies that show the
// other kinds of flash.
void AddBody(ActorModelConfig::Bodies& bodies, Body id, const Color& color, float flash) {
    charModelInfo row;
    row.id = id;
    // The model is added to the pool under this same name, which ties the row to it, so each id
    // needs its own.
    row.AssetbundleName = fmt::format("body {}", int(id));
    row.Bounds = std::vector<float>{0, 0.9f, 0, 0.3f, 1.8f};
    row.flashArgs = std::vector<float>{flash, 0.3f, 0.5f};
    // The flash at the rim only sets a value that the model's own shader has to show.
    const char* shader = id == RimFlash ? "Custom/Character/CH_MonsterRim" : "Custom/Character/CH_Body";
    Beings::AddTemplate(PreDefinedSpawnPools::Attachments, row.AssetbundleName, Model(color, shader));
    // Comes last because the row is moved away here, and the line above still needs its name.
    bodies.Add(std::move(row));
}

void AddBodies() {
    static int scenes = 0;  // a later table can't replace one of the same name, so each scene needs a new name
    const std::string name = fmt::format("bodies of scene {}", ++scenes);
    ActorModelConfig::LoadConfig({.bodyConfig = name});
    // The cast is to a reference, so a table of another type under this name would throw instead
    // of giving null.
    auto& bodies = dynamic_cast<ActorModelConfig::Bodies&>(**RawDataConfig::s_RawDataDictAll().Find(name));
    // The number equals the count of rows added below.
    bodies.CreateData(4);
    AddBody(bodies, Hero, Color::white, 0);
    AddBody(bodies, Stone, {0.5f, 0.5f, 0.55f, 1}, 0);
    AddBody(bodies, RimFlash, Color::white, 1);
    AddBody(bodies, GlowFlash, Color::white, 2);
}

// ---- an action of a buff, and the local player

// Turns the creature on the spot until its buff ends.
class Pirouette : public Action {
public:
    // Tells the action that its buff has ended. AddPirouette gives the graph B_BUFF_END as its one
    // shared variable to go with it.
    ActionVariable<bool> isOver;
    BOOST_DESCRIBE_CLASS(Pirouette, (Action), (isOver), (), ())

private:
    ActionStatus OnUpdate() override {
        // Scaled by the frame time, so it is one turn per second at any frame rate.
        m_Creature->SetDir(m_Creature->Dir() + 360 * Time::delta());
        return isOver ? ActionStatus::Success : ActionStatus::Running;
    }
};

// Links the action to a number that a buff can hold: the class is registered as type R0, a graph
// has R0 as its root, and a row of the behaviour table names the graph. The id of that row is
// returned for the `behavior` field of a buff.
int AddPirouette() {
    RegisterAction<Pirouette>(ActionType::R0);
    auto graph = std::make_shared<ActionDataSource>();
    // The same name goes into the graph and its root, and later into the row, which refers to the
    // graph by it.
    graph->name = graph->rootData->graph = "pirouette";
    graph->rootData->type = ActionType::R0;
    graph->rootData->sharedVariables = {B_BUFF_END};
    ActionGroupPool::Instance().SetActionDataSource(graph);
    common_behavior_config row;
    row.id = 1;
    row.behavior = graph->name;
    auto& behaviours = *BehaviorActionConfig::Instance().commonBehaviorConfig;
    behaviours.CreateData(1);
    return behaviours.Add(std::move(row))->id;
}

// Creates a local player without a model. The other creatures are its enemies, since stealth hides only enemies.
void LookOn() {
    constexpr int enemies = 2;
    EntityDefines::SetEntityRelationFlags(enemies, EntityDefines::EnemyNPCValue,
                                          EntityDefines::MainPlayerAndPetCampValue);
    // The number is far above those that Begin hands out, which run from 1 to 17, so the player
    // doesn't share one with a creature on show.
    Creature& player = Beings::Make(1000);
    player.SetCampValue(EntityDefines::MainPlayerAndPetCampValue);
    LocalPlayer::SetCreature(&player);
}

// ---- the changes that are shown, one for each creature

struct Change {
    const char* name;
    std::function<void(Creature& creature, bool on)> turn;
    Body body = Hero;
};

// Adds the buff to the tables at once and returns a change that puts it on a creature and takes it
// off again.
Change OfBuff(const char* name, const std::function<void(buffconfig&)>& fill) {
    // `handle` lives inside the closure and carries the result of adding the buff over to its
    // removal. Each copy of the closure has its own, so one copy must serve only one creature. The
    // first call can be an "off", and the handle is then still 0.
    return {name, [id = Beings::AddBuff(fill), handle = int64_t(0)](Creature& creature, bool on) mutable {
                if (on)
                    handle = creature.buffs().AddClientBuff(id);
                else
                    creature.buffs().RemoveBuffer(handle, true);
            }};
}

std::vector<Change> Buffs() {
    // Building this list already adds the buffs, so it should be built once for a scene.
    // AddPirouette runs while the last closure is being made, so its id is known before the row is
    // filled. "another shape" refers to the Stone row of AddBodies.
    return {
        OfBuff("grows", [](buffconfig& row) { row.scale = 140; }),
        OfBuff("another shape",
               [](buffconfig& row) { row.transform = std::vector<int>{Stone, ActorAnimationID::walk, 0, 0}; }),
        OfBuff("slowed", [](buffconfig& row) { row.animatorSpeed = 15; }),
        OfBuff("greets", [](buffconfig& row) { row.runanim = std::vector<int>{greet, -1, ActorAnimationID::walk}; }),
        OfBuff("walks differently",
               [](buffconfig& row) { row.replaceanim = std::vector<int>{ActorAnimationID::walk, greet}; }),
        OfBuff("turns away", [](buffconfig& row) { row.changeDir = std::vector<int>{800, 0}; }),
        OfBuff("another skin", [](buffconfig& row) { row.changeMat = std::vector<int>{1}; }),
        OfBuff("sparkles", [](buffconfig& row) { row.groundeff = sparks; }),
        OfBuff("pirouettes", [id = AddPirouette()](buffconfig& row) { row.behavior = id; })};
}

std::vector<Change> BlowsAndFades() {
    // Ignores the flag, so the creature flashes at every switch, not just at every second one.
    // Which flash appears depends on the body, which is why the same function is listed with three
    // different ones.
    const auto hit = [](Creature& creature, bool) { creature.stateEffect()->EnableHitFlashEffect(); };
    // Joins two functions on the effect manager into one `turn`. The inner closure copies both,
    // since it outlives this call.
    const auto effects = [](auto on, auto off) {
        return [=](Creature& creature, bool begins) {
            begins ? on(*creature.stateEffect()) : off(*creature.stateEffect());
        };
    };
    const auto comeBack = [](StateEffectManager& all) { all.EnableFadeIn(0.8f, true); };
    // Most changes end with the plain fade in. The grid has a fade of its own, and stealth is a
    // state that has to be switched off by its kind. It also needs the enemy relation that LookOn
    // sets up.
    return {{"hit", hit},
            {"hit, at its rim", hit, RimFlash},
            {"hit, it glows", hit, GlowFlash},
            {"fades", effects([](auto& all) { all.EnableFadeOut(1.5f, true, true); }, comeBack)},
            {"fades in a grid", effects([](auto& all) { all.EnableGridFadeOut(1.5f, true, true); },
                                        [](auto& all) { all.EnableGridFadeIn(0.8f, true); })},
            {"dissolves", effects([](auto& all) { all.EnableDissolve(1.8f, true); }, comeBack)},
            {"comes back", effects([](auto& all) { all.EnableReappear(1.8f, {1, 0.6f, 0.2f, 1}, 0.2f); }, comeBack)},
            {"steals away",
             effects([](auto& all) { all.EnableState(StateEffectBase::AllocEffectState<StateEffectStealth>()); },
                     [](auto& all) { all.DisableState(eSlealth, false); })}};
}

// Places a creature and switches `change`, such as a buff, on and off every two seconds.
void Stand(const Change& change, const Vec3& place, int handle) {
    Creature& creature = Beings::Make(handle, change.body);
    creature.InitEntityPropertyForDisplayLogic();
    creature.SetLODSetting(MakeAsset<EntityLODSettingData>());
    creature.ChangeBody(change.body);
    creature.transform().SetPosition(place);
    // Turns the creature to face the camera, which stands on the side of negative z.
    creature.SetDir(180);
    creature.SetCampValue(EntityDefines::EnemyNPCValue);
    Sign(change.name, place + Vec3{0, 2.05f, 0}, 0.17f);
    // Copies `turn` because the list that holds `change` is a temporary in Begin and is gone
    // before the first frame. `before` starts at -1 so that period 0 counts as new.
    EachFrame(creature.sceneObject(), [&creature, turn = change.turn, before = -1](float time) mutable {
        // Numbers the periods of two seconds. Odd ones are "on": from 0 to 2 s the change is off,
        // from 2 to 4 s it is on, from 4 to 6 s it is off again.
        const int now = int(time / 2);
        // The order of the two tests matters. While the body is still loading, `before` is left
        // alone, so the switch is made as soon as the body is ready instead of being lost.
        if (!creature.actor()->IsBodyReady() || std::exchange(before, now) == now) return;
        // Some buffs leave the creature facing elsewhere, so it is turned back before each "on".
        // During "off" the direction it ended with stays visible.
        if (now % 2) creature.SetDir(180);
        // Starts the walk before the change is applied, so that an animation chosen by a buff
        // isn't replaced by it.
        creature.RunAnimator(ActorAnimationID::walk, false, 1);
        turn(creature, now % 2);
    });
}

// Fills the tables and pools first and makes the creatures afterwards, since they refer to the
// effect, the bodies and the buffs by id.
void Begin() {
    Beings::PrepareEffects();
    Beings::Prepare();
    Beings::AddEffect(sparks, "sparks", [](SceneObject& made) {
        made.AddComponent<ParticleSystemLoopController>();
        made.AddComponent<ParticleSystem>([](ParticleSystem& system) {
            system.SetSharedMaterial(Paint("Effect/Glow", {1, 0.8f, 0.4f, 1}, &SoftDot()).get());
            system.rateOverTime = 30;
            system.startSpeed = 1;
            system.startSize = 0.2f;
            system.startLifetime = 1.4f;
            system.radius = 0.5f;
        });
    });
    AddBodies();
    Shader::globals().SetTexture("_NoiseTex", &Noise());  // decides where dissolving models vanish first
    // Both rows draw from this one counter, so the numbers don't repeat: 1 to 9 for the buffs, 10
    // to 17 for the blows and fades.
    int handle = 0;
    const auto lineUp = [&handle](const std::vector<Change>& changes, float depth) {
        // Centres the row on x = 0 with 1.2 between neighbours. Nine creatures stand from -4.8 to
        // 4.8, eight from -4.2 to 4.2.
        const float first = -0.6f * float(changes.size() - 1);
        for (size_t i = 0; i < changes.size(); ++i) Stand(changes[i], {first + 1.2f * float(i), 0, depth}, ++handle);
    };
    lineUp(Buffs(), 0);
    // The second row stands 3.6 behind the first, as seen from the camera.
    lineUp(BlowsAndFades(), 3.6f);
    LookOn();
}

void Build() {
    Eye({0, 6.8f, -10}, {0, 0.7f, 1.4f}, 37);
    Sun({45, -25, 0});
    Ground();
    // The view is set up at once, while everything that needs the client's creatures is left to
    // the callback.
    Beings::WhenReady(Begin);
}

}  // namespace

void AddStateEffectsScene() {
    SampleScenes::Add("state_effects", "A creature's looks under buffs, hits and fades, side by side", Build);
}

}  // namespace sample
