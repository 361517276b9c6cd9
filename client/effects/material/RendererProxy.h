// Stands between a renderer and everybody who changes how it looks. Shared materials are never touched: the first
// change gives the renderer private copies, and what is undone comes back.
//
//     proxy.BeginModify("_ALPHA_GRID");
//     RendererProxyPtr faded = proxy.weakPtr();
//     if (auto still = faded.lock()) still->SetFloat(PropertyId("_gridAlpha"), 0.5f);      // none: the model went away
//
// A model keeps its proxies in a MaterialInstanceControl.
#pragma once

#include "client/Common.h"
#include "engine/render/Renderer.h"

namespace client {

class MaterialConfig;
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

    // Of the copies, those that a look hides included: they come back as they would be by then. Without any
    // nothing happens.
    void SetFloat(int nameID, float value);
    void SetMaterial(const std::function<void(Material&)>& change);

    void BeginModify() { CreateMaterialInstances(); }
    void BeginModify(const std::string& keyword) { SetKeyword(keyword, true); }
    void EndModify(const std::string& keyword) { SetKeyword(keyword, false); }
    // The last that gives back what it saved leaves the default materials' shaders.
    void BeginModifyShader(Shader* shader, bool saveShader);
    void EndModifyShader();
    // Another look, of the first material alone.
    void BeginModifyMaterial(const Material& source);
    void EndModifyMaterial() { EndLook(); }
    // Of them all, in the renderer's own way if it has one.
    void BeginMaterialConfig(const MaterialConfig& config);
    void EndMaterialConfig() { EndLook(); }

private:
    void CreateMaterialInstances();
    void SetKeyword(const std::string& keyword, bool on);
    void ShowInstances(Materials instances);
    const Materials& OwnCopies();
    bool IsDressed(size_t copy) const;
    void BeginLook(const Material* look, Materials dressed);
    void EndLook();
    void RestoreOwnShaders();

    Ref<Renderer> m_Renderer;
    Materials m_RendererOriginalMaterials, m_DefaultMaterials, m_MaterialInstances;
    std::vector<std::pair<Strong<Material>, Strong<Shader>>> m_SavedShaders;
    int shaderChanges_ = 0;                  // that will give theirs back
    Materials m_SavedMaterialInstanceArray;  // behind a look,
    Strong<Shader> look_;                    // which is drawn by this
};

}  // namespace client
