#include "client/gui/effects/UIEffect.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace client {

void UIEffectBase::OnEnable() {
    Graphic* graphic = GetComponent<Graphic>();
    if (!graphic || !effectMaterial) return;
    before_ = graphic->material();
    graphic->SetMaterial(effectMaterial.get());
}
void UIEffectBase::OnDisable() {
    Graphic* graphic = GetComponent<Graphic>();
    // Somebody may have given it another one meanwhile.
    if (graphic && effectMaterial && graphic->material() == effectMaterial.get()) graphic->SetMaterial(before_.get());
    before_ = nullptr;
}

void CSGUIEffectCoffeeUIExtensions::Switch(bool on) {
    for (const Ref<Component>& each : m_UIEffectBaseArray)
        if (each) each->SetEnabled(on);
}

}  // namespace client
