#include "client/entity/stateeffects/MaterialModifiers.h"

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/ModelTables.h"
#include "client/tables/SharedTable.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

namespace {
const int alpha = PropertyId("_Alpha"), flash = PropertyId("_Flash"), dissolvePercent = PropertyId("_DissolvePercent"),
          gridAlpha = PropertyId("_gridAlpha");
const char* const flashKeyword = "_FLASH_MODE_ON";
const char* const gridKeyword = "_ALPHA_GRID";
}  // namespace

// ---- MaterialModifier

void MaterialModifier::Gather(Creature& creature) {
    if (Actor* actor = creature.actor())
        actor->FilterAttachment(int(eRenderBody::eBody),
                                [this](AttachmentSlot& slot) { OnFilterAttachmentSlot(slot); });
}
void MaterialModifier::OnFilterAttachmentSlot(AttachmentSlot& slot) {
    slot.GetRendererProxy([this](RendererProxy& proxy) { OnGetRendererProxy(proxy); });
}

void MaterialModifier::ForEachProxy(const std::function<void(RendererProxy&)>& call) {
    std::erase_if(m_RendererProxies, [](const RendererProxyPtr& each) {
        const std::shared_ptr<RendererProxy> proxy = each.lock();
        return !proxy || proxy->isDead();
    });
    for (const RendererProxyPtr& each : m_RendererProxies)
        if (std::shared_ptr<RendererProxy> proxy = each.lock()) call(*proxy);
}
void MaterialModifier::SetFloat(int nameID, float value) {
    ForEachProxy([=](RendererProxy& proxy) {
        proxy.materials();  // makes private copies of a material that has loaded meanwhile
        proxy.SetFloat(nameID, value);
    });
}

void MaterialModifier::OnEndModifyMaterial() {
    ForEachProxy([](RendererProxy& proxy) { proxy.EndModifyShader(); });
}
void MaterialModifier::DOEnd() {
    if (restoreShaderWhenFinish) OnEndModifyMaterial();
    m_RendererProxies.clear();
    m_ThisShader = nullptr;
    restoreShaderWhenFinish = true;
    m_TimePass = 0;
}

float MaterialModifier::Step(float duration) {
    m_TimePass += creature().localDeltaTime();
    return duration > 0 ? m_TimePass / duration : 2;
}

// ---- fades

void FadeInMaterialModifier::OnStart(Creature& creature) {
    if (creature.hasActor()) creature.actor()->sceneObject().SetActive(true);
    m_ThisShader = Shader::Find("Custom/Character/CH_Fade");
    if (m_Duration > 0 && m_ThisShader) Gather(creature);
}
static void BeginFade(RendererProxy& proxy, Shader* shader, bool saveShader) {
    // The current shader may be left over from an earlier fade. It must be replaced, so that the end restores the own one.
    const Material& now = *proxy.material();
    if (proxy.defaultMaterials()[0]->HasProperty(alpha) && now.HasProperty(alpha) && now.shader() != shader)
        proxy.BeginModify();
    else
        proxy.BeginModifyShader(shader, saveShader);
    proxy.SetFloat(alpha, 1);
}
void FadeInMaterialModifier::OnGetRendererProxy(RendererProxy& proxy) {
    Keep(proxy);
    BeginFade(proxy, m_ThisShader.get(), true);
}
StateUpdateFlag FadeInMaterialModifier::OnUpdate() {
    const float share = hasProxies() ? Step(m_Duration) : 2;
    SetFloat(alpha, share);
    return share > 1 ? StateUpdateFlag::eDeleteSelf : StateUpdateFlag::eRunning;
}
void FadeInMaterialModifier::OnEndModifyMaterial() {
    SetFloat(alpha, 1);  // materials with an alpha of their own keep the last value, even if the fade is interrupted
    MaterialModifier::OnEndModifyMaterial();
}

void FadeOutMaterialModifier::OnStart(Creature& creature) {
    m_ThisShader = Shader::Find("Custom/Character/CH_Fade");
    if (m_Duration > 0 && m_ThisShader) Gather(creature);
}
void FadeOutMaterialModifier::OnGetRendererProxy(RendererProxy& proxy) {
    Keep(proxy);
    BeginFade(proxy, m_ThisShader.get(), restoreShaderWhenFinish);
}
StateUpdateFlag FadeOutMaterialModifier::OnUpdate() {
    if (!hasProxies()) return StateUpdateFlag::eDeleteSelf;
    const float share = Step(m_Duration);
    SetFloat(alpha, std::max(1 - share, 0.0f));
    return share > 1 ? StateUpdateFlag::eFinish : StateUpdateFlag::eRunning;
}
void FadeOutMaterialModifier::DOEnd() {
    // Materials with an alpha of their own keep the last value, even if the fade is interrupted.
    SetFloat(alpha, restoreShaderWhenFinish ? 1 : 0);
    MaterialModifier::DOEnd();
}

// ---- dissolving and reappearing

