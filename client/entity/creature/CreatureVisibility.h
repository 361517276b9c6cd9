// Whether a creature is seen. Each owner of a reason sets its own bits (HideEntityReasonFlag), so that nobody undoes
// another; changes show late in the frame.
#pragma once

#include "client/entity/creature/CreatureAI.h"

namespace client {

class CreatureVisibility : public CreatureAI {
public:
    LATER bool isHiddenByLogic() const { return false; }
    LATER bool IsModelHiddenBy(int reasons) const { return false; }
    LATER void SetModelVisible(bool value, int reasons, bool deselect) {}
    LATER void SetVisible(bool value, int reasons, bool deselectWhenHide) {}
    LATER void SetRendererLayerVisible(bool value, bool deselectWithDisable) {}
    LATER bool IsRendererLayerVisible() const { return true; }
    LATER void SetShadowEnable(bool isVisible, int reasons) {}
    LATER bool GetShadowEnable() const { return true; }
    LATER void SetHUDEnable(bool value, int reasons) {}
    LATER bool GetHUDEnable() const { return true; }
    LATER void PauseShadow() {}
    LATER void ResumeShadow() {}
    LATER void SetRendererLayer(int layer) {}
    using CreatureAI::SetSelectable;
    void SetSelectable(bool value) { SetSelectableWithLogic(value); }
    LATER void UpdateVisibleState() {}
    LATER void SetCullGroupState(bool isVisible) {}
    LATER void SetDistanceLOD(int level) {}
    LATER void UpdateCullingState() {}
    LATER bool enableDistanceEntityCountCull() const { return true; }
    LATER void SetHUDCull(bool value) {}
    LATER void SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes) {}
    LATER void SetOutfitInVisible(const std::vector<int>& parts) {}
    LATER virtual void RefreshVisible() {}
    LATER void RefreshBodyParts() {}
    LATER virtual void RestoreBody() {}
    LATER virtual bool isAwakeState() const { return false; }
    LATER virtual bool isSwinScene() const { return false; }
    LATER virtual void FlushStealthState() {}
    bool skipFrustumCull = false;

    BOOST_DESCRIBE_CLASS(CreatureVisibility, (CreatureAI), (), (), ())
};

}  // namespace client
