// The visibility of a creature's model, render layer, overhead display and shadow. Each is hidden as long as there is
// at least one reason (HideEntityReasonFlag). Changes take effect in the creature's late update, or at once if it gets
// no updates.
#pragma once

#include "client/common/BitFlag.h"
#include "client/entity/modules/IEntityModule.h"

namespace client {

class VisiblityModule : public IEntityModule, public EntitySystem::EntityModule::ILateUpdateEvent {
public:
    explicit VisiblityModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::VisiblityModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::visiblityModule; }
    void OnLateUpdate() override;
    void OnRecycle() override;

    void SetModelVisible(bool value, int reasons, bool deselect);
    bool IsModelVisible() const { return model_.isShown(); }
    bool IsModleHiddenBy(int reasons) const { return model_.reasons.GetAnyFlag(reasons); }
    bool isHiddenByLogic() const;
    // Removes these reasons to hide the model if `visible` is true, otherwise adds them. Doesn't show or hide the model
    // yet.
    void SetModelInvisibleFlag(bool visible, int reasons) { model_.reasons.SetFlag(reasons, !visible); }

    void SetRendererLayerVisible(bool value, int reasons, bool deselectWhenHide);
    bool IsRendererLayerVisible() const { return layer_.isShown(); }
    bool IsRendererLayerHiddenBy(int reasons) const { return layer_.reasons.GetAnyFlag(reasons); }
    void SetHUDEnable(bool value, int reasons);
    bool GetHUDEnable() const { return sign_.isShown(); }
    void SetShadowEnable(bool value, int reasons);
    bool GetShadowEnable() const { return shadow_.isShown(); }

    void MarkAllFlagsDirty() { model_.isDirty = layer_.isDirty = sign_.isDirty = shadow_.isDirty = true; }

    // True if state effects may fade the model.
    bool supportAlphaModifier = true;
    void RestoreSupportAlphaModifier() { supportAlphaModifier = true; }

private:
    struct Shown {
        BitFlag reasons;  // reasons to hide the model, layer, display or shadow
        bool isDirty = false;
        bool isShown() const { return reasons.isFalse(); }
        // Removes the hide reason `flag` if `value` is true, otherwise adds it. Returns true if this hides what was
        // visible before.
        bool Set(bool value, int flag) {
            const bool before = isShown();
            reasons.SetFlag(flag, !value);
            isDirty |= before != isShown();
            return before && !isShown();
        }
    };
    void ShowOfResting();
    void ShowModel(bool show) const;
    void ShowLayer(bool show);

    Creature& m_Creature;
    Shown model_, layer_, sign_, shadow_;
};

}  // namespace client
