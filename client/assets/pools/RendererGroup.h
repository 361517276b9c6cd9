// All renderers of an object, found once, to switch them together: layer, visibility, values, keywords. Asking for what
// holds already costs nothing.
//
//     model.CacheRenderers();
//     model.SetRendererLayer(SceneDefault::LAYER_3DGUI);
//     RendererUtils::SetRendererGroupEnable(creature.transform(), false);      // every group below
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
    // Every renderer below, resting ones too.
    explicit RendererGroup(const SceneObject& object);
    ~RendererGroup() { ListPool<Ref<Renderer>>::Recycle(std::move(m_Renderers)); }
    RendererGroup(const RendererGroup&) = delete;
    // In a fight many come and go.
    static void* operator new(size_t size) { return BlockPool::Take(size); }
    static void operator delete(void* block, size_t size) { BlockPool::Give(block, size); }

    const RendererList& renderers() const { return m_Renderers; }
    // Below 0 changes nothing.
    void SetRendererLayer(int layer);
    void SetRendererEnable(bool flag);
    void SetRendererPropertyBlock(const PropertyBlock* block);  // none takes theirs away
    void SetMaterialKeyword(const std::string& keyword, bool isEnable);
    template <class Call>
    void SetRendererProperty(Call call) {
        if (safeMode) RemoveDead(m_Renderers);
        for (size_t i = 0; i < m_Renderers.size(); ++i)
            if (Renderer* renderer = m_Renderers[i].get()) call(*renderer);
    }

    static inline bool safeMode = false;  // destroyed renderers leave the list, not only the walk

private:
    RendererList m_Renderers;
    int m_RendererLayer = -1;
    std::optional<bool> m_RendererEnableFlag;
};

// The base of pooled models and effects.
class RendererGroupBehaviour : public PooledAssetOwnerBriskBehaviour, public IPooledAssetSpawnPoolEventListener {
public:
    const RendererGroup* rendererGroup() const { return rendererGroup_.get(); }

    virtual void CacheRenderers();
    // Of its object and all renderers; nothing before these are cached, and nothing below 0.
    virtual void SetRendererLayer(int layer);
    virtual void GetRenderers(RendererList& renderers) const;
    // Also before they are cached.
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
