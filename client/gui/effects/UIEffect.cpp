#include "client/gui/effects/UIEffect.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace client {

void UIEffectBase::OnEnable() {
    if (Graphic* graphic = GetComponent<Graphic>()) graphic->SetMaterial(look_, effectMaterial.get());
}
void UIEffectBase::OnDisable() {
    if (Graphic* graphic = GetComponent<Graphic>()) graphic->SetMaterial(look_, nullptr);
}

void CSGUIEffectCoffeeUIExtensions::Switch(bool on) {
    for (const Ref<Component>& each : m_UIEffectBaseArray)
        if (each) each->SetEnabled(on);
}

}  // namespace client
