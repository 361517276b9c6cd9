// Buffs that lost their slot to a later one, and get it back when that has ended.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"

namespace client {

class StateEffectRestoreStack {
public:
    void Add(int slot, int64_t handle) {
        std::vector<int64_t>& waiting = m_SlotTypeForBuffHandleList[slot];
        if (std::find(waiting.begin(), waiting.end(), handle) == waiting.end()) waiting.push_back(handle);
    }
    void Remove(int64_t handle) {
        for (auto& [slot, waiting] : m_SlotTypeForBuffHandleList) std::erase(waiting, handle);
    }
    void Clear() { m_SlotTypeForBuffHandleList.Clear(); }

    // In each slot from the latest, until one is done with. The others go on waiting.
    void Restore(const std::function<bool(int slot, int64_t handle)>& isDone) {
        auto all = m_SlotTypeForBuffHandleList;
        for (auto& [slot, waiting] : all) {
            auto done = std::find_if(waiting.rbegin(), waiting.rend(),
                                     [&, slot = slot](int64_t handle) { return isDone(slot, handle); });
            if (done != waiting.rend()) std::erase(m_SlotTypeForBuffHandleList[slot], *done);
        }
    }

private:
    OrderedMap<int, std::vector<int64_t>> m_SlotTypeForBuffHandleList;
};

}  // namespace client
