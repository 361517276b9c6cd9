// A reference to a loaded bundle, for users of its assets. The bundle is unloaded when the last reference is released.
//
//     void Lamp::OnLoaded(Template* lamp, const AssetRefPtr& bundle) {
//         holder_.SetAssetRef(bundle);              // keeps the bundle loaded until the holder is destroyed or reused
//     }
#pragma once

#include "client/frame/base/RefObject.h"
#include "engine/core/Component.h"

namespace client {

// What happens to the loaded assets when their bundle is unloaded. UnloadAssetBundleTrue and DestroyAssetImmediate both
// destroy them.
enum class eUnLoadFlag { UnloadAssetBundleTrue = 0, UnloadAssetBundleFalse = 1, DestroyAssetImmediate = 2 };
BOOST_DESCRIBE_ENUM(eUnLoadFlag, UnloadAssetBundleTrue, UnloadAssetBundleFalse, DestroyAssetImmediate)

class IAssetRef : public RefObject {
public:
    virtual const std::string& name() const = 0;
    eUnLoadFlag unloadFlag = eUnLoadFlag::UnloadAssetBundleTrue;
    // Lets the loaded assets outlive this bundle and its direct dependencies.
    virtual void MarkUnloadFalse() { unloadFlag = eUnLoadFlag::UnloadAssetBundleFalse; }
};
using AssetRefPtr = CountedPtr<IAssetRef>;

// Holds a reference to one bundle at a time. Can be destroyed on any thread; the bundle is then released on the main
// thread.
class AssetRefHolder {
public:
    AssetRefHolder() = default;
    AssetRefHolder(AssetRefHolder&&) noexcept = default;
    AssetRefHolder& operator=(AssetRefHolder&& other) noexcept {
        std::swap(m_IAssetRef, other.m_IAssetRef);
        return *this;
    }
    ~AssetRefHolder();

    const AssetRefPtr& assetRef() const { return m_IAssetRef; }
    void SetAssetRef(AssetRefPtr assetRef) { m_IAssetRef.swap(assetRef); }
    void Unload() { SetAssetRef(nullptr); }
    void MarkUnloadFalse() {
        if (m_IAssetRef) m_IAssetRef->MarkUnloadFalse();
    }

private:
    AssetRefPtr m_IAssetRef;
};

// Keeps a bundle loaded as long as this component's object exists.
class AssetRefHolderBrisk : public Component {
public:
    const AssetRefPtr& assetRef() const { return m_assetRefHolder.assetRef(); }
    void SetAssetRef(AssetRefPtr assetRef) { m_assetRefHolder.SetAssetRef(std::move(assetRef)); }

    void OnDestroy() override { m_assetRefHolder.Unload(); }
    void OnApplicationQuit() override { m_assetRefHolder.Unload(); }

    BOOST_DESCRIBE_CLASS(AssetRefHolderBrisk, (Component), (), (), ())

private:
    AssetRefHolder m_assetRefHolder;
};

}  // namespace client
