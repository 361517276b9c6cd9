// How a creature looks: body, weapon, parts and followers, each asked for by id. Loads wait their turn (LoadModule),
// removals (id 0) act at once.
#pragma once

#include "client/entity/creature/CreatureState.h"

namespace client {

class AttachmentSlot;
enum class eBodyParts : int32_t;
enum class LoadModuleFunctionType;
struct charModelInfo;

enum class StealthShowType { eUnvisible = 0, eTransparent = 1, eOther = 2 };

// What each life begins with.
struct CreatureAppearanceLife {
    StealthShowType m_StealthShowType = StealthShowType::eOther;
    float m_ShadowScale = 0.4f, m_MountShadowScale = 0, m_SelectionScale = 1;
    // Body parts that don't show: by the options or scripts, and while somebody carries it.
    std::vector<int> m_InvisbleOutfit, hiddenWhileCarried;
};

class CreatureAppearance : public CreatureState, public CreatureAppearanceLife {
public:
    // The flag is always the same one; a bit of the state word tells whether it is shown.
    static inline int stateFlagID = 1001, stateBitForFlag = 0;

    virtual void ChangeBody(int id);
    void ChangeWeapon(int id);
    void ChangeFabao(int id) override;
    void ChangeLingZhu(int id) override;
    void ChangeFlag(int id, bool changeImmediate) override;
    void ChangeFlagByState(int state) { ChangeFlag(state >> stateBitForFlag & 1, true); }
    void ChangeHalo(int id) override;
    void ChangeRune(int id) override;
    void ChangeJingLing(int id) override;
    void ChangeThrone(int id) override;
    void ChangeBodyPart(eBodyParts part, int partID);
    void ChangeFlowObject(int flowObjectType, int id, bool changeImmediate) override;
    void ChangeWing(int id);
    void ChangeMask(int id);
    void ChangeHead(int id);
    void ChangePelvisid(int id);
    void ChangeLForearm(int id);
    void ChangeForearm(int id);
    void ChangeShenWen(int id);

    // ---- what the requests come to. A shifted shape keeps its body.
    virtual void ChangeBodyInternal(int bodyID);
    void ChangeBodyPartInternal(eBodyParts part, int partID);
    void RemoveBodyPartInternal(eBodyParts part);
    void ChangeWeaponInternal(int id);
    void ChangeFlowObjectInternal(int which, int id, int flowMode, int outfitPart);
    void ChangeFlowObjectInternal(int which, int id);
    void ChangeFabaoInternal(int id);
    void ChangeJingLingInternal(int id);
    void ChangeLingZhuInternal(int id);
    void ChangeFlagInternal(int flagValue);
    void ChangeHaloInternal(int haloID);
    void ChangeRuneInternal(int runeID);
    void ChangeThroneInternal(int ID);

    void SetOutfitInVisible(const std::vector<int>& parts);
    void HideOutfitWhileCarried(const std::vector<int>& parts);
    bool IsOutfitVisible(int index) const;
    virtual void HideBodyPart(bool hide, eBodyParts bodyPart);
    void HideWeapon(bool hide);
    virtual int BodyID() const { return 0; }
    virtual int weaponID() const { return 0; }

    // ---- all at once. Parts as pairs: part, id, part, id.
    virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts);
    virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts,
                                     float inputModelAssetCacheTime);
    void RefreshWeaponBodyParts(int weaponId, const std::vector<int>& bodyParts);
    void CacheBodyPartAssets(int modelId, const std::vector<int>& bodyParts, float modelAssetCacheTime);
    void SetAllBodyPartsDirty();
    void RefreshBodyParts() { SetAllBodyPartsDirty(); }
    void RefreshVisible();  // with its followers
    void RestoreBody() { ChangeBody(BodyID()); }
    void OnBodyPartsDirty();
    virtual void InvakeBodyPartsDirtyPlinthHandler();

    std::shared_ptr<IAddonEnableData> modelBuilder() const override;
    void SetRendererLayer(int layer);  // of its model
    virtual void FlushStealthState() {}

    // ---- places on it
    bool HasAttachmentPoint(const std::string& HPName, bool isMount) const;
    // The first active node below it with that name; "^HP_" stands for all that begin so.
    bool FindTransform(const std::string& HPName, Transform*& found);
    bool HasTransform(const std::string& HPName) {
        Transform* found = nullptr;
        return FindTransform(HPName, found);
    }

    // ---- from the actor, when a part or the body has come, or goes
    void OnModelGoes() override;
    void OnBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual void OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual void OnAttachmentChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual bool IsBodyPartVisible(const AttachmentSlot& slot) const;
    bool OnMountActorLoadMount(int id, int loadedID) override { return Raise(OnMountActorLoadMount_i, id, loadedID); }

    // ---- followers
    void SetFlowEnabled(bool isActive);
    void SetFlowEnabledWithType(bool isActive, int flowType);
    void DestroyFlowObjectByType(int which);
    void SetFlowObjectChat(int which, const std::string& str);
    void SetFlowObjectChatDialogue(int which, const std::string& str, float time);
    void RefreshFlowObjects();

    // ---- shadow
    void InitializeShadowType(int shadowType) override;
    virtual bool isProjectShadowEnabled() const;
    virtual bool showShadow() const;
    void SetShowShadow(bool value);
    void PauseShadow() { SetShowShadow(false); }
    void ResumeShadow() { SetShowShadow(true); }
    float shadowScale() const { return std::max(m_ShadowScale, m_MountShadowScale); }
    float mountShadowScale() const { return m_MountShadowScale; }
    void SetMountShadowScale(float scale) { m_MountShadowScale = scale; }
    void SetupShadowWhenBodyLoaded(float scale);
    float selectionScale() const { return m_SelectionScale; }

    // ---- attributes that change how it looks
    void OnIntChange(int key, int new_value, int old_value) override;
    void OnUIntChange(int key, uint32_t new_value, uint32_t old_value) override;
    bool IntAttrChangeHandler(int key, int old_value) override;

    void BeginLife() override {
        CreatureState::BeginLife();
        Renew<CreatureAppearanceLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureAppearance, (CreatureState), (), (), ())

protected:
    void AddActor();
    void InitActor() override;
    void UpdateLoadRequest(LoadModuleFunctionType type, int slot, int id, bool changeImmediate);

private:
    void ApplyOutfitVisibility();
    void SetupColliderModuleAndShadow(int bodyID);
    void SetupColliderModule(const charModelInfo& row);
};

}  // namespace client
