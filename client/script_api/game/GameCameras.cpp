#include "client/script_api/game/GameCameras.h"

#include "client/entity/player/PlayerInput.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/camera/FollowLookAt.h"
#include "client/scene/live/AreaTriggerManager.h"
#include "client/scene/live/MapManager.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

// ---- the player's input

bool GameCameras::IsJoyMove() {
    return PlayerAvatarControl::IsJoyMove();
}
void GameCameras::ResetWalkToAngleSet() {
    PlayerAvatarControl::ResetWalkToAngleSet();
}
void GameCameras::PlayerSendNextPosToServer(const Vec3& src) {
    if (Creature* player = EntityManager::MainPlayer()) player->SendNextPosToServer(src);
}
void GameCameras::EnablePlayerInput(bool enable) {
    enable ? PlayerInput::Subscribe() : PlayerInput::UnSubcribe();
}

// ---- the camera

void GameCameras::SetupMapCamera(Creature* player, bool now) {
    IMapCamera* camera = MapCameraLocator::mapCamera();
    if (!camera) return;
    ForceDataTarget::SetTarget(player ? &player->transform() : nullptr);
    if (player)
        camera->StartFollow(player->creaturePtr(), now);
    else
        camera->StopFollow();
}
void GameCameras::SetupMapCamera(Creature* player) {
    SetupMapCamera(player, true);
    if (!CineMapCamera::Instance()) return;
    Transform* target = player ? player->cameraFollowTarget() : nullptr;
    CineMapCamera::SetActiveVirtualCameraFollowLookAt(target, target);
}
void GameCameras::SetGrayScaleEnable(bool now) {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetGrayScaleEnable(now);
}
void GameCameras::SetCameraXAxisValue(float value) {
    MapCameraLocator::SetCameraXAxisValue(value);
}
void GameCameras::SetCameraYAxisValue(float value) {
    MapCameraLocator::SetCameraYAxisValue(value);
}
void GameCameras::SetCameraAxisValue(float xValue, float yValue) {
    MapCameraLocator::SetCameraAxisValue(xValue, yValue);
}
void GameCameras::SetLookAtXZWithUICameraIndex(int index) {
    MapCameraLocator::SetLookAtXZWithUICameraIndex(index);
}
void GameCameras::ForceSerachVirtualCameraPosition() {
    if (CameraRig::cameras().empty()) return;
    if (auto* search = CameraRig::cameras()[0]->GetComponent<CinemachineSerachClosePosition>())
        search->SerachCloseCineCamera();
}
void GameCameras::AutomendCamera(bool isAutoWalking, int model) {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->AutoWalkCamera(isAutoWalking, model);
}

// ---- behaviour trees

// Returns the objects with this tag, or an empty list if the game doesn't define the tag.
static std::vector<SceneObject*> Tagged(const std::string& tag) {
    try {
        return SceneObject::FindAllWithTag(tag);
    } catch (const BadArgument&) {
        return {};
    }
}

void GameCameras::EnableAreaTriggerBehavior(int index, int groupID) {
    if (!MapManager::hasInstance()) return;
    if (AreaTriggerManager* triggers = MapManager::Instance().GetAreaTriggerManager())
        triggers->EnableBehavior(index, groupID);
}

BehaviourTree* GameCameras::GetBehaviorTreeWithGroup(SceneObject* go, int group) {
    const std::vector<BehaviourTree*> trees = go ? go->GetComponents<BehaviourTree>() : std::vector<BehaviourTree*>();
    if (trees.empty()) return nullptr;
    auto found = std::find_if(trees.begin(), trees.end(), [=](auto* tree) { return tree->group == group; });
    return found == trees.end() ? trees[0] : *found;
}
void GameCameras::PlayBehaviorTreeWithGameObject(SceneObject* go, int group) {
    if (BehaviourTree* tree = GetBehaviorTreeWithGroup(go, group)) tree->EnableBehaviour();
}
void GameCameras::PlayBehaviorTreeWithTag(const std::string& tag, const std::string& nodeName, int group) {
    for (SceneObject* each : Tagged(tag))
        if (each->name() == nodeName) return PlayBehaviorTreeWithGameObject(each, group);
}
static void SetValue(SceneObject* go, int group, const std::string& key, const Variant& value) {
    if (BehaviourTree* tree = GameCameras::GetBehaviorTreeWithGroup(go, group)) tree->SetVariable(key, value);
}
void GameCameras::SetBehaviorTreeStringValue(SceneObject* go, int group, const std::string& key,
                                             const std::string& value) {
    SetValue(go, group, key, value);
}
void GameCameras::SetBehaviorTreeFloatValue(SceneObject* go, int group, const std::string& key, float value) {
    SetValue(go, group, key, value);
}
void GameCameras::ActiveGameObjectsWithTag(const std::string& tag, bool active) {
    for (SceneObject* each : Tagged(tag))
        for (int i = 0; i < each->transform().childCount(); ++i)
            each->transform().Child(i).sceneObject().SetActive(active);
}

}  // namespace client
