// How a creature looks: body, weapon, parts and followers, each asked for by id. Loads wait their turn, removals (id 0)
// act at once.
#pragma once

#include "client/entity/creature/CreatureState.h"

namespace client {

class AttachmentSlot;
enum class eBodyParts : int32_t;

class CreatureAppearance : public CreatureState {
public:
    LATER virtual void ChangeBody(int id) {}
    LATER void ChangeWeapon(int id) {}
    LATER void ChangeFabao(int id) {}
    LATER void ChangeLingZhu(int id) {}
    LATER void ChangeFlag(int id, bool changeImmediate) {}
    LATER void ChangeHalo(int id) {}
    LATER void ChangeRune(int id) {}
    LATER void ChangeJingLing(int id) {}
    LATER void ChangeThrone(int id) {}
    LATER void ChangeBodyPart(eBodyParts part, int partID) {}
    LATER void ChangeFlowObject(int flowObjectType, int id, bool changeImmediate) {}
    LATER void ChangeWing(int id) {}
    LATER void ChangeMask(int id) {}
    LATER void ChangeHead(int id) {}
    LATER void ChangePelvisid(int id) {}
    LATER void ChangeLForearm(int id) {}
    LATER void ChangeForearm(int id) {}
    LATER void ChangeShenWen(int id) {}

    LATER virtual void ChangeBodyInternal(int bodyID) {}
    LATER virtual void ChangeBodyPartInternal(eBodyParts part, int partID) {}
    LATER virtual void RemoveBodyPartInternal(eBodyParts part) {}
    LATER virtual void ChangeWeaponInternal(int id) {}
    LATER void ChangeFlowObjectInternal(int which, int id, int flowMode, int outfitPart) {}
    LATER bool IsOutfitVisible(int index) const { return true; }
    LATER virtual void HideBodyPart(bool hide, eBodyParts bodyPart) {}
    LATER void HideWeapon(bool hide) {}
    LATER virtual int BodyID() const { return 0; }
    LATER virtual int weaponID() const { return 0; }

    // Parts as pairs: part, id, part, id.
    LATER virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) {}
    LATER virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts,
                                           float inputModelAssetCacheTime) {}
    LATER void RefreshWeaponBodyParts(int weaponId, const std::vector<int>& bodyParts) {}
    LATER virtual void CacheBodyPartAssets(int modelId, const std::vector<int>& bodyParts, float modelAssetCacheTime) {}
    LATER void SetAllBodyPartsDirty() {}
    LATER virtual void OnBodyPartsDirty() {}

    // From the actor, when a part or the body has come.
    LATER void OnBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) {}
    LATER virtual void OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton) {}
    LATER virtual void OnAttachmentChanged(AttachmentSlot& slot, bool changeSkeleton) {}
    LATER virtual bool IsBodyPartVisible(const AttachmentSlot& slot) const { return true; }

    LATER void SetFlowEnabled(bool isActive) {}
    LATER void SetFlowEnabledWithType(bool isActive, int flowType) {}
    LATER void DestroyFlowObjectByType(int which) {}
    LATER void SetFlowObjectChat(int which, const std::string& str) {}
    LATER void SetFlowObjectChatDialogue(int which, const std::string& str, float time) {}
    LATER void RefreshFlowObjects() {}

    LATER virtual bool isProjectShadowEnabled() const { return false; }
    LATER virtual bool showShadow() const { return false; }
    LATER virtual void SetShowShadow(bool value) {}
    LATER float shadowScale() const { return 0; }
    LATER float mountShadowScale() const { return 0; }
    LATER float selectionScale() const { return 1; }

    BOOST_DESCRIBE_CLASS(CreatureAppearance, (CreatureState), (), (), ())
};

}  // namespace client
