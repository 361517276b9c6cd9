// Plays effects and buffs on real creatures in random order, also from inside their own callbacks, while creatures are
// removed, change their models and change maps. In the end every object must be back in its pool, unchanged.
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/flight/EffectMoves.h"
#include "client/effects/play/EffectUtils.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/tables/ActorTables.h"
#include "client/tables/BuffEffectTables.h"
#include "engine/math/Random.h"
#include "engine/render/Render.h"
#include "tests/actor/ActorWorld.h"
#include "tests/effects/EffectWorld.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

Strong<Shader> NewShader(const std::string& name) {
    return Shader::From(
        fmt::format("#pragma shader Custom/Character/{}\n#pragma property float _Alpha 1\n"
                    "#pragma property float _gridAlpha 1\n#pragma property float _Flash 0\n"
                    "#pragma vertex standard\n#pragma fragment\nvoid main() {{ fragColor = vec4(1); }}",
                    name));
}

struct EffectsLongRunTest : testing::Test {
    NullDevice device;
    WithManagedEntities<WithEffects<ActorWorld>> world;
    GameEffectMgr& effects = *world.effects;
    // another seed for each shuffled run
    Random chance{uint64_t(31 + testing::UnitTest::GetInstance()->random_seed())};
    std::vector<Strong<Shader>> shaders;
    std::vector<Ref<Creature>> wolves;
    std::vector<std::pair<Ref<Creature>, int64_t>> buffs;
    std::map<std::string, int> effective;  // how often each step had an effect
    int depth = 0, lastBuff = 0;
    static constexpr std::pair<const char*, const char*> pictures[] = {{"glow", "ParticleSystemLoopController"},
                                                                       {"spark", "ParticleSystemLifeController"},
                                                                       {"flash", "ParticleSystemController"}};

    EffectsLongRunTest() {
        InstallRender(world, device);
        for (const char* name : {"CH_Fade", "CH_Dissolve", "CH_Reappear", "CH_MonsterRim", "CH_Coated"})
            shaders.push_back(NewShader(name));
        for (int body : {1, 2}) {
            charModelInfo& row = world.Body(body, fmt::format("wolf{}.ab", body), "HP_TAG_FOOT HP_TAG_OVERHEAD",
                                            R"(, "IsRenderBody": "eBody")");
            row.Bounds = {0.0f, 1.0f, 0.0f, 0.4f, 2.0f};
            row.flashArgs = std::vector<float>{body == 1 ? 0.0f : 2.0f, 0.1f, 0.1f};
        }
        world.Add("materialconfig/sharedres/frozen.ab",
                  {{"frozen", "data",
                    R"({"MaterialConfig": {"affectRenderBody": 1, "materialData": [{"material": "Coat"}]}})",
                    "MaterialConfig"},
                   {"Coat", "material", R"({"shader": "Custom/Character/CH_Coated"})"}});
        // A change of map releases the effects' templates, so they must come from bundles, from which they can be
        // loaded again.
        for (const auto& [name, controller] : pictures)
            world.Add(
                fmt::format("{}.ab", name),
                {{name, "template", fmt::format(R"({{"components": {{"{}": {{"SleepDelay": 0.1}}}}}})", controller)}});
        world.Start();
        commonconfig places;
        places.HP_TAG_FOOT = "HP_TAG_FOOT";
        places.HP_TAG_OVERHEAD = "HP_TAG_OVERHEAD";
        TableOf<commonconfig>().CreateData(1);
        TableOf<commonconfig>().Add(places);
        for (int id = 1; id <= 3; ++id)
            world.AddEffect(id, fmt::format("{}.ab", pictures[id - 1].first), id == 2 ? 400 : 0);
        AssetBundleNameLOD::Instance().Initialize({"wolf1.ab", "wolf2.ab", "glow.ab", "spark.ab", "flash.ab"});
        EffectBallisticsConfig arc;
        arc.Paths = {{.Points = {{}, {{0, 2, 0}, 0.5f}, {}}, .PathType = 1}};
        EffectBallisticsManager::Instance().Add("arc", arc.Save());
        AddBuffs();
    }
    ~EffectsLongRunTest() {
        TableOf<buffconfig>().CreateData(0);
        EffectBallisticsManager::Release();
    }

