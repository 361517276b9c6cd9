#include "client/gui/masks/GUIMaskBase.h"

#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {

int GUIMaskBase::MaskWindow(int typeVal) {
    if (!IsContainCurrentType(typeVal) || !CheckState(true)) return 0;
    Hide();
    return windowType;
}

void GUIMaskBase::UnMaskWindow(int typeVal) {
    if (!IsContainCurrentType(typeVal) || !CheckState(false)) return;
    wantedBy_.clear();
    // What comes on may mask again.
    const auto layers = std::exchange(layers_, {});
    const auto off = std::exchange(off_, {});
    Restore();
}

void GUIMaskBase::Start() {
    CSGUIMaskManager* manager = CSGUIMaskManager::Instance();
    if (!manager) return;
    manager->AddMaskBase(this);
    if (isMaskInStart) manager->HideLatecomer(*this);
}

void GUIMaskBase::OnDestroy() {
    if (CSGUIMaskManager* manager = CSGUIMaskManager::Instance()) manager->RemoveMaskBase(this);
}

}  // namespace client