void DissolveMaterialModifier::OnStart(Creature& creature) {
    m_ThisShader = Shader::Find("Custom/Character/CH_Dissolve");
    if (m_Duration > 0) Gather(creature);
}
void DissolveMaterialModifier::OnFilterAttachmentSlot(AttachmentSlot& slot) {
    if (m_ThisShader)
        MaterialModifier::OnFilterAttachmentSlot(slot);
    else
        LogError("Not Exit Custom/Character/CH_Dissolve");
}
void DissolveMaterialModifier::OnGetRendererProxy(RendererProxy& proxy) {
    Keep(proxy);
    proxy.BeginModifyShader(m_ThisShader.get(), restoreShaderWhenFinish);
    proxy.SetFloat(dissolvePercent, MinT);
}
StateUpdateFlag DissolveMaterialModifier::OnUpdate() {
    if (!hasProxies()) return StateUpdateFlag::eDeleteSelf;
    const float share = Step(m_Duration);
    SetFloat(dissolvePercent, share > 1 ? MaxT : share);
    return share > 1 ? StateUpdateFlag::eFinish : StateUpdateFlag::eRunning;
}
void DissolveMaterialModifier::DOEnd() {
    if (!restoreShaderWhenFinish) SetFloat(dissolvePercent, MaxT);  // leaves nothing, even if it is interrupted
    MaterialModifier::DOEnd();
}

void ReappearShaderlModifier::OnStart(Creature& creature) {
    m_ThisShader = Shader::Find("Custom/Character/CH_Reappear");
    if (m_Duration > 0 && m_ThisShader) Gather(creature);
}
void ReappearShaderlModifier::OnGetRendererProxy(RendererProxy& proxy) {
    Keep(proxy);
    proxy.BeginModifyShader(m_ThisShader.get(), true);
    proxy.SetMaterial([this](Material& material) {
        material.SetTexture("_NoiseTex", ShaderHelper::Texture2D_Reapper_Noise());
        material.SetColor("_EdgeColor", EdgeColor);
        material.SetFloat("_EdgeWidth", EdgeWidth);
        material.SetFloat(dissolvePercent, 0);
    });
}
StateUpdateFlag ReappearShaderlModifier::OnUpdate() {
    if (!hasProxies()) return StateUpdateFlag::eDeleteSelf;
    const float share = m_TimePass / m_Duration;
    if (share > 1) {
        DOEnd();
        return StateUpdateFlag::eFinish;
    }
    m_TimePass += creature().localDeltaTime();
    SetFloat(dissolvePercent, share);
    return StateUpdateFlag::eRunning;
}

// Cuts a grid of holes into the surface and leaves the given share of it. Returns false if the shader doesn't support
// this.
static bool MakeHoles(RendererProxy& proxy, float share) {
    if (!proxy.material()->HasProperty(gridAlpha)) return false;
    proxy.BeginModify(gridKeyword);
    proxy.SetFloat(gridAlpha, share);
    return true;
}

void EffectStateGridFade::SetParams(float duration, float startValue, float endValue) {
    m_Duration = duration;
    _startValue = startValue;
    _endValue = endValue;
}
void EffectStateGridFade::OnStart(Creature& creature) {
    restoreShaderWhenFinish = false;
    if (m_Duration > 0) Gather(creature);
}
void EffectStateGridFade::OnGetRendererProxy(RendererProxy& proxy) {
    if (MakeHoles(proxy, _startValue)) Keep(proxy);
}
StateUpdateFlag EffectStateGridFade::OnUpdate() {
    const float share = hasProxies() ? Step(m_Duration) : 2;
    if (share > 1) return StateUpdateFlag::eDeleteSelf;
    SetFloat(gridAlpha, _startValue + share * (_endValue - _startValue));
    return StateUpdateFlag::eRunning;
}
void EffectStateGridFade::DOEnd() {
    ForEachProxy([](RendererProxy& proxy) { proxy.EndModify(gridKeyword); });
    MaterialModifier::DOEnd();
}

void EffectStateSeenThrough::OnStart(Creature& creature) {
    constexpr int everything = ~0;
    Actor* rider = creature.actor();
    for (Actor* each : {rider, rider ? rider->mountActor() : nullptr})
        if (each) each->FilterAttachment(everything, [this](AttachmentSlot& slot) { OnFilterAttachmentSlot(slot); });
}
void EffectStateSeenThrough::OnGetRendererProxy(RendererProxy& proxy) {
    if (MakeHoles(proxy, now_)) Keep(proxy);
}
StateUpdateFlag EffectStateSeenThrough::OnUpdate() {
    constexpr float seconds = 0.3f;
    if (now_ == share) return share < 1 ? StateUpdateFlag::eRunning : StateUpdateFlag::eDeleteSelf;
    now_ = MoveTowards(now_, share, Time::delta() / seconds);
    SetFloat(gridAlpha, now_);
    return StateUpdateFlag::eRunning;
}
void EffectStateSeenThrough::OnEndModifyMaterial() {
    ForEachProxy([](RendererProxy& proxy) { proxy.EndModify(gridKeyword); });
}

// ---- replacing the material

