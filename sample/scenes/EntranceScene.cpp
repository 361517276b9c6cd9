// The entrance of a creature: an action graph shows it with its own camera, and then blends back to the map's camera.
#include "client/action/ActionGroupPool.h"
#include "client/action/ActionRunner.h"
#include "client/action/ActionTypes.h"
#include "client/actor/animation/ActorAnimPlayableBriskBehaviour.h"
#include "client/entity/creature/Creature.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/live/MapManager.h"
#include "client/steps/StepTypes.h"
#include "sample/scenes/Beings.h"
#include "sample/scenes/Landscape.h"

namespace sample {
namespace {

using namespace client;

void AddMapCamera(Camera& eye, const Figure& hero) {
    SceneObject& behind = SceneObject::Create("Behind");
    VirtualCamera& view = behind.AddComponent<VirtualCamera>();
    behind.AddComponent<FramingFollower>().distance = 7;
    behind.AddComponent<OrbitAim>();
    SceneObject& root = SceneObject::Create("MapCamera");
    root.AddComponent<CameraBrain>();
    eye.transform().SetParent(&root.transform());
    root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.defaultVcam = &view; })
        .SetFollowTarget(&hero.object->transform());
}

// The same graph as a content file: {"Parallel": [{"SwitchToSpawnCamera": {}}, {"SwitchToMapCamera": {"IsLerp": true}},
// {"Idle": {}}]}
std::string AddGraph() {
    const auto graph = std::make_shared<ActionDataSource>();
    graph->name = graph->rootData->graph = "entrance";
    graph->rootData->type = ActionType::Parallel;
    for (const ActionType type : {ActionType::SwitchToSpawnCamera, ActionType::SwitchToMapCamera, ActionType::Idle}) {
        const ActionDataPtr step = new ActionData;
        step->type = type;
        if (type == ActionType::SwitchToMapCamera) step->int32data = {0};  // IsLerp; 0 means true
        graph->rootData->children.push_back(step);
    }
    ActionGroupPool::Instance().SetActionDataSource(graph);
    return graph->name;
}

// A giant who faces the hero, with a camera in front of it that looks up at its face.
Creature& AddGiant(const Vec3& place) {
    Creature& giant = Beings::Make(1);
    giant.transform().SetPosition(place);
    const Figure body = Figure::Make({}, Paint("Scene/Lit", {0.75f, 0.5f, 0.9f, 1}));
    body.object->transform().SetParent(&giant.transform(), Placement::Local);
    body.object->transform().SetLocalScale(Vec3::one * 2);
    body.object->transform().SetLocalEulerAngles({0, 180, 0});
    body.KeepWalking();
    SceneObject& rig = SceneObject::Create("EntranceCamera", &giant.transform());
    rig.transform().SetLocalPosition({1, 0.8f, -4});
    rig.transform().LookAt(place + Vec3{0, 2.3f, 0});
    rig.AddComponent<Camera>([](Camera& made) {
        made.depth = 1;
        made.fieldOfView = 50;
    });
    body.object->AddComponent<ActorEntryAnimationSettings>(
        [&](ActorEntryAnimationSettings& made) { made.SpawnCamera = &rig; });
    return giant;
}

void Begin(Camera& eye) {
    Beings::Prepare();
    RegisterActionTypes();
    RegisterStepTypes();
    RegisterSceneCameraTypes();
    Register<MapManager>("MapManager");
    const Figure hero = Walker(1.5f);
    AddMapCamera(eye, hero);
    const std::shared_ptr<ActionRunner> runner = ActionRunner::Alloc(&AddGiant({-4, 0, 13}));
    runner->SetRootAction(AddGraph());
    EachFrame(*hero.object, [runner](float time) {
        const bool enters = std::fmod(time, 6.0f) > 4;
        if (enters && !runner->isUpdating()) runner->Enable();
        if (!enters) runner->Disable();
        runner->OnUpdate();
    });
}

void Build() {
    Camera& eye = Outside({0, 3, -7}, {0, 1, 0});
    Put(Mesh::plane(), Paint("Scene/Lit", {0.45f, 0.55f, 0.35f, 1}), {}, {20, 1, 20});
    for (int i = 0; i < 7; ++i) Tree({float(i) * 2.4f - 7.2f, 0, 4 + float(i * 5 % 4)}, 1.2f);
    Beings::WhenReady([&eye] { Begin(eye); });
}

}  // namespace

void AddEntranceScene() {
    SampleScenes::Add("entrance", "A giant enters: its own camera shows it, then the view returns to the hero", Build);
}

}  // namespace sample
