#include "client/effects/material/MaterialGroupSwitcher.h"

#include "engine/render/Shader.h"

namespace client {

void MaterialGroupSwitcher::Apply(int, const Transform& root) {
    for (const MaterialGroupData& entry : materialGroup) {
        Renderer* renderer = entry.renderer.get();
        if (!entry.rendererName.empty()) {
            Transform* child = root.Find(entry.rendererName);
            renderer = child ? child->GetComponent<Renderer>() : nullptr;
        }
        if (renderer) renderer->SetSharedMaterials(entry.sharedMaterials);
    }
}

void MaterialSwitcher::Change(int id) {
    if (id == mMaterialID) return;
    mMaterialIDStack.push_back(mMaterialID);
    Show(mMaterialID = id);
}
void MaterialSwitcher::Restore() {
    if (mMaterialIDStack.empty()) return;
    mMaterialID = mMaterialIDStack.back();
    mMaterialIDStack.pop_back();
    Show(mMaterialID);
}
void MaterialSwitcher::Show(int id) {
    if (id < 0 || id >= int(mMaterialGroup.size()) || !mRenderer) return;
    for (const MaterialSwitcherGroup& group : mMaterialGroup)
        if (group.id == id) mRenderer->SetSharedMaterials(group.materials);
}

void MaterialKeyword::ApplyKeyword() {
    Renderer* renderer = GetComponent<Renderer>();
    if (renderer && renderer->sharedMaterial()) renderer->sharedMaterial()->SetKeyword(m_keyword, m_flag);
}
void MaterialKeyword::ApplyGlobalKeyword() {
    m_flag ? Shader::EnableKeyword(m_keyword) : Shader::DisableKeyword(m_keyword);
}

}  // namespace client