    void AddBuffs() {
        TableOf<buffconfig>().CreateData(0);
        const std::function<void(buffconfig&)> kinds[] = {
            [](buffconfig& row) { row.footeff = 1; },          [](buffconfig& row) { row.headeff = 2; },
            [](buffconfig& row) { row.material = "frozen"; },  [](buffconfig& row) { row.scale = 150; },
            [](buffconfig& row) { row.animatorSpeed = 5000; }, [](buffconfig& row) { row.groundeff = row.haloeff = 1; },
            [](buffconfig& row) { row.constantEffect = 1; }};
        for (const auto& fill : kinds) {
            buffconfig row;
            row.id = ++lastBuff;
            row.hasStateEffect = true;
            row.animatorSpeed = -1;
            fill(row);
            TableOf<buffconfig>().Add(std::move(row));
        }
    }

    // ---- random steps

    Creature* Any() {
        std::erase(wolves, nullptr);
        return wolves.empty() ? nullptr : wolves[size_t(chance.Range(0, int(wolves.size())))].get();
    }
    bool Come() {
        if (wolves.size() > 12) return false;
        Creature& wolf = world.Spawn(TYPE_MONSTER, {chance.Range(28.0f, 36.0f), 0, chance.Range(26.0f, 40.0f)});
        wolf.ChangeBody(chance.Range(1, 3));
        wolves.emplace_back(&wolf);
        return true;
    }
    bool Go(Creature& wolf) {
        world.Remove(wolf, chance.Range(0, 2) ? 0 : 0.3f);
        std::erase(wolves, Ref<Creature>(&wolf));
        return true;
    }
    int last = 1;  // the handle of the latest effect
    bool Play(Creature* on) {
        EffectObject* effect = nullptr;
        const int id = chance.Range(1, 4);
        const LifeTimeType life = chance.Range(0, 2) ? LifeTimeType::Once : LifeTimeType::Loop;
        const bool plays = on && chance.Range(0, 2)
                               ? EffectUtils::LoadEffect(on->transform(), effect, id, "", {}, 0, nullptr, nullptr, 0)
                               : effects.IEffectManager::PlayEffect(effect, id, 0, {32, 1, 32}, 0, life);
        if (!plays) return false;
        last = effect->Handle();
        effect->onAssetLoadFinishAction = [this](SceneObject&) { Perhaps(); };
        if (!on || chance.Range(0, 3)) return true;
        EffectMoveBase* move = EffectMoveCreator::Create(*effect, "arc", {30, 1, 30}, on->GetHitMassCenter(), nullptr,
                                                         on->creaturePtr(), 0, 1, chance.Range(0.0f, 20.0f));
        const auto arrive = [this, owner = effect->ThisWeakPtr()](const Vec3&) {
            Perhaps();
            owner->RequestSleep(true);
        };
        move->onCollision = move->onTimeout = arrive;
        move->Run();
        return true;
    }
    bool End(bool fades) {
        const int handle = chance.Range(std::max(1, last - 30), last + 1);
        if (!effects.FindEffect(handle)) return false;
        fades ? effects.SleepEffect(handle) : effects.StopEffect(handle);
        return true;
    }
    bool Enchant(Creature& wolf) {
        buffs.emplace_back(&wolf, wolf.buffs().AddClientBuff(chance.Range(1, lastBuff + 1)));
        return true;
    }
    bool Disenchant() {
        if (buffs.empty()) return false;
        const auto which = buffs.begin() + chance.Range(0, int(buffs.size()));
        const auto [wolf, handle] = *which;
        buffs.erase(which);
        if (wolf) wolf->buffs().RemoveBuffer(handle, true);
        return bool(wolf);
    }
    bool Fade(Creature& wolf) {
        StateEffectManager& looks = *wolf.stateEffect();
        const float seconds = chance.Range(0.0f, 0.4f);
        const std::function<void()> kinds[] = {
            [&] { looks.EnableFadeIn(seconds, true); }, [&] { looks.EnableFadeOut(seconds, true, true); },
            [&] { looks.EnableGridFadeIn(seconds, true); }, [&] { looks.EnableDissolve(seconds, chance.Range(0, 2)); },
            [&] { looks.EnableReappear(seconds, Color::red, 0.1f); }};
        kinds[chance.Range(0, 5)]();
        return looks.HasEffectSlot(eShader) || looks.HasEffectSlot(eGridFade);
    }
    bool ChangeMap() {
        if (chance.Range(0, 10)) return false;
        effects.StopAllEffect();
        PoolManager::ClearDespawned();
        return true;
    }

