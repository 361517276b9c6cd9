#include "client/effects/play/UIEffectController.h"

#include "client/effects/play/EffectObjectBase.h"
#include "client/effects/play/ParticleSystemController.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/shader/ShaderManager.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"
#include "engine/core/Lists.h"

namespace client {

// ---- UIEffectMark

void UIEffectMark::ResetDefaultLayer() {
    for (const auto& [object, layer] : std::exchange(defaultLayerDic, {}))
        if (object) object->SetLayer(layer);
}
void UIEffectMark::ResetDefaultMaterial() {
    for (const auto& [material, shader] : std::exchange(defaultMatDic, {})) material->SetShader(shader.get());
}
void UIEffectMark::ResetToDefaullt() {
    ResetDefaultLayer();
    ResetDefaultMaterial();
    Destroy(*this);
}

// ---- UIEffectController

UIEffectController::UIEffectController() : effectLayer(SceneDefault::LAYER_3DGUI) {}

static Shader* ReplacementOf(const std::string& shader) {
    Shader* other = nullptr;  // the last row counts if the table contains a name twice
    for (const uishaderreplayconfig& row :
         ReadOnce(TableOf<uishaderreplayconfig>(), uishaderreplayconfig::URL).GetData()) {
        if (row.defaultKey != shader) continue;
        other = ShaderManager::Find(row.replayKey);
        if (!other) other = Shader::Find(row.replayKey);
    }
    return other;
}

void UIEffectController::CreateAction(SceneObject* effect) {
    if (!effect) return;
    const Vec3 place = effect->transform().localPosition();
    effect->transform().SetLocalPosition({place.x, place.y, maxZOffset});
    SetEffectLayer(*effect, effect->GetOrAddComponent<UIEffectMark>());
}
void UIEffectController::DoAction(EffectObjectBase& effect) {
    effect.onAssetLoadFinishAction = [](SceneObject& rendered) { Instance().CreateAction(&rendered); };
}

void UIEffectController::SetEffectLayer(SceneObject& go, UIEffectMark& mark) const {
    mark.ResetDefaultLayer();
    for (SceneObject* each : go.Tree()) {
        if (!each->activeInHierarchy() && each != &go) continue;
        mark.defaultLayerDic.emplace_back(each, each->layer());
        each->SetLayer(effectLayer);
    }
}

void UIEffectController::ReplayEffectShader(SceneObject& go, UIEffectMark& mark) const {
    mark.ResetDefaultMaterial();
    for (Renderer* renderer : go.GetComponentsInChildren<Renderer>()) {
        for (const Strong<Material>& material : renderer->materials()) {
            if (!material || !material->shader()) continue;
            const Strong<Shader> before = material->shader();
            Shader* other = ReplacementOf(before->name());
            if (!other) {
                LogWarning("UI Effect Replay Warning,Want Replay Name:{0}", before->name());
                continue;
            }
            mark.defaultMatDic.emplace_back(material, before);
            material->SetShader(other);
        }
    }
}

// ---- UIEffectChecker

void UIEffectChecker::UpdateCheckEffect() {
    RemoveDead(checkedControllerIds);
    for (auto* each : sceneObject().GetComponentsInChildren<ParticleSystemController>(true)) {
        if (Contains(checkedControllerIds, Ref(each))) continue;
        checkedControllerIds.emplace_back(each);
        UIEffectController::Instance().CreateAction(&each->sceneObject());
    }
}

}  // namespace client
