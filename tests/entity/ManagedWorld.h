// The game's entity world with its configuration and pool, a player at (32, 32), and a camera ten metres behind, which
// looks along +z:
//
//     ManagedWorld world;
//     Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 34});
//     world.Frames(3, 0.05f);
//     EXPECT_TRUE(wolf.IsVisible());
#pragma once

#include "client/action/ActionTypes.h"
#include "client/assets/AssetTypes.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/GameFrame.h"
#include "client/steps/StepTypes.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {

struct TestCameraRoot : Component, IMainCameraController {
    Camera* targetCamera() const override { return GetComponent<Camera>(); }
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>&, bool) override {}
    bool GetFollowTarget(Transform*& target) const override {
        target = nullptr;
        return false;
    }
    float cameraDistance() const override { return 10; }
    float maxCameraDistance() const override { return 10; }
    BOOST_DESCRIBE_CLASS(TestCameraRoot, (Component), (), (), ())
};

// Fills in the smallest configuration that works.
void FillEntityConfig(EntityConfig& config);

template <class World>
struct WithManagedEntities : WithEntities<World> {
    Ref<EntityConfig> config;
    Ref<EntityManager> entities;
    Ref<Camera> camera;
    Ref<Creature> hero;

    WithManagedEntities() {
        RegisterAssetTypes();
        RegisterActionTypes();
        RegisterStepTypes();
        Register<Camera>("Camera");
        Register<TestCameraRoot>("TestCameraRoot");
        EntityDefines::Init();
        config = &SceneObject::Create("config").AddComponent<EntityConfig>(FillEntityConfig);
        SceneObject::Create("pool").AddComponent<EntityPool>();
        BoxCollider& plane = SceneObject::Create("plane").AddComponent<BoxCollider>(
            [](BoxCollider& box) { box.size = {1000, 0.01f, 1000}; });
        entities = &SceneObject::Create("entities").AddComponent<EntityManager>([&](EntityManager& made) {
            made.m_inputMainPlane = &plane;
        });
        SceneObject& eye = SceneObject::Create("camera");
        camera = &eye.AddComponent<Camera>();
        eye.transform().SetPosition({32, 2, 22});
        GameFrame::SetMainMapCameraRoot(&eye.AddComponent<TestCameraRoot>());
        hero = &Spawn(TYPE_MAIN_PLAYER, {32, 0, 32});
        PlayerAvatarControl::SetPlayerAvatar(hero.get());
        hero->SetCampValue(EntityDefines::MainPlayerAndPetCampValue);
    }
    ~WithManagedEntities() {
        MsgDispatcher::Instance().OnDestroy();  // Removes the test's own listeners.
        entities->onEntityRemoveEvent.Clear();
        DestroyImmediate(entities->sceneObject());
        PlayerAvatarControl::SetPlayerAvatar(nullptr);
        GameFrame::SetMainMapCameraRoot(nullptr);
    }

    CountedPtr<monster_attr> Record(int kind, const Vec3& place) {
        auto record = EntityAttribute::Get<monster_attr>();
        record->set_handle(++lastHandle_);
        record->set_type(kind);
        if (kind == TYPE_PLAYER_PET && hero) record->set_owner(hero->handle());
        record->set_x(int(place.x * 100));
        record->set_y(int(place.z * 100));
        return record;
    }
    Creature& Spawn(int kind, const Vec3& place) {
        this->Options(kind);
        Creature& made = *EntityManager::CreateEntity(Record(kind, place));
        made.SetLocationXZ(place.x, place.z);
        return made;
    }
    void Remove(Creature& creature, float delay = 0) { entities->RemoveEntity(creature.handle(), delay, false); }

private:
    int64_t lastHandle_ = 1000;
};

using ManagedWorld = WithManagedEntities<TestWorld>;

}  // namespace client
