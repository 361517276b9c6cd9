// Runs timed actions on targets: spawned immediately, started after a delay, updated while they run, despawned at the
// end.
//
//     RunnableActionModule<Flash*> flashes(Show, Light, Fade, Hide);
//     flashes.Spawn(0.5f, 2, &flash);
//     flashes.Update();                      // called by the owner once per frame; game time
#pragma once

#include "client/Common.h"
#include "engine/core/Time.h"

namespace client {

enum class UpdateMode { Updating = 0, Finished = 1 };

template <class T>
class RunnableActionModule {
public:
    using Action = std::function<void(T&)>;
    using UpdateFunc = std::function<UpdateMode(T&)>;

    // Each callback may be null.
    RunnableActionModule(Action onSpawnAction = nullptr, Action onStartAction = nullptr,
                         UpdateFunc onUpdateFunc = nullptr, Action onDespawnAction = nullptr)
        : m_OnSpawnAction(std::move(onSpawnAction)),
          m_OnStartAction(std::move(onStartAction)),
          m_OnUpdateFunc(std::move(onUpdateFunc)),
          m_OnDespawnAction(std::move(onDespawnAction)) {}

    void Spawn(float delay, float duration, T targetObject) {
        if (m_OnSpawnAction) m_OnSpawnAction(targetObject);
        double start = Time::exactTime() + delay;
        m_UpdateList.push_back(std::make_unique<Entry>(Entry{start, start + duration, false, std::move(targetObject)}));
    }

    void Update() {
        const double now = Time::exactTime();
        for (size_t i = 0; i < m_UpdateList.size(); ++i) {
            if (!m_UpdateList[i] || Step(*m_UpdateList[i], now) == UpdateMode::Updating) continue;
            std::unique_ptr<Entry> ended = std::move(m_UpdateList[i]);
            if (m_OnDespawnAction) m_OnDespawnAction(ended->target);
        }
        std::erase(m_UpdateList, nullptr);
    }

    int updatingCount() const { return int(m_UpdateList.size()); }

protected:
    Action m_OnSpawnAction, m_OnStartAction;
    UpdateFunc m_OnUpdateFunc;
    Action m_OnDespawnAction;

private:
    struct Entry {
        double m_Delay, m_Timeout;  // game time at which the action starts and ends
        bool m_IsStarted;
        T target;
    };

    // Advances an action by one update. If its end time has passed, it is finished even if it was never started.
    UpdateMode Step(Entry& entry, double now) {
        if (now > entry.m_Timeout) return UpdateMode::Finished;
        if (now <= entry.m_Delay) return UpdateMode::Updating;
        if (std::exchange(entry.m_IsStarted, true))
            return m_OnUpdateFunc ? m_OnUpdateFunc(entry.target) : UpdateMode::Updating;
        if (m_OnStartAction) m_OnStartAction(entry.target);
        return UpdateMode::Updating;
    }

    std::vector<std::unique_ptr<Entry>> m_UpdateList;  // pointers, so that entries don't move while the list grows
};

}  // namespace client
