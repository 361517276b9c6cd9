// Manages the materials of one renderer for everybody who changes them. Shared materials are never modified: the first
// change gives the renderer private copies, and ending a change restores the previous state.
//
//     proxy.BeginModify("_ALPHA_GRID");
//     RendererProxyPtr faded = proxy.weakPtr();
//     if (auto still = faded.lock()) still->SetFloat(PropertyId("_gridAlpha"), 0.5f);      // null: the model is gone
//
// The proxies of a model belong to its MaterialInstanceControl.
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
    // Restores the renderer's original materials and clears its property block.
    ~RendererProxy();
    RendererProxy(const RendererProxy&) = delete;

    RendererProxyPtr weakPtr() { return weak_from_this(); }
    Renderer* renderer() const { return m_Renderer.get(); }
    bool isDead() const { return !m_Renderer; }
    void KeepLook() { m_Renderer = nullptr; }  // the renderer keeps its private copies when this proxy is destroyed

    // The materials that the private copies are made from.
    const Materials& defaultMaterials() const { return m_DefaultMaterials; }
    void SetDefaultMaterials(const Materials& materials);
    // Replaces the default materials by those of a skin, until RemoveSkin or until others are set. Whatever fades and
    // flashes have changed in the private copies stays.
    void WearSkin(const Materials& skin);
    void RemoveSkin();
    // Sets a shader value to 1 in all default materials, if any of them has it. There is no way to undo this.
    void EnableOriginalMaterialKeyword(int keywordHash);

    // Returns the renderer's private copies of its materials; creates them if there are none.
    const Materials& materials();
    Material* material() { return materials()[0].get(); }

    // Change all private copies, including those that another appearance hides at the moment. Do nothing if there are
    // no copies yet.
    void SetFloat(int nameID, float value);
    void SetMaterial(const std::function<void(Material&)>& change);

    void BeginModify() { CreateMaterialInstances(); }
    void BeginModify(const std::string& keyword) { SetKeyword(keyword, true); }
    void EndModify(const std::string& keyword) { SetKeyword(keyword, false); }
    // Sets the shader of all private copies. With `saveShader`, EndModifyShader restores their previous shaders. If
    // several such changes overlap, the last call of EndModifyShader restores the shaders of the default materials.
    void BeginModifyShader(Shader* shader, bool saveShader);
    void EndModifyShader();
    // Replaces the first material by a copy of `source`.
    void BeginModifyMaterial(const Material& source);
    void EndModifyMaterial() { EndLook(); }
    // Replaces all materials by those that `config` describes. A RendererMaterialConfigRemapping on the renderer's
    // object can name another configuration to use instead.
    void BeginMaterialConfig(const MaterialConfig& config);
    void EndMaterialConfig() { EndLook(); }

private:
    void CreateMaterialInstances();
    void ReplaceDefaultMaterials(const Materials& materials);
    void SetKeyword(const std::string& keyword, bool on);
    void ShowInstances(Materials instances);
    const Materials& OwnCopies();
    bool IsDressed(size_t copy) const;
    void BeginLook(const Material* look, Materials dressed);
    void EndLook();
    void RestoreOwnShaders();

    Ref<Renderer> m_Renderer;
    Materials m_RendererOriginalMaterials, m_DefaultMaterials, m_MaterialInstances;
    Materials belowSkin_;  // the default materials while a skin replaces them; otherwise empty
    std::vector<std::pair<Strong<Material>, Strong<Shader>>> m_SavedShaders;
    int shaderChanges_ = 0;  // number of EndModifyShader calls that are still to come
    // the model's own materials while a temporary appearance, such as ice, replaces them; otherwise empty
    Materials m_SavedMaterialInstanceArray;
    // shader of the temporary appearance, restored after a change of shaders; null: that of the default materials
    Strong<Shader> look_;
};

}  // namespace client
