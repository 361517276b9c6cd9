// Components that count the references to them, and components that provide a weak pointer to themselves.
#pragma once

#include "client/common/IPooledAssetSpawnPoolEventListener.h"
#include "client/frame/base/WeakPtr.h"
#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"

namespace client {

class RefBrisk : public Component {
public:
    int ReferencedCount() const { return m_ReferencedCount; }
    void Retain() { ++m_ReferencedCount; }
    void Release() {
        if (m_ReferencedCount-- == 1) DeleteSelf();
    }

    BOOST_DESCRIBE_CLASS(RefBrisk, (Component), (), (), ())

protected:
    virtual void DeleteSelf() {}

private:
    int m_ReferencedCount = 0;
};

// Keeps references to its elements. An element that is destroyed leaves a null entry.
class RefBriskList {
public:
    void Add(RefBrisk& item) {
        item.Retain();
        data_.push_back(&item);
    }
    bool Remove(RefBrisk& item) { return RemoveFirst(data_, Ref(&item)) && (item.Release(), true); }
    void Clear() {
        for (const Ref<RefBrisk>& item : std::exchange(data_, {}))
            if (item) item->Release();
    }
    const std::vector<Ref<RefBrisk>>& data() const { return data_; }

private:
    std::vector<Ref<RefBrisk>> data_;
};

class RefHolderPtr;

class RefHolder : public Component, public IPooledAssetSpawnPoolEventListener {
public:
    const std::shared_ptr<RefHolderPtr>& ThisWeakPtr() const { return m_WeakPtr; }
    void KillSelf() { Destroy(sceneObject()); }

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(RefHolder, (Component), (), (), ())

private:
    std::shared_ptr<RefHolderPtr> m_WeakPtr;
};

class RefHolderPtr : public WeakPtr<RefHolder> {
public:
    using WeakPtr::WeakPtr;
    // Stands for "no target", so that holders never have to test for null.
    static inline std::shared_ptr<RefHolderPtr> emptyptr;
};

inline void RefHolder::Awake() {
    m_WeakPtr = std::make_shared<RefHolderPtr>(this);
}
inline void RefHolder::OnDestroy() {
    if (m_WeakPtr) std::exchange(m_WeakPtr, nullptr)->Clean();
}

}  // namespace client
