#include "client/entity/culling/VisiblityModule.h"

#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/ShadowModule.h"

namespace client {

bool VisiblityModule::isHiddenByLogic() const {
    return IsModleHiddenBy(HideEntityReasonFlag::isHiddenByLogic);
}

void VisiblityModule::SetModelVisible(bool value, int reasons, bool deselect) {
    if (model_.Set(value, reasons)) m_Creature.OnBeforeBecomeInvisible(deselect);
}
void VisiblityModule::SetRendererLayerVisible(bool value, int reasons, bool deselectWhenHide) {
    if (layer_.Set(value, reasons) && deselectWhenHide) m_Creature.DeselectFromPlayerTarget();
}

void VisiblityModule::ShowModel(bool show) {
    m_Creature.ShowModel(show);
    if (show) m_Creature.OnAfterBecomeVisible();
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
    if (std::exchange(model_.isDirty, false)) ShowModel(model_.isShown());
    if (std::exchange(layer_.isDirty, false)) ShowLayer(layer_.isShown());
    if (std::exchange(sign_.isDirty, false)) m_Creature.SetHUDVisible(sign_.isShown());
    if (std::exchange(shadow_.isDirty, false)) m_Creature.SetShowShadow(shadow_.isShown());
}

// The next life begins with a model that shows.
void VisiblityModule::OnRecycle() {
    if (!model_.isShown()) m_Creature.ShowModel(true);
    model_ = layer_ = sign_ = shadow_ = {};
    RestoreSupportAlphaModifier();
}

}  // namespace client
