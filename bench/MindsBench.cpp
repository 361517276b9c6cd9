// 200 pets of one team that chase their targets with their combat AI, compared with a hand-written switch that performs
// the same queries on the same creatures at the same ticks.
#include <benchmark/benchmark.h>

#include "client/actor/ActorTypes.h"
#include "client/assets/AssetTypes.h"
#include "client/common/CommonTypes.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/AITeam.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/skills/SkillModule.h"
#include "client/entity/skills/SkillUsage.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gamestate/ai/pet/AIPetStateManager.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "client/tables/SharedTable.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/lua/ScriptState.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"

using namespace client;

namespace {

// A pet whose target is never in reach, and which only counts its walk commands.
struct Hound : Creature {
    // Shared, because AddPet puts it into the skill module and also sets it as the usable skill.
    std::shared_ptr<SkillUsage> bite = std::make_shared<SkillUsage>();
    // Walk commands since the last TakeWalks, which sets it back to 0.
    int walks = 0;
    eWalkCommandResult CommandWalk(const Vec3&, bool, int) override {
        // Only counting keeps the pet where it is, 20 away from its wolf, so each tick meets the
        // same situation.
        ++walks;
        return eWalkCommandResult::eOK;
    }
    BOOST_DESCRIBE_CLASS(Hound, (Creature), (), (), ())
};

// The baseline: the same decisions in a single function.
struct PlainMind {
    Hound* pet;
    enum { eIdle, eChase } state = eChase;
    float healTime = 0, awayTime = 0, switchTime = 0;

    void Update(PlayerAvatar& owner) {
        const float delta = Time::delta();
        switch (state) {
            case eIdle:
                // Nothing leads from idle back to the chase. A pet that gets here stops walking,
                // which the count in Run reveals.
                return;
            case eChase:
                healTime += delta;
                // The time is added first, so it also advances without a target. Once more than 5
                // seconds have passed, the distance is tested too: the wolf is 20 away, and 400
                // isn't below 4, so the chase goes on.
                if (const Creature* target = pet->CurrentTarget();
                    (awayTime += delta) > 5 && target && pet->Distance2DSqr(*target) < 4)
                    return;
                // Pack gives the owner a last attacked target of 2, so the second condition
                // doesn't end the chase.
                if (!owner.IsNetworkStateBattle() || owner.lastAttackedTargetHandle == 0) {
                    state = eIdle;
                    return;
                }
                Chase(owner, delta);
        }
    }
    void Chase(PlayerAvatar& owner, float delta) {
        const Vec3 place = owner.GetPetStandTransform(pet->petKind())->position();
        // Distances are squared: 400 stands for 20, the number that AddPet also sets as
        // AverageAwareRange. A pet that fails here skips its walk for this tick but stays in the
        // chase state, unlike one that fails the target check below.
        if (!MapHelper::CanMove(place.x, place.y, place.z) || pet->Distance2DSqr(place) > 400) return;
        // The limit is out of reach for a benchmark; the addition and the comparison are still
        // carried out.
        if ((switchTime += delta) > 1e9f) return;
        const Creature* target = pet->CurrentTarget();
        float distance = 0;
        // Losing the target, the right to attack it or a usable skill ends the chase for good.
        if (!target || !pet->IsAttackable(*target) || !pet->skills().UsableSkill()) {
            state = eIdle;
            return;
        }
        // Within cast range there's no need to walk, so such a tick adds nothing to the count.
        if (pet->skills().IsInCastRange(target->GetPosition3D(), target->m_RadiusForSkillCollision, distance)) return;
        // A copy, so that whatever the sampling does to the point leaves the target alone.
        Vec3 point = target->GetPosition3D();
        // Hound's override takes three arguments without defaults and hides the declarations of
        // Creature, so a call with two arguments has to go through the base class.
        if (MapHelper::SampleCanMove(point, 1)) static_cast<Creature*>(pet)->CommandWalk(point, 1);
    }
};

struct Pack {
    static constexpr int count = 200;
    // Declared first, so it is destroyed after the other members.
    World world;
    ScriptState scripts;
    PlayerAvatar* owner = nullptr;
    std::vector<Hound*> pets;

