#include "client/gamestate/trees/DissolveTasks.h"

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentBehavior.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/creature/Creature.h"
#include "client/render/shader/ShaderHelper.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Render.h"

namespace client {

static const int dissolvePercent = PropertyId("_DissolvePercent");

Shader* DissolveTask::FindShader() {
    Shader* shader = Shader::Find("Custom/Character/CH_Reappear");
    if (!shader) LogError("Not Exit Custom/Character/CH_Reappear");
    return shader;
}

void DissolveTask::Show(RendererProxy& proxy, Shader& shader, bool saveShader, float seconds) const {
    proxy.BeginModifyShader(&shader, saveShader);
    proxy.SetMaterial([&](Material& material) {
        material.SetTexture("_NoiseTex", ShaderHelper::Texture2D_Reapper_Noise());
        material.SetColor("_EdgeColor", EdgeColor);
        material.SetFloat("_EdgeWidth", EdgeWidth);
        material.SetFloat("_StartTime", Render::shaderTime());
        material.SetFloat("_DissolveSpeed", seconds);
        material.SetFloat(dissolvePercent, 1);
    });
}

// ---- dissolving

void Dissolve_Real::Begin() {
    _passTime = 0;
    GiveLookBack();  // restores the model, in case the last run was interrupted
    auto* body = target.As<SceneObject*>();
    if (body && Duration > 0) SetupDissolve(*body);
}

// Applies the dissolve shader to all renderers below `body`, through their proxies. Renderers of models already have
// proxies; for all others, this function creates them.
void Dissolve_Real::SetupDissolve(SceneObject& body) {
    Shader* shader = FindShader();
    if (!shader) return;
    materials.emplace();
    auto dissolve = [&](RendererProxy& proxy) {
        const Renderer* renderer = proxy.renderer();
        if (!renderer || renderer->name().find("Shadow") != std::string::npos) return;
        Show(proxy, *shader, true, 0);
        materials->push_back(proxy.weakPtr());
    };
    for (auto* model : body.GetComponentsInChildren<AttachmentBehavior>())
        model->materials().GetRendererProxy(dissolve);
    for (auto* renderer : body.GetComponentsInChildren<Renderer>()) {
        if (renderer->sceneObject().GetComponentInParent<AttachmentBehavior>()) continue;
        dissolve(*own_.emplace_back(std::make_shared<RendererProxy>(*renderer)));
    }
}

TaskStatus Dissolve_Real::Tick() {
    if (!materials) return TaskStatus::Failure;
    _passTime += Time::delta();
    const float left = std::max(1 - _passTime / Duration, 0.0f);
    for (const RendererProxyPtr& each : *materials)
        if (auto proxy = each.lock()) proxy->SetFloat(dissolvePercent, left);
    if (left > 0) return TaskStatus::Running;
    if (!bStop) {
        for (const auto& each : own_) each->KeepLook();  // the object stays invisible, even if the tree is destroyed
        return TaskStatus::Success;
    }
    if (auto* body = target.As<SceneObject*>()) body->SetActive(false);
    GiveLookBack();
    return TaskStatus::Success;
}

void Dissolve_Real::GiveLookBack() {
    if (materials)
        for (const RendererProxyPtr& each : *materials)
            if (auto proxy = each.lock()) proxy->EndModifyShader();
    materials.reset();
    own_.clear();
}

// ---- reappearing

static Sequence GiveLookBackAfter(float seconds, std::vector<RendererProxyPtr> renderers) {
    co_await Seconds(seconds);
    for (const RendererProxyPtr& each : renderers)
        if (auto proxy = each.lock()) proxy->EndModifyShader();
}

void ReappearShader::Begin() {
    isShown_ = false;
    auto* body = sceneObject().GetComponent<Actor>();
    if (!body || Duration <= 0) return;
    std::vector<RendererProxyPtr> renderers;
    body->FilterAttachment(int(eRenderBody::eBody), [&](AttachmentSlot& slot) {
        Shader* shader = FindShader();
        if (!shader) return;
        isShown_ = true;
        slot.GetRendererProxy([&](RendererProxy& proxy) {
            Show(proxy, *shader, true, Duration);
            renderers.push_back(proxy.weakPtr());
        });
    });
    // This sequence isn't tied to the component, so that the models are restored even if they are hidden before its
    // end.
    RunSequence(GiveLookBackAfter(Duration, std::move(renderers)));
}

}  // namespace client
