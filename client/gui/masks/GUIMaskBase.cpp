#include "client/gui/masks/GUIMaskBase.h"

#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/core/SceneObject.h"

namespace client {

int GUIMaskBase::MaskWindow() {
    if (!CheckState(true)) return 0;
    Hide();
    Rest(sceneObject());
    return windowType;
}

void GUIMaskBase::Rest(const SceneObject& part) {
    if (!currentMaskState) return;
    for (OnlyWhileShown* each : part.GetComponentsInChildren<OnlyWhileShown>(true))
        ClaimSwitch(off_.emplace_back(), dynamic_cast<Component&>(*each), false);
}

void GUIMaskBase::UnMaskWindow() {
    if (!CheckState(false)) return;
    // The lists are emptied first: objects that are shown again may cause the next masking.
    const auto layers = std::exchange(layers_, {});
    const auto off = std::exchange(off_, {});
    Restore();
}

void GUIMaskBase::Start() {
    if (CSGUIMaskManager* manager = CSGUIMaskManager::Instance()) manager->AddMaskBase(this);
}

void GUIMaskBase::OnDestroy() {
    if (CSGUIMaskManager* manager = CSGUIMaskManager::Instance()) manager->RemoveMaskBase(this);
}

}  // namespace client