    void Perhaps() {
        if (depth < 3 && chance.Range(0, 3) == 0) Disturb();
    }
    void Disturb() {
        ++depth;
        Creature* wolf = Any();
        const std::pair<const char*, std::function<bool()>> steps[] = {
            {"come", [&] { return Come(); }},
            {"go", [&] { return wolf && wolves.size() > 4 && Go(*wolf); }},
            {"play", [&] { return Play(wolf); }},
            {"play too", [&] { return Play(wolf); }},
            {"stop", [&] { return End(false); }},
            {"sleep", [&] { return End(true); }},
            {"buff", [&] { return wolf && Enchant(*wolf); }},
            {"end of a buff", [&] { return Disenchant(); }},
            {"fade", [&] { return wolf && Fade(*wolf); }},
            {"blow",
             [&] {
                 return wolf && (wolf->stateEffect()->EnableHitFlashEffect(),
                                 wolf->stateEffect()->HasEffectSlot(eFlashModifier));
             }},
            {"another body", [&] { return wolf && (wolf->ChangeBody(chance.Range(1, 3)), true); }},
            {"another map", [&] { return ChangeMap(); }}};
        const auto& [name, run] = steps[chance.Range(0, int(std::size(steps)))];
        effective[name] += run();
        --depth;
    }

    // ---- clean-up and checks

    void Leave() {
        depth = 3;  // Prevents further random steps.
        while (Disenchant()) {
        }
        while (Creature* wolf = Any()) {
            world.entities->RemoveEntity(wolf->handle(), 0, true);
            std::erase(wolves, Ref<Creature>(wolf));
        }
        for (int handle = 1; handle <= last + 10; ++handle) effects.SleepEffect(handle);
        world.Frames(40, 0.1f);
    }
    static std::vector<const MeshRenderer*> PooledRenderers() {
        std::vector<const MeshRenderer*> all;
        for (const char* name : {PreDefinedSpawnPools::Effects, PreDefinedSpawnPools::Attachments})
            for (const auto& each : PoolManager::GetSpawnPool(name).PrefabPools())
                for (const Ref<Transform>& copy : each->despawned())
                    for (const MeshRenderer* renderer : copy->sceneObject().GetComponentsInChildren<MeshRenderer>(true))
                        all.push_back(renderer);
        return all;
    }
    // Counts the materials that no pooled model uses.
    static int CountSpareMaterials() {
        std::set<const Material*> worn;
        for (const MeshRenderer* each : PooledRenderers())
            for (const Strong<Material>& material : each->sharedMaterials()) worn.insert(material.get());
        int count = 0;
        for (size_t i = 0; i < ObjectSlots::Count(); ++i) {
            const auto* material = dynamic_cast<Material*>(ObjectSlots::slots[i].object);
            count += material && !worn.contains(material);
        }
        return count;
    }
};

TEST_F(EffectsLongRunTest, NothingIsLeakedAfterARandomRunOfEffectsAndBuffs) {
    // Warms up, so that everything has been loaded once.
    for (int i = 0; i < 300; ++i) {
        Disturb();
        world.Frame(0.05f);
    }
    Leave();
    const int materials = CountSpareMaterials();
    effective.clear();
    depth = 0;
    for (int i = 0; i < 5000; ++i) {
        Disturb();
        if (i % 2) world.Frame(0.05f);
    }
    Leave();
    EXPECT_EQ(effects.EffectObjectCount(), 0);
    EXPECT_LE(CountSpareMaterials(), materials + 1) << "only the ice material may have been loaded since";
    for (const char* name : {PreDefinedSpawnPools::Effects, PreDefinedSpawnPools::Attachments})
        EXPECT_EQ(PoolManager::GetSpawnPool(name).Count(), 0) << name;
    EXPECT_FALSE(PooledRenderers().empty());
    for (const MeshRenderer* each : PooledRenderers()) {
        const Material* shown = each->sharedMaterials().empty() ? nullptr : each->sharedMaterials()[0].get();
        EXPECT_TRUE(!shown || shown->name() == "RendererProxyDefault") << shown->name();
    }
    for (const auto& [step, times] : effective) {
        std::cout << times << " x " << step << "\n";
        EXPECT_GT(times, 0) << step;
    }
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
