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
    const auto ended = m_Uncovered.extract(id);
    for (auto& [by, wishes] : m_Uncovered) wishes.erase(id);
    if (ended)
        for (auto [who, value] : ended.mapped()) {
            if (who == id) continue;
            // What somebody else shows, too, waits for him from now on.
            for (auto& [by, wishes] : m_Uncovered)
                if (const int both = value & wishes[by]) {
                    wishes[who] |= both;
                    value &= ~both;
                }
            if (value) Mask(who, value);
        }
    if (!m_MaskValWithId.erase(id)) return;
    Sum();
    constexpr int64_t us = nobody + 1;  // one that comes back may mask the next anew: who is left with us alone shows
    for (const Ref<GUIMaskBase>& mask : guiMaskWindows)
        if (mask && mask->IsLastToLetGo(id)) mask->WantHidden(us);
    for (size_t i = 0; i < guiMaskWindows.size(); ++i)
        if (GUIMaskBase* mask = guiMaskWindows[i].get(); mask && mask->IsLastToLetGo(us)) mask->ResetWindow();
}

void CSGUIMaskManager::UnMaskWindow(int maskTypeValue) {
    for (auto& [by, wishes] : m_Uncovered) Forget(wishes, maskTypeValue);
    Show(maskTypeValue);
}

void CSGUIMaskManager::UncoverWithId(int id, int maskTypeValue) {
    m_Uncovered[id][id] |= maskTypeValue;
    for (const auto& [who, value] : m_MaskValWithId)
        if (who != id) m_Uncovered[id][who] |= value & maskTypeValue;
    Show(maskTypeValue);
}

void CSGUIMaskManager::Show(int maskTypeValue) {
    Forget(m_MaskValWithId, maskTypeValue);
    Sum();
    for (size_t i = 0; i < guiMaskWindows.size(); ++i)
        if (GUIMaskBase* mask = guiMaskWindows[i].get()) mask->UnMaskWindow(maskTypeValue);
}

void CSGUIMaskManager::Forget(Wishes& wishes, int maskTypeValue) {
    for (auto& [who, value] : wishes) value &= ~maskTypeValue;
}

void CSGUIMaskManager::Sum() {
    currentMaskValue = 0;
    for (const auto& [id, value] : m_MaskValWithId) currentMaskValue |= value;
}

void CSGUIMaskManager::Reset() {
    currentMaskValue = 0;
    m_MaskValWithId.clear();
    m_Uncovered.clear();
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
