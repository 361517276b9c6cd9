#include "client/gui/masks/CSGUIMaskManager.h"

namespace client {

// By place, since what is hidden may bring or take masks.
int CSGUIMaskManager::Mask(int64_t id, int maskTypeValue) {
    int result = 0;
    for (size_t i = 0; i < guiMaskWindows.size(); ++i) {
        GUIMaskBase* mask = guiMaskWindows[i].get();
        if (!mask || !mask->IsContainCurrentType(maskTypeValue)) continue;
        mask->WantHidden(id);
        m_MaskValWithId[id] |= mask->windowType;
        result |= mask->MaskWindow(maskTypeValue);
    }
    Sum();
    return result;
}

void CSGUIMaskManager::HideLatecomer(GUIMaskBase& mask) {
    for (const auto& [id, value] : m_MaskValWithId)
        if (mask.IsContainCurrentType(value)) mask.WantHidden(id);
    mask.MaskWindow(currentMaskValue);
}

void CSGUIMaskManager::UnMaskWindowWithId(int id) {
    if (!m_MaskValWithId.erase(id)) return;
    Sum();
    constexpr int64_t us = nobody + 1;  // one that comes back may mask the next anew: who is left with us alone shows
    for (const Ref<GUIMaskBase>& mask : guiMaskWindows)
        if (mask && mask->IsLastToLetGo(id)) mask->WantHidden(us);
    for (size_t i = 0; i < guiMaskWindows.size(); ++i)
        if (GUIMaskBase* mask = guiMaskWindows[i].get(); mask && mask->IsLastToLetGo(us)) mask->ResetWindow();
}

void CSGUIMaskManager::UnMaskWindow(int maskTypeValue) {
    for (auto& [id, value] : m_MaskValWithId) value &= ~maskTypeValue;
    Sum();
    for (size_t i = 0; i < guiMaskWindows.size(); ++i)
        if (GUIMaskBase* mask = guiMaskWindows[i].get()) mask->UnMaskWindow(maskTypeValue);
}

CSGUIMaskManager::Wishes CSGUIMaskManager::Uncover(int maskTypeValue) {
    Wishes wishes = m_MaskValWithId;
    for (auto& [id, value] : wishes) value &= maskTypeValue;
    UnMaskWindow(maskTypeValue);
    return wishes;
}
void CSGUIMaskManager::CoverAgain(const Wishes& wishes) {
    for (const auto& [id, value] : wishes)
        if (value != 0 && m_MaskValWithId.contains(id)) Mask(id, value);  // else he has let go meanwhile
}

void CSGUIMaskManager::Sum() {
    currentMaskValue = 0;
    for (const auto& [id, value] : m_MaskValWithId) currentMaskValue |= value;
}

void CSGUIMaskManager::Reset() {
    currentMaskValue = 0;
    m_MaskValWithId.clear();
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

void CSGUIMaskManager::AddMaskBase(GUIMaskBase* mask) {
    const Ref<GUIMaskBase> entry(mask);
    if (std::find(guiMaskWindows.begin(), guiMaskWindows.end(), entry) == guiMaskWindows.end())
        guiMaskWindows.push_back(entry);
}

}  // namespace client
