#include "client/gui/masks/GUIMaskBase.h"

#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {

int GUIMaskBase::MaskWindow() {
    if (!CheckState(true)) return 0;
    Hide();
    return windowType;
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
