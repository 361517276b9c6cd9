#include "client/entity/culling/VisiblityModule.h"

#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/looks/ShadowModule.h"

namespace client {

bool VisiblityModule::isHiddenByLogic() const {
    return IsModleHiddenBy(HideEntityReasonFlag::isHiddenByLogic);
}

void VisiblityModule::SetModelVisible(bool value, int reasons, bool deselect) {
    if (model_.Set(value, reasons)) m_Creature.OnBeforeBecomeInvisible(deselect);
    ShowOfResting();
}
void VisiblityModule::SetRendererLayerVisible(bool value, int reasons, bool deselectWhenHide) {
    if (layer_.Set(value, reasons) && deselectWhenHide) m_Creature.DeselectFromPlayerTarget();
    ShowOfResting();
}
void VisiblityModule::SetHUDEnable(bool value, int reasons) {
    sign_.Set(value, reasons);
    ShowOfResting();
}
void VisiblityModule::SetShadowEnable(bool value, int reasons) {
    shadow_.Set(value, reasons);
    ShowOfResting();
}

// Disabled creatures, such as drops, get no updates, so changes are applied at once.
void VisiblityModule::ShowOfResting() {
    if (!m_Creature.enabled()) OnLateUpdate();
}

void VisiblityModule::ShowModel(bool show) const {
    if (!m_Creature.hasActor()) return m_Creature.SetModelRootActive(show);
    m_Creature.actor()->SetVisible(show);
    if (MountModule* mount = m_Creature.FindModule<MountModule>()) mount->ShowMount(show);
}

void VisiblityModule::ShowLayer(bool show) {
    Actor* actor = m_Creature.actor();
    if (!actor) return;
    if (!show) return actor->SetModelRootUnVisible();
    m_Creature.SetRendererLayer(m_Creature.entityRenderLayer());
    const auto* shadow = m_Creature.FindModule<ShadowModule>();
    if (!shadow || shadow->showShadow()) actor->ResumeShadow();
}

void VisiblityModule::OnLateUpdate() {
    if (std::exchange(model_.isDirty, false)) {
        const bool show = model_.isShown();
        ShowModel(show);
        if (show) m_Creature.OnAfterBecomeVisible();
    }
    if (std::exchange(layer_.isDirty, false)) ShowLayer(layer_.isShown());
    if (std::exchange(sign_.isDirty, false)) {
        m_Creature.sign().SetHUDVisible(sign_.isShown());
        if (sign_.isShown()) m_Creature.RefreshHUDCondition();  // the rules for overhead displays may still hide it
    }
    if (std::exchange(shadow_.isDirty, false)) m_Creature.SetShowShadow(shadow_.isShown());
}

// Shows the model again, so that it is visible when the creature is next taken from the pool. Creatures with an actor
// don't need this: the actor does the same.
void VisiblityModule::OnRecycle() {
    if (!m_Creature.hasActor() && !model_.isShown()) ShowModel(true);
    model_ = layer_ = sign_ = shadow_ = {};
    RestoreSupportAlphaModifier();
}

}  // namespace client
