// Creates, finds and positions the character previews (UIActorPlayer) on the 3D stage that UI windows show.
#include "client/common/components/ScreenSnap.h"
#include "client/effects/play/EffectObjectBase.h"
#include "client/figures/DisplayModel.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/frame/GameFrame.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/core/Lists.h"

namespace client {

UIActorPlayer* UIActorScene::PlainPlayer(int index) const {
    const Ref<UIActorPlayer>* found = _playerDic.Find(index);
    return found ? found->get() : nullptr;
}
UIActorPlayer* UIActorScene::FindPlayer(int index) const {
    UIActorPlayer* player = PlainPlayer(index);
    if (!player && _playerDic.Contains(index)) LogError("UIActorPlayer {0} is Lost", index);
    return player;
}

UIActorPlayer& UIActorScene::CreatePlayer(int index, int layer, int nameID) {
    // Instantiated without a parent, so that it awakes even if the root is inactive.
    SceneObject& copy = Instantiate(*At(actorPlayerPrefabs, nameID));
    copy.transform().SetParent(actorRoot.get(), Placement::Local);
    copy.SetName(fmt::format("UIPlayer{0}", index));
    auto* player = copy.GetComponent<UIActorPlayer>();
    if (!player) throw MissingObject(fmt::format("player template {} has no UIActorPlayer", nameID));
    player->Init(index, layer);
    player->controlWaterStep = index == 0;
    _playerDic[index] = player;  // may replace a player whose object has been destroyed
    return *player;
}
UIActorPlayer& UIActorScene::FindOrCreatePlayer(int index) {
    UIActorPlayer* player = FindPlayer(index);
    return player ? *player : CreatePlayer(index, m_RendererLayer, 0);
}

void UIActorScene::_ChangeModel(int index, int modelId, int poseId, int animationId, float updateDelta) {
    actorRoot->sceneObject().SetActive(true);
    UIActorPlayer* player = FindPlayer(index);
    if (player) {
        player->ShowPlayer(true);
        player->CheckResource(modelId);
    } else {
        player = &CreatePlayer(index, m_RendererLayer, 0);
    }
    player->ShowPlayer(true);
    player->ChangeModel(modelId, poseId, animationId, updateDelta);
}

// Puts a weapon into the hand that the weapon's table row defines, and empties the other hand.
void UIActorScene::LoadWeapon(UIActorPlayer& player, int weaponId) {
    const auto part = weaponId < 1 ? std::nullopt : DisplayModel::WeaponPart(weaponId);
    if (weaponId >= 1 && !part) return LogError("missing weaponId:{0} in attachment config", weaponId);
    for (eBodyParts hand : {eBodyParts::HP_LH, eBodyParts::HP_RH})
        if (hand != part) player.LoadAttachment(int(hand), 0);
    if (part) player.LoadAttachment(int(*part), weaponId);
}

void UIActorScene::DestoryPlayers(const std::vector<int>& indexArray) {
    for (int index : indexArray) {
        const Ref<UIActorPlayer> player = PlainPlayer(index);
        _playerDic.Remove(index);
        if (player) player->DestorySelf();
    }
}
void UIActorScene::ClearPlayers() {
    for (const auto& [index, player] : std::exchange(_playerDic, {}))
        if (player) player->DestorySelf();
}

void UIActorScene::SwapActorPlayer(int index0, int index1) {
    UIActorPlayer *first = FindPlayer(index0), *second = FindPlayer(index1);
    if (!first || !second) return;
    const std::string name = first->sceneObject().name();
    first->sceneObject().SetName(second->sceneObject().name());
    second->sceneObject().SetName(name);
    const int layer = first->rendererLayer();
    first->SetRendererLayer(second->rendererLayer());
    second->SetRendererLayer(layer);
    std::swap(_playerDic[index0], _playerDic[index1]);
}

void UIActorScene::SetDragRotationAction(int index, CSGUIDragListeners& dragListener) {
    if (UIActorPlayer* player = FindPlayer(index))
        dragListener.OnDragAction = {player, &UIActorPlayerTurning::OnDrapRotate};
}

// ---- positions

void UIActorScene::ResetAllRoot() {
    allRoot->SetLocal({}, {}, Vec3::one);
}
void UIActorScene::SnapPlayer(UIActorPlayer& player, int anchorIndex, float distance) {
    ResetAllRoot();
    player.ResetTransform();
    screenSnap->SetSnapInfo(anchorIndex, distance, player.playerRoot());
    screenSnap->Snap();
}
void UIActorScene::SnapPlayer(UIActorPlayer& player, Transform& anchorTransform, float distance) {
    ResetAllRoot();
    player.ResetTransform();
    screenSnap->SetSnapInfo(anchorTransform, distance, player.playerRoot());
    screenSnap->Snap();
}

Vec3 UIActorScene::GetEffectPosByHP(int index, const std::string& hp, int cameraIndex) const {
    const UIActorPlayer* player = FindPlayer(index);
    const EffectObjectBase* effect = player ? player->GetEffect(hp) : nullptr;
    const Camera *eye = GetUIActorCamera(), *target = GameFrame::UICamera.GetCamera(cameraIndex);
    if (!effect || !eye || !target) return {};
    return target->ScreenToWorld(eye->WorldToScreen(effect->transform().position()));
}

}  // namespace client
