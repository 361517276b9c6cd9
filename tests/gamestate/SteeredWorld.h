// A player who is controlled by touches, keys and a joystick, on a floor with a wall, seen by the map's camera from
// behind and above:
//
//     SteeredWorld world;                            // the player is at (32, 32); the wall from (28, 40) to (36, 41)
//     world.Tap({32, 0, 36});
//     EXPECT_TRUE(world.Arrives({32, 0, 36}));
#pragma once

#include "client/action/BehaviorActionConfig.h"
#include "client/effects/EffectTypes.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/player/PlayerInput.h"
#include "client/gamestate/GameStateTypes.h"
#include "client/net/NetworkManager.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/navigation/Navigation.h"
#include "engine/platform/Platform.h"
#include "engine/render/Render.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/input/Hands.h"
#include "tests/entity/ManagedWorld.h"

namespace client {

struct SteeredWorld {
    // Declared before the world, because the world needs the connection until it is destroyed: it then stops all walks
    // and reports this to the server.
    struct Line {
        NetWorkService service;
        Line() { NetworkManager::Instance().SetNetWorkService(&service); }
        ~Line() { NetworkManager::Release(); }
    };

    NullDevice device;
    Line line;
    ManagedWorld world;
    Hands hands;
    PlayerInput* input;
    PlayerAvatar& hero;
    Camera* eye;

    SteeredWorld() : hero(static_cast<PlayerAvatar&>(*world.hero)) {
        SceneDefault::DeclareNames();
        InstallRender(world, device);
        Input::Install(world);
        Navigation::Install(world);
        RegisterInterfaceTypes();
        RegisterSceneTypes();
        RegisterSceneCameraTypes();
        RegisterGameStateTypes();
        RegisterEffectTypes();
        LayFloor();
        MakeCamera();
        BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
        hero.SetMoveSpeed(4);
        input = &SceneObject::Create("input").AddComponent<PlayerInput>();
        PlayerAvatarControl::EnterMode();
        world.Frame(0.02f);
    }
    ~SteeredWorld() {
        PlayerAvatarControl::LeaveMode();
        PlayerAvatarControl::ResetTeleportDisabled();
        Platform::kind = PlatformKind::WindowsPlayer;
        Navigation::Clear();
        Input::Reset();
        BehaviorActionConfig::Release();
    }

    Vec2 Pixel(const Vec3& place) const { return eye->WorldToScreen(place).xy(); }
    void Tap(const Vec3& place) {
        hands.Touch(0, Pixel(place));
        world.Frame(0.02f);
        hands.Lift(0);
        world.Frame(0.02f);
    }
    bool Arrives(const Vec3& place) {
        for (int i = 0; i < 400 && hero.Distance2D(place) > 0.1f; ++i) world.Frame(0.05f);
        return hero.Distance2D(place) <= 0.1f;
    }
    // Returns how far the player moves within a second.
    Vec3 Goes(const std::function<void()>& eachFrame = [] {}) {
        const Vec3 from = hero.GetPosition3D();
        for (int i = 0; i < 20; ++i) {
            eachFrame();
            world.Frame(0.05f);
        }
        return hero.GetPosition3D() - from;
    }

private:
    static void LayFloor() {
        SceneObject& floor = SceneObject::Create("floor");
        floor.SetLayer(SceneDefault::LAYER_NAV);
        floor.transform().SetPosition({32, -0.5f, 32});
        floor.AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {64, 1, 64}; });
        // The ground consists of four strips around the wall.
        std::vector<Vec3> corners;
        std::vector<int> triangles;
        auto strip = [&](float x0, float z0, float x1, float z1) {
            const int first = int(corners.size());
            corners.insert(corners.end(), {{x0, 0, z0}, {x1, 0, z0}, {x0, 0, z1}, {x1, 0, z1}});
            for (int corner : {0, 2, 3, 0, 3, 1}) triangles.push_back(first + corner);
        };
        strip(0, 0, 64, 40);
        strip(0, 40, 28, 41);
        strip(36, 40, 64, 41);
        strip(0, 41, 64, 64);
        Navigation::Add(NavMeshData::Build({corners, triangles}));
    }
    void MakeCamera() {
        SceneObject& behind = SceneObject::Create("behind");
        behind.AddComponent<FramingFollower>();
        behind.AddComponent<OrbitAim>();
        VirtualCamera& view = behind.AddComponent<VirtualCamera>();
        SceneObject& root = SceneObject::Create("root");
        root.transform().SetPosition({32, 14, 18});
        root.transform().SetEulerAngles({45, 0, 0});
        eye = &SceneObject::Create("eye", &root.transform()).AddComponent<Camera>();
        root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.defaultVcam = &view; });
    }
};

}  // namespace client