    Pack() {
        GridMap::Release();  // removes the map of an earlier benchmark
        TableOf<petaiconfig>().CreateData(0);
        TableOf<pet_common_config>().CreateData(0);
        Physics::Install(world);
        Navigation::Install(world);
        RegisterCommonTypes();
        RegisterAssetTypes();
        RegisterEntitySettingsTypes();
        RegisterEntityTypes();
        RegisterActorTypes();
        Register<Hound>("Hound");
        EntityDefines::Init();
        // A flat square of 64 by 64, made of two triangles that share the diagonal from the first
        // corner to the third. The creatures stand well inside, with x from 22 to 41 and z from 30
        // to 50.
        Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {64, 0, 0}, {64, 0, 64}, {0, 0, 64}}, {0, 2, 1, 0, 3, 2}}));
        owner = &Add<PlayerAvatar>(1, TYPE_MAIN_PLAYER, {32, 0, 32}, EntityDefines::MainPlayerAndPetCampValue);
        owner->EntityAttr()->SetInt(creature_def::P_STATE, 32);
        // PlainMind goes idle when this is 0.
        owner->lastAttackedTargetHandle = 2;
        LocalPlayer::SetCreature(owner);
        for (int i = 0; i < count; ++i) AddPet(i);
        world.Frame(0.02f);  // creatures can only be attacked after their first update
    }
    // The local player and the time are global and would outlive this pack. The next benchmark
    // would otherwise find a pointer to a destroyed owner and the time that Run set last.
    ~Pack() {
        LocalPlayer::SetCreature(nullptr);
        Time::SetRealTime(std::nullopt);
    }

    template <class Kind>
    Kind& Add(int handle, int type, const Vec3& place, int camp) {
        // Type and handle go into the record before InitWithAttr receives it, and are the same
        // that OnCreate gets.
        auto record = EntityAttribute::Get<monster_attr>();
        record->set_type(type);
        record->set_handle(handle);
        Kind& made = SceneObject::Create("entity").AddComponent<Kind>();
        made.OnCreate(handle, type, true);
        made.InitWithAttr(record);
        made.SetCampValue(camp);
        made.transform().SetPosition(place);
        return made;
    }
    void AddPet(int i) {
        // Twenty places in a row, each shared by ten pets: pets 17 and 37 both stand at x = 39,
        // with their wolves straight ahead.
        const float side = float(i % 20);
        // Handles start at 1000 for pets and at 2000 for wolves, so the two ranges stay apart
        // while count is at most 1000.
        Hound& pet =
            Add<Hound>(1000 + i, TYPE_PLAYER_PET, {22 + side, 0, 30}, EntityDefines::MainPlayerAndPetCampValue);
        Creature& wolf = Add<Creature>(2000 + i, TYPE_MONSTER, {22 + side, 0, 50}, EntityDefines::EnemyNPCValue);
        pet.m_AIGroupID = EntityDefines::AIGroupPlayer;
        AITeam::Register(pet.m_AIGroupID, pet);
        pet.bite->enabled = true;
        pet.bite->slotType = SkillSlotType::eSkill;
        auto skills = std::make_shared<SkillModule>();
        skills->m_SkillUseInfo.Add(pet.bite->ID, pet.bite);
        skills->useSkillInOrder = {pet.bite->ID};
        pet.skills().m_SkillModule = skills;
        // Accepts each skill, so that no pet stops chasing for want of one.
        pet.skills().SetIsSkillUsable([](int, int, uint32_t) { return true; });
        pet.skills().SetUsableSkill(pet.bite);
        pet.SetCurrentTarget(&wolf, false);
        AIStateManagerGroup& mind = *pet.Module<AIStateManagerGroup>();
        mind.AddManager<AIPetStateManager>().AverageAwareRange = 20;
        mind.SetOwner(pet);
        mind.ChangeManager(0, true);
        // A pet that stayed idle would make the AI look cheap, so the setup stops here instead.
        if (!mind.StartAI(AIDefines::state_chase)) throw std::runtime_error("a pet that doesn't chase");
        pets.push_back(&pet);
    }
    int TakeWalks() {
        int walks = 0;
        // Reads each counter and clears it in one step, so a later call sees only newer walks.
        for (Hound* pet : pets) walks += std::exchange(pet->walks, 0);
        return walks;
    }
};

// Times one tick of all pets per iteration. The first tick runs before the timing, and its walks
// are thrown away, so that the final count covers the timed ticks alone.
template <class Think>
void Run(benchmark::State& state, Pack& pack, Think think) {
    double now = Time::realTime() + 1;  // begins one second after the time that the pets last read
    Time::SetRealTime(now);
    think();
    pack.TakeWalks();
    for (auto _ : state) {
        // The clock is set by hand, so a tick lasts 0.02 seconds of game time however fast the
        // machine is.
        Time::SetRealTime(now += 0.02);
        think();
    }
    // Each pet must walk once per tick: 1,000 iterations need 200,000 walks. This holds both
    // variants to the same outcome.
    if (pack.TakeWalks() != Pack::count * int(state.iterations())) state.SkipWithError("not every pet chases");
}

void PetsChase(benchmark::State& state) {
    Pack pack;
    Run(state, pack, [&] {
        // Updates the AI directly rather than through a world frame, which leaves the other work
        // of a frame out of the measurement.
        for (Hound* pet : pack.pets) pet->AIState()->OnUpdate();
    });
}
void PetsChase_Plain(benchmark::State& state) {
    Pack pack;
    std::vector<PlainMind> minds;
    // Each mind begins in the chase state, as the pets do after StartAI.
    for (Hound* pet : pack.pets) minds.push_back({pet});
    Run(state, pack, [&] {
        for (PlainMind& mind : minds) mind.Update(*pack.owner);
    });
}

}  // namespace

BENCHMARK(PetsChase_Plain);
BENCHMARK(PetsChase);
