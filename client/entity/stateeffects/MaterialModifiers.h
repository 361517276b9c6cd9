// State effects that change how a creature's model is drawn: it fades, flashes, dissolves, or reappears with a glowing
// edge. Each works on private copies of the model's materials (RendererProxy) and restores what it has replaced.
#pragma once

#include "client/effects/material/RendererProxy.h"
#include "client/entity/stateeffects/StateEffectBase.h"
#include "engine/math/Color.h"

namespace client {

class AttachmentSlot;

class MaterialModifier : public StateEffectBase {
public:
    bool restoreShaderWhenFinish = true;
    int slotID() const override { return eShader; }
    bool needUpdate() const override { return true; }
    virtual void SetDuration(float seconds) { m_Duration = seconds; }

protected:
    // Collects all renderers of the model that have loaded so far.
    void Gather(Creature& creature);
    virtual void OnFilterAttachmentSlot(AttachmentSlot& slot);
    virtual void OnGetRendererProxy(RendererProxy& proxy) = 0;

    // Calls the function for each of the collected renderers that still exists.
    void ForEachProxy(const std::function<void(RendererProxy&)>& call);
    void SetFloat(int nameID, float value);
    bool hasProxies() const { return !m_RendererProxies.empty(); }
    void Keep(RendererProxy& proxy) { m_RendererProxies.push_back(proxy.weakPtr()); }

    virtual void OnEndModifyMaterial();
    virtual void DOEnd();
    void OnStop(bool) override { DOEnd(); }
    // Adds the frame's time and returns the progress: above 1, the duration is over.
    float Step(float duration);

    float m_Duration = 0;
    Strong<Shader> m_ThisShader;

private:
    std::vector<RendererProxyPtr> m_RendererProxies;
};

class FadeInMaterialModifier : public MaterialModifier {
public:
    StateUpdateFlag OnUpdate() override;

protected:
    void OnStart(Creature& creature) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
    void OnEndModifyMaterial() override;
};

// Fades the model out and keeps it invisible until another effect replaces this one.
class FadeOutMaterialModifier : public MaterialModifier {
public:
    StateUpdateFlag OnUpdate() override;

private:
    void OnStart(Creature& creature) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
    void DOEnd() override;
};

class DissolveMaterialModifier : public MaterialModifier {
public:
    static constexpr float MinT = -0.01f, MaxT = 1.01f;
    StateUpdateFlag OnUpdate() override;

private:
    void DOEnd() override;
    void OnStart(Creature& creature) override;
    void OnFilterAttachmentSlot(AttachmentSlot& slot) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
};

class ReappearShaderlModifier : public MaterialModifier {
public:
    Color EdgeColor = Color::white;
    float EdgeWidth = 0.2f;
    StateUpdateFlag OnUpdate() override;

private:
    void OnStart(Creature& creature) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
};

// Fades by a grid of holes, on materials that support it.
class EffectStateGridFade : public MaterialModifier {
public:
    int slotID() const override { return eGridFade; }
    void SetParams(float duration, float startValue, float endValue);
    StateUpdateFlag OnUpdate() override;

private:
    void OnStart(Creature& creature) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
    void DOEnd() override;
    float _startValue = 0, _endValue = 1;
};

// Cuts a grid of holes into a creature that blocks the view of the local player, and into its equipment and mount,
// until it no longer blocks the view.
class EffectStateSeenThrough : public MaterialModifier {
public:
    float share = 1;  // part of the surface that stays; 1 ends the effect
    int slotID() const override { return eGridFade; }
    bool isLook() const override { return true; }
    StateUpdateFlag OnUpdate() override;

private:
    void OnStart(Creature& creature) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
    void OnEndModifyMaterial() override;
    float now_ = 1;
};

// Replaces the model's material by one from the library of named materials until the buff ends.
class StateEffectShader : public MaterialModifier {
public:
    bool needUpdate() const override { return false; }
    bool isLook() const override { return true; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
    void TweenValue(int name, float value) { SetFloat(name, value); }

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
    void OnEndModifyMaterial() override;
    const struct shaderconfig* m_ShaderConfig = nullptr;
    std::string m_ShaderVariant;
};

// Makes a model light up briefly when it is hit.
class FlashBase : public MaterialModifier {
public:
    static constexpr int flashSlotID = eFlashModifier;
    static inline float s_FlashValue = 1, s_Duration = 0.25f;

    int slotID() const override { return flashSlotID; }
    void SetDuration(float seconds) override;
    void SetDuration(float fadeInDuration, float fadeOutDuration);
    StateUpdateFlag OnUpdate() override;

protected:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
    virtual bool hasModel() const { return hasProxies(); }
    virtual void OnFlashEnd();
    virtual void SetFlashValue(float value);
    bool m_IsUpdateModify = false;  // true: brightness rises and falls; false: it is constant

private:
    float m_FadeOutDuration = 0;
    bool isFadeOut = false;
};

class StateEffectFlashColor : public FlashBase {
private:
    void OnStart(Creature& creature) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
    void OnFlashEnd() override;
};

class StateEffectFlashRimMTL : public FlashBase {
private:
    void OnStart(Creature& creature) override;
    void OnGetRendererProxy(RendererProxy& proxy) override;
};

// Changes property blocks of the renderers instead of their materials.
class StateEffectFlashRim : public FlashBase {
private:
    bool hasModel() const override { return !m_Renderers.empty(); }
    void OnFilterAttachmentSlot(AttachmentSlot& slot) override;
    void OnFlashEnd() override;
    void SetFlashValue(float value) override;
    std::vector<Ref<Renderer>> m_Renderers;
};

}  // namespace client
