// What terrain, grass and the other scenery ask of whoever they run in. The game installs its own at start-up; scenes
// that are looked at without a game get by with this one.
//
//     auto near = R4OSystemLocator::R4OSystemInstance().GetPooledList<Renderer*>();
//     ...
//     R4OSystemLocator::R4OSystemInstance().RecyclePooledList(std::move(near));
#pragma once

#include "client/assets/pools/ListPool.h"
#include "engine/render/Camera.h"

namespace client {

class R4OSystem {
public:
    virtual ~R4OSystem() = default;
    virtual bool isDefault() const { return true; }
    virtual Camera* mainCamera() const { return Camera::main(); }
    virtual bool IsGameMode() const { return false; }

    // Empty lists; a game keeps them for reuse.
    template <class T>
    std::vector<T> GetPooledList() const {
        return isDefault() ? std::vector<T>() : ListPool<T>::Get();
    }
    template <class T>
    void RecyclePooledList(std::vector<T> list) const {
        if (!isDefault()) ListPool<T>::Recycle(std::move(list));
    }
};

class R4OSystemLocator {
public:
    static R4OSystem& R4OSystemInstance() { return *m_R4OSystemInstance; }
    static void SetR4OSystemInstance(std::shared_ptr<R4OSystem> system) { m_R4OSystemInstance = std::move(system); }

private:
    static inline std::shared_ptr<R4OSystem> m_R4OSystemInstance = std::make_shared<R4OSystem>();
};

}  // namespace client
