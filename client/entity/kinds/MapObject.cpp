#include "client/entity/kinds/MapObject.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/scene/SceneModel.h"

namespace client {

void MapObject::Relocate() {
    Creature::Relocate();
    SetMoveSpeed(0);
}
void MapObject::InitProperty() {
    Creature::InitProperty();
    ChangeDir(RecordOf(*this).dir(), true);
    Relocate();
}
void MapObject::OnInitVisible() {
    SetupHUDDisplay(false);
    Creature::OnInitVisible();
}

void MapObject::SetupHUDFlags() {
    Creature::SetupHUDFlags();
    const teleportconfig* teleport = FindRow<teleportconfig>(entityID32());
    if (teleport && !teleport->isJump()) HUD_Name_DisplayFlag = eHUD_DisplayFlag::eNever;
}

void MapObject::ChangeBodyInternal(int bodyID) {
    StopAllSequences();
    m_EffectBody = body_.Play(bodyID, *this);
    if (!EntityAttr() || EntityAttr()->name().empty()) return;
    const EffectInfo* info = EffectSystemLocator::effectManager->GetEffectInfo(bodyID);
    if (!info)
        LogWarning("EffectSystemLocator.effectManager.EffectInfoDict.Get(attribute.body) unable to find {0}", bodyID);
    const bool hasBounds = info && info->Bounds.size() >= 5;
    m_BillBoardOffset.y = (hasBounds ? info->Bounds[4] : EntityDefines::characterControllerHeight) * 0.5f;
}

void MapObject::RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) {
    ChangeBodyInternal(modelId);
    RefreshWeaponBodyParts(weaponId, bodyParts);
}

void MapObject::DespawnSelf_Impl(float delay) {
    body_.Destroy();
    m_EffectBody = nullptr;
    IPooledEntity::DespawnSelf(delay);
}

}  // namespace client