bool StateEffectShader::Init(const buffconfig& config, bool) {
    const bool isVariant = config.shader.starts_with('@');
    if (isVariant)
        m_ShaderVariant = config.shader;
    else
        m_ShaderConfig = FindRow<shaderconfig>(config.shader);
    return isVariant || m_ShaderConfig;
}
void StateEffectShader::OnStart(Creature& creature) {
    if (m_ShaderVariant.empty() && !Shader::Find(m_ShaderConfig->name))
        return LogWarning("unable to find shader {}", m_ShaderConfig->name);
    Gather(creature);
    isStarted_ = hasProxies();
    if (isStarted_)
        if (VisiblityModule* visibility = creature.visiblityModule()) visibility->supportAlphaModifier = true;
}
void StateEffectShader::OnStop(bool exit) {
    VisiblityModule* visibility = creature().FindModule<VisiblityModule>();
    if (visibility && !exit) visibility->RestoreSupportAlphaModifier();
    DOEnd();
}
void StateEffectShader::OnGetRendererProxy(RendererProxy& proxy) {
    const Shader* shader = proxy.defaultMaterials()[0]->shader();
    const Material* source = MaterialConfigLoader::GetMaterial(shader ? shader->name() : "", m_ShaderVariant);
    if (!source) return;
    proxy.BeginModifyMaterial(*source);
    Keep(proxy);
}
void StateEffectShader::OnEndModifyMaterial() {
    ForEachProxy([](RendererProxy& proxy) { proxy.EndModifyMaterial(); });
}

// ---- flashing

void FlashBase::SetDuration(float seconds) {
    m_IsUpdateModify |= seconds > 0;
    m_Duration = seconds > 0 ? seconds : s_Duration;
}
void FlashBase::SetDuration(float fadeInDuration, float fadeOutDuration) {
    m_FadeOutDuration = fadeOutDuration;
    SetDuration(fadeInDuration);
}
void FlashBase::OnStart(Creature& creature) {
    Gather(creature);
}
void FlashBase::OnGetRendererProxy(RendererProxy& proxy) {
    Keep(proxy);
    proxy.BeginModify();
    if (!m_IsUpdateModify) proxy.SetFloat(flash, s_FlashValue);
}
StateUpdateFlag FlashBase::OnUpdate() {
    if (!isRunning() || !hasModel()) return StateUpdateFlag::eDeleteSelf;
    const float share = Step(m_Duration);
    if (share > 1) {
        if (isFadeOut) return StateUpdateFlag::eDeleteSelf;
        m_TimePass = 0;
        isFadeOut = true;
        SetDuration(m_FadeOutDuration);
    } else if (m_IsUpdateModify) {
        SetFlashValue((isFadeOut ? 1 - share : share) * s_FlashValue);
    }
    return StateUpdateFlag::eRunning;
}
void FlashBase::SetFlashValue(float value) {
    SetFloat(flash, value);
}
void FlashBase::OnFlashEnd() {
    SetFloat(flash, 0);
}
void FlashBase::OnStop(bool) {
    OnFlashEnd();
    DOEnd();
}

void StateEffectFlashColor::OnStart(Creature& creature) {
    FlashBase::OnStart(creature);
    restoreShaderWhenFinish = false;
}
void StateEffectFlashColor::OnGetRendererProxy(RendererProxy& proxy) {
    proxy.BeginModify(flashKeyword);
    FlashBase::OnGetRendererProxy(proxy);
}
void StateEffectFlashColor::OnFlashEnd() {
    FlashBase::OnFlashEnd();
    ForEachProxy([](RendererProxy& proxy) { proxy.EndModify(flashKeyword); });
}

void StateEffectFlashRimMTL::OnStart(Creature& creature) {
    m_ThisShader = Shader::Find("Custom/Character/CH_MonsterRim");
    if (m_ThisShader) return FlashBase::OnStart(creature);
    GiveUp();
    LogError("StateEffectFlashRimMTL Custom/Character/CH_MonsterRim no found");
}
void StateEffectFlashRimMTL::OnGetRendererProxy(RendererProxy& proxy) {
    proxy.BeginModifyShader(m_ThisShader.get(), true);
    FlashBase::OnGetRendererProxy(proxy);
}

void StateEffectFlashRim::OnFilterAttachmentSlot(AttachmentSlot& slot) {
    const RendererList& shown = slot.mainRenderers();
    m_Renderers.insert(m_Renderers.end(), shown.begin(), shown.end());
    if (!m_IsUpdateModify) SetFlashValue(s_FlashValue);
}
void StateEffectFlashRim::SetFlashValue(float value) {
    static PropertyBlock block;
    for (const Ref<Renderer>& each : m_Renderers) {
        if (!each) continue;
        each->GetPropertyBlock(block);
        block.SetFloat(flash, value);
        each->SetPropertyBlock(&block);
    }
}
void StateEffectFlashRim::OnFlashEnd() {
    for (const Ref<Renderer>& each : std::exchange(m_Renderers, {}))
        if (each) each->SetPropertyBlock(nullptr);
}

}  // namespace client
