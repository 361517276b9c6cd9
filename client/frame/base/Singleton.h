// One shared instance per type, in three flavours:
//
//     class EventTable : public Singleton<EventTable> {...};                // a plain object, made on first use
//     class TimerManager : public SingletonBehaviour<TimerManager> {...};   // a component, likewise
//     class Hud : public SharedSingletonBehaviour<Hud> {...};               // placed by a scene, found by all
//
// Describe the components with `(Component)` as their base. Main thread only.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

template <class T>
class Singleton {
public:
    static T& Instance() {
        if (!s_Instance) s_Instance = new T;
        return *s_Instance;
    }
    // None before the first use; never makes one.
    static T* SharedInstance() { return s_Instance; }
    // The next Instance() makes a fresh one.
    static void Release() { delete std::exchange(s_Instance, nullptr); }

protected:
    Singleton() = default;
    ~Singleton() = default;

private:
    static inline T* s_Instance = nullptr;  // left alone at exit: others may still ask
};

// Lives on an object of its own that survives scene loads.
template <class T>
class SingletonBehaviour : public Component {
public:
    static T& Instance() {
        if (!hasInstance()) {
            SceneObject& owner = SceneObject::Create("[Runtime]" + TypeOf<T>().shortName);
            T& instance = owner.AddComponent<T>();
            m_Instance = &instance;
            owner.KeepAcrossScenes();
            m_HasInstance = true;
        }
        return *m_Instance;
    }
    static bool hasInstance() { return m_HasInstance && m_Instance; }

    void OnDestroy() override {
        if (m_Instance == Ref<T>(static_cast<T*>(this))) m_HasInstance = false;
    }

private:
    static inline bool m_HasInstance = false;
    static inline Ref<T> m_Instance;
};

// The newest component of the type, from its creation hook to its destroy hook. Overriding hooks call these.
template <class T>
class SharedSingletonBehaviour : public Component {
public:
    static T* Instance() { return s_Instance.get(); }
    static bool hasInstance() { return bool(s_Instance); }
    static void SetInstance(T* instance) { s_Instance = instance; }

    void Awake() override { s_Instance = static_cast<T*>(this); }
    void OnDestroy() override {
        if (s_Instance == Ref<T>(static_cast<T*>(this))) s_Instance = nullptr;  // a newer one stays
    }

private:
    static inline Ref<T> s_Instance;
};

}  // namespace client
