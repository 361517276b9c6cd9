#include "client/gui/masks/CSGUIMaskManager.h"

#include "engine/core/Lists.h"

namespace client {

int CSGUIMaskManager::Want(int64_t who, int layers, bool isHidden) {
    for (Wish& wish : wishes_)
        if (who == nobody || wish.who == who) wish.layers &= ~layers;
    wishes_.push_back({who, layers, isHidden, ++lastWish_});
    std::erase_if(wishes_, [](const Wish& wish) { return wish.layers == 0; });
    return Apply();
}

void CSGUIMaskManager::UnMaskWindowWithId(int id) {
    if (std::erase_if(wishes_, [&](const Wish& wish) { return wish.who == id; }) > 0) Apply();
}

void CSGUIMaskManager::Reset() {
    wishes_.clear();
    Apply();
}

// Hides and shows the masked objects as the requests demand, and returns the layers of the objects that it has hidden.
// Uses a copy of the list: hiding an object may add or remove masks, and may cause further requests.
int CSGUIMaskManager::Apply() {
    int result = 0;
    currentMaskValue = 0;
    for (const Ref<GUIMaskBase>& mask : std::vector(guiMaskWindows)) {
        if (!mask) continue;
        const auto latest = std::find_if(wishes_.rbegin(), wishes_.rend(), [&](const Wish& wish) {
            return wish.number > mask->lastIgnored && mask->IsContainCurrentType(wish.layers);
        });
        if (latest == wishes_.rend() || !latest->isHidden) {
            mask->UnMaskWindow();
            continue;
        }
        currentMaskValue |= mask->windowType;
        result |= mask->MaskWindow();
    }
    return result;
}

int CSGUIMaskManager::GetMaskValue(const Types& windowTypes) {
    int value = 0;
    for (GUIWindowType type : windowTypes) value |= int(type);
    return value;
}

int CSGUIMaskManager::GetMaskValue(const Types& includeWindowTypes, const Types& excludeWindowTypes) {
    return int(uint32_t(GetMaskValue(includeWindowTypes)) - uint32_t(GetMaskValue(excludeWindowTypes)));
}

void CSGUIMaskManager::AddMaskBase(GUIMaskBase* mask) {
    if (Contains(guiMaskWindows, Ref(mask))) return;
    guiMaskWindows.emplace_back(mask);
    if (!mask->isMaskInStart) mask->lastIgnored = lastWish_;
    Apply();
}

}  // namespace client
