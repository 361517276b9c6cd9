#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {

// By place, since what is hidden may bring or take masks.
int CSGUIMaskManager::MaskWindow(int maskTypeValue) {
    int result = 0;
    for (size_t i = 0; i < guiMaskWindows.size(); ++i)
        if (GUIMaskBase* mask = guiMaskWindows[i].get()) result |= mask->MaskWindow(maskTypeValue);
    currentMaskValue |= result;
    return result;
}

int CSGUIMaskManager::MaskWindowWithId(int id, int maskTypeValue) {
    const int result = MaskWindow(maskTypeValue);
    SetMaskValWithId(id, result);
    return result;
}

void CSGUIMaskManager::UnMaskWindow(int maskTypeValue) {
    currentMaskValue &= ~maskTypeValue;
    for (size_t i = 0; i < guiMaskWindows.size(); ++i)
        if (GUIMaskBase* mask = guiMaskWindows[i].get()) mask->UnMaskWindow(maskTypeValue);
}

void CSGUIMaskManager::Reset() {
    currentMaskValue = 0;
    for (size_t i = 0; i < guiMaskWindows.size(); ++i)
        if (GUIMaskBase* mask = guiMaskWindows[i].get()) mask->ResetWindow();
}

int CSGUIMaskManager::GetMaskValue(const Types& windowTypes) {
    int value = 0;
    for (GUIWindowType type : windowTypes) value |= int(type);
    return value;
}

int CSGUIMaskManager::GetMaskValue(const Types& includeWindowTypes, const Types& excludeWindowTypes) {
    return int(uint32_t(GetMaskValue(includeWindowTypes)) - uint32_t(GetMaskValue(excludeWindowTypes)));
}

int CSGUIMaskManager::GetMaskValWithId(int id) {
    const auto found = m_MaskValWithId.extract(id);
    return found ? found.mapped() : 0;
}

void CSGUIMaskManager::AddMaskBase(GUIMaskBase* mask) {
    const Ref<GUIMaskBase> entry(mask);
    if (std::find(guiMaskWindows.begin(), guiMaskWindows.end(), entry) == guiMaskWindows.end())
        guiMaskWindows.push_back(entry);
}

}  // namespace client
