// Stands between a renderer and everybody who changes how it looks. Shared materials are never touched: the first
// change gives the renderer private copies, and what is undone comes back.
//
//     control.GetRendererProxy([&](RendererProxy& proxy) { proxy.BeginModify("_ALPHA_GRID");
//     faded.push_back(proxy.weakPtr()); }); if (auto proxy = faded[0].lock()) proxy->SetFloat(ShaderHelper::gridAlpha,
//     0.5f);     // none: the model went away
//
// A model keeps its proxies in a MaterialInstanceControl.
#pragma once

#include "client/Common.h"
#include "engine/render/Renderer.h"

namespace client {

class RendererProxy;
using RendererProxyPtr = std::weak_ptr<RendererProxy>;

class RendererProxy : public std::enable_shared_from_this<RendererProxy> {
public:
    explicit RendererProxy(Renderer& renderer);
    // Gives the renderer back what it had at first, and takes its own values away.
    ~RendererProxy();
    RendererProxy(const RendererProxy&) = delete;

    RendererProxyPtr weakPtr() { return weak_from_this(); }
    Renderer* renderer() const { return m_Renderer.get(); }
    bool isDead() const { return !m_Renderer; }

    // What the copies are made of.
    const Materials& defaultMaterials() const { return m_DefaultMaterials; }
    void SetDefaultMaterials(const Materials& materials);
    // A switch that materials may know; it stays on.
    void EnableOriginalMaterialKeyword(int keywordHash);

    // The private copies, made now if need be.
    const Materials& materials();
    Material* material() { return materials()[0].get(); }

    // Of the copies; without any nothing happens.
    void SetFloat(int nameID, float value);
    void SetMaterial(const std::function<void(Material&)>& change);

    void BeginModify() { CreateMaterialInstances(); }
    void BeginModify(const std::string& keyword) { SetKeyword(keyword, true); }
    void EndModify(const std::string& keyword) { SetKeyword(keyword, false); }
    void BeginModifyShader(Shader* shader, bool saveShader);
    void EndModifyShader();

private:
    void CreateMaterialInstances();
    void SetKeyword(const std::string& keyword, bool on);

    Ref<Renderer> m_Renderer;
    Materials m_RendererOriginalMaterials, m_DefaultMaterials, m_MaterialInstances;
    std::vector<Strong<Shader>> m_SavedShaders;
};

}  // namespace client
