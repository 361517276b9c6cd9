// Whether a creature is seen. Each owner of a reason sets its own bits (HideEntityReasonFlag), so that nobody undoes
// another; changes show late in the creature's update.
#pragma once

#include "client/entity/creature/CreatureAI.h"
#include "client/entity/creature/HideEntityReasonFlag.h"

namespace client {

enum class StealthShowType { eUnvisible = 0, eTransparent = 1, eOther = 2 };

// What each life begins with.
struct CreatureVisibilityLife {
    bool skipFrustumCull = false;  // the culling leaves it alone
    bool m_IsFirstTimeBecomeVisible = true;
    StealthShowType m_StealthShowType = StealthShowType::eOther;
    std::vector<int> m_InvisbleOutfit;  // body parts that don't show
    double HUDOccludeCheckTime = 0;
};

class CreatureVisibility : public CreatureAI, public CreatureVisibilityLife {
public:
    // Active, not culled, and nobody hides its model.
    bool IsVisible() const override;
    bool isHiddenByLogic() const;  // hidden by more than the culling
    bool IsModelHiddenBy(int reasons) const;
    void SetModelVisible(bool value, int reasons, bool deselect);
    // With its shadow and sign.
    void SetVisible(bool value, int reasons, bool deselectWhenHide);
    void SetRendererLayerVisible(bool value, bool deselectWithDisable) override;
    bool IsRendererLayerVisible() const;
    void SetShadowEnable(bool isVisible, int reasons);
    bool GetShadowEnable() const;
    void SetHUDEnable(bool value, int reasons);
    bool GetHUDEnable() const;
    void PauseShadow() { SetShowShadow(false); }
    void ResumeShadow() { SetShowShadow(true); }
    using SelectableEntity::SetSelectable;
    void SetSelectable(bool value) { SetSelectableWithLogic(value); }
    void UpdateVisibleState();  // applies it all anew

    // ---- from the culling
    void SetCullGroupState(bool isVisible);
    void SetDistanceLOD(EntityLODSettingData* level);
    void UpdateCullingState();
    bool enableDistanceEntityCountCull() const;
    void SetDontCullFlag(DontCullFlag reason, bool value) override;
    void SetHUDCull(bool value);
    // Takes it out of the culling; `visibleYes` false gives it back.
    void SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes);
    void OnBeginFrustumCulling();
    void OnFirstTimeBecomeVisible();

    // ---- from the visibility module
    void SetRendererLayer(int layer);  // of its model
    void ShowModel(bool show);
    void OnAfterBecomeVisible();
    void OnBeforeBecomeInvisible(bool deselect);
    virtual void DeselectFromPlayerTarget();

    // ---- outfit
    void SetOutfitInVisible(const std::vector<int>& parts);
    virtual void RefreshVisible();
    void RefreshBodyParts() { SetAllBodyPartsDirty(); }
    virtual void RestoreBody() { ChangeBody(BodyID()); }
    bool isAwakeState() const override { return false; }
    bool isSwinScene() const override { return false; }
    virtual void FlushStealthState() {}

    void BeginLife() override {
        CreatureAI::BeginLife();
        Renew<CreatureVisibilityLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureVisibility, (CreatureAI), (), (), ())
};

}  // namespace client
