// A loaded bundle as those see it who use its assets: something to hold on to. It unloads with its last holder.
//
//     void Lamp::OnLoaded(Template* lamp, const AssetRefPtr& bundle) {
//         holder_.SetAssetRef(bundle);              // the bundle stays as long as this holder, or until the next one
//     }
#pragma once

#include "client/frame/base/RefObject.h"
#include "engine/core/Component.h"

namespace client {

// What becomes of the assets when their bundle goes. Two of the numbers mean the same here.
enum class eUnLoadFlag { UnloadAssetBundleTrue = 0, UnloadAssetBundleFalse = 1, DestroyAssetImmediate = 2 };
BOOST_DESCRIBE_ENUM(eUnLoadFlag, UnloadAssetBundleTrue, UnloadAssetBundleFalse, DestroyAssetImmediate)

class IAssetRef : public RefObject {
public:
    virtual const std::string& name() const = 0;
    eUnLoadFlag unloadFlag = eUnLoadFlag::UnloadAssetBundleTrue;
    // The assets outlive this bundle and those it needs directly.
    virtual void MarkUnloadFalse() { unloadFlag = eUnLoadFlag::UnloadAssetBundleFalse; }
};
using AssetRefPtr = CountedPtr<IAssetRef>;

// Holds one bundle at a time. May die on any thread: the bundle is then released on the main thread.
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

// Keeps a bundle as long as its scene object lives.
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
