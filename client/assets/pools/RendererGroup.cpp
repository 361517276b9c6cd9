#include "client/assets/pools/RendererGroup.h"

#include "client/common/ComponentsBelow.h"
#include "engine/core/Log.h"

namespace client {

static RendererList RenderersBelow(const SceneObject& object) {
    RendererList all = ListPool<Ref<Renderer>>::Get();
    ForEachBelow<Renderer>(object, [&](Renderer& each) { all.emplace_back(&each); }, true);
    return all;
}
RendererGroup::RendererGroup(const SceneObject& object) : RendererGroup(RenderersBelow(object)) {}

void RendererGroup::SetRendererLayer(int layer) {
    if (layer < 0 || layer == std::exchange(m_RendererLayer, layer)) return;
    SetRendererProperty([layer](Renderer& renderer) { renderer.sceneObject().SetLayer(layer); });
}
void RendererGroup::SetRendererEnable(bool flag) {
    if (m_RendererEnableFlag == flag) return;
    m_RendererEnableFlag = flag;
    SetRendererProperty([flag](Renderer& renderer) { renderer.SetEnabled(flag); });
}
void RendererGroup::SetRendererPropertyBlock(const PropertyBlock* block) {
    SetRendererProperty([block](Renderer& renderer) { renderer.SetPropertyBlock(block); });
}
void RendererGroup::SetMaterialKeyword(const std::string& keyword, bool isEnable) {
    SetRendererProperty([&](Renderer& renderer) {
        for (const Strong<Material>& material : renderer.materials())
            if (material) material->SetKeyword(keyword, isEnable);
    });
}

void RendererGroupBehaviour::CacheRenderers() {
    if (rendererGroup_) return LogError("[RendererGroup.CacheRenderers] CacheRenderers already called");
    rendererGroup_ = std::make_unique<RendererGroup>(sceneObject());
    if (m_RendererEnableFlag) rendererGroup_->SetRendererEnable(*m_RendererEnableFlag);
}
void RendererGroupBehaviour::SetRendererLayer(int layer) {
    if (!rendererGroup_ || layer < 0) return;
    sceneObject().SetLayer(layer);
    rendererGroup_->SetRendererLayer(layer);
}
void RendererGroupBehaviour::GetRenderers(RendererList& renderers) const {
    if (!rendererGroup_)
        return LogError("[RendererGroup.GetRenderers] CacheRenderers should be called before {0}", name());
    const RendererList& mine = rendererGroup_->renderers();
    renderers.insert(renderers.end(), mine.begin(), mine.end());
}
void RendererGroupBehaviour::SetRendererEnable(bool flag) {
    m_RendererEnableFlag = flag;
    if (rendererGroup_) rendererGroup_->SetRendererEnable(flag);
}

}  // namespace client
