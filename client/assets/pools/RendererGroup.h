// Caches all renderers of an object to change them together: layer, visibility, property blocks, keywords. Setting a
// layer or visibility that is already set costs nothing.
//
//     model.CacheRenderers();
//     model.SetRendererLayer(SceneDefault::LAYER_3DGUI);
//     RendererUtils::SetRendererGroupEnable(creature.transform(), false);      // all groups below an object
#pragma once

#include "client/assets/pools/ListPool.h"
#include "client/assets/pools/PooledAsset.h"
#include "engine/core/Lists.h"
#include "engine/render/Renderer.h"

namespace client {

using RendererList = std::vector<Ref<Renderer>>;

class RendererGroup {
public:
    explicit RendererGroup(RendererList renderers) : m_Renderers(std::move(renderers)) {}
    // Collects all renderers below the object, inactive ones included.
    explicit RendererGroup(const SceneObject& object);
    ~RendererGroup() { ListPool<Ref<Renderer>>::Recycle(std::move(m_Renderers)); }
    RendererGroup(const RendererGroup&) = delete;
    // Fights create and destroy many of these, so their memory comes from a block pool.
    static void* operator new(size_t size) { return BlockPool::Take(size); }
    static void operator delete(void* block, size_t size) { BlockPool::Give(block, size); }

    const RendererList& renderers() const { return m_Renderers; }
    // Sets the render layer of all renderers. Negative values are ignored.
    void SetRendererLayer(int layer);
    void SetRendererEnable(bool flag);
    void SetRendererPropertyBlock(const PropertyBlock* block);  // null removes the block
    void SetMaterialKeyword(const std::string& keyword, bool isEnable);
    template <class Call>
    void SetRendererProperty(Call call) {
        if (safeMode) RemoveDead(m_Renderers);
        for (size_t i = 0; i < m_Renderers.size(); ++i)
            if (Renderer* renderer = m_Renderers[i].get()) call(*renderer);
    }

    // removes destroyed renderers from the list; otherwise, they are only skipped
    static inline bool safeMode = false;

private:
    RendererList m_Renderers;
    int m_RendererLayer = -1;
    std::optional<bool> m_RendererEnableFlag;
};

// The base class of pooled models and effects.
class RendererGroupBehaviour : public PooledAssetOwnerBriskBehaviour, public IPooledAssetSpawnPoolEventListener {
public:
    const RendererGroup* rendererGroup() const { return rendererGroup_.get(); }

    virtual void CacheRenderers();
    // Sets the layer of the object and all its renderers. Does nothing before CacheRenderers, or if `layer` is
    // negative.
    virtual void SetRendererLayer(int layer);
    virtual void GetRenderers(RendererList& renderers) const;
    // Shows or hides all renderers. Can be called before CacheRenderers, too; the value is applied then.
    void SetRendererEnable(bool flag);
    void SetRendererPropertyBlock(const PropertyBlock* block) {
        if (rendererGroup_) rendererGroup_->SetRendererPropertyBlock(block);
    }
    void SetMaterialKeyword(const std::string& keyword, bool isEnable) {
        if (rendererGroup_) rendererGroup_->SetMaterialKeyword(keyword, isEnable);
    }
    template <class Call>
    void SetRendererProperty(Call call) {
        if (rendererGroup_) rendererGroup_->SetRendererProperty(call);
    }

    BOOST_DESCRIBE_CLASS(RendererGroupBehaviour, (PooledAssetOwnerBriskBehaviour), (), (), ())

protected:
    std::unique_ptr<RendererGroup> rendererGroup_;

private:
    std::optional<bool> m_RendererEnableFlag;
};

}  // namespace client
