// A world in which effects play. Their templates are made in code, so no bundle is needed. WithEffects<Base> adds
// effects to another world.
//
//     EffectWorld world;
//     world.AddEffect(1, world.AddTemplate<ParticleSystemLoopController>("spark"));
//     EffectObject* spark = world.Play(1);
#pragma once

#include "client/app/GamePools.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/effects/EffectTypes.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/play/HowEffectsEnd.h"
#include "client/entity/EntityTypes.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"
#include "engine/tween/Tween.h"
#include "tests/assets/BundleWorld.h"

namespace client {

template <class Base>
class WithEffects : public Base {
    struct Pools : IEffectWorld {
        TransformPool* GetEffectObjectPool() override { return ContainerObjectPoolManager::GetEffectObjectPool(); }
    };
    std::shared_ptr<IEffectWorld> before_ = std::exchange(EffectSystemLocator::world, std::make_shared<Pools>());

public:
    GameEffectMgr* effects = nullptr;

    WithEffects() {
        RegisterAssetTypes();
        RegisterEffectTypes();
        RegisterEntityTypes();
        Tweens::Install(*this);
        PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
        PoolManager::DestroyAll();
        CreateGamePools();
        SceneObject::Create("loaders").AddComponent<AssetLoader>();
        effects = &GameEffectMgr::Create();
        effects->EffectInfoDict().CreateData(8);
        effects->StartupApplication();
    }
    ~WithEffects() { EffectSystemLocator::world = before_; }

    // Creates an effect's template with this controller. Returns the name of the template's bundle.
    template <class Controller>
    std::string AddTemplate(const std::string& name, std::function<void(Controller&)> setup = {}) {
        SceneObject& made = SceneObject::Create(name);
        Controller& controller = made.AddComponent<Controller>();
        controller.SleepDelay = 0.1f;
        if (setup) setup(controller);
        for (const char* pool : {"[Pool]GameEffect", GameEffectMgr::UIPool, PreDefinedSpawnPools::DropObjectEffect})
            AssetPoolLoader::CreatePrefabPool(PoolManager::GetSpawnPool(pool), name + ".ab", made.transform(), nullptr);
        bundles_.push_back(name + ".ab");
        AssetBundleNameLOD::Instance().Initialize(bundles_);
        return name + ".ab";
    }
    EffectInfo& AddEffect(int id, const std::string& bundle, int lifetime = 0) {
        EffectInfo info;
        info.id = id;
        info.assetbundleName = bundle;
        info.lifetime = lifetime;
        info.playWhenDownloaded = true;  // Otherwise the effect would be skipped, because its bundle isn't on the disk.
        return *effects->EffectInfoDict().Add(std::move(info));
    }
    EffectObject* Play(int id, LifeTimeType type = LifeTimeType::Once) {
        EffectObject* effect = nullptr;
        effects->IEffectManager::PlayEffect(effect, id, 0, Vec3::zero, 0, type);
        return effect;
    }

private:
    std::vector<std::string> bundles_;
};

using EffectWorld = WithEffects<BundleWorld>;

}  // namespace client
