#include "client/hud/world/HUD3DComponent.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IEffectManager.h"
#include "client/frame/config/CSTRING.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/hud/world/HUD3DComponentManager.h"
#include "client/hud/world/HUD3DComponentProgressBar.h"
#include "client/hud/world/HUD3DEffectLoader.h"
#include "client/hud/world/HUD3DQuad.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/text/Number.h"
#include "engine/text/Text.h"
#include "engine/ui/text/TextMeshRenderer.h"

namespace client {

// ---- the parts of the display

template <class T>
static Component* Needed(const HUD3D_ComponentInfo& entry) {
    if (T* found = entry.object().GetComponent<T>()) return found;
    throw FormatError(
        fmt::format("the part \"{}\" of an overhead display has no {}", entry.name, engine::NameOf(typeid(T))));
}

void HUD3DComponent::Prepare(HUD3D_ComponentInfo& entry) {
    using enum HUD3D_ComponentType;
    if (!entry.comp)
        throw FormatError(fmt::format("the part \"{}\" of an overhead display refers to nothing", entry.name));
    if (entry.type == TextMeshPro) {
        entry.comp = Needed<TextMeshRenderer>(entry);
        auto& text = *entry.As<TextMeshRenderer>();
        text.SetSortingLayerName(m_TextSortLayerName);
        text.SetSortingOrder(m_TextSortLayerOrder);
        entry.ownColor = text.color();
        if (entry.name == "offlineText") entry.ownWords = text.text();
    } else if (entry.type == EffectLoader) {
        entry.comp = Needed<HUD3DEffectLoader>(entry);
    } else if (entry.type == Progress) {
        entry.comp = Needed<HUD3DComponentProgressBar>(entry);
    } else if (entry.type == Quad) {
        entry.comp = Needed<HUD3DQuad>(entry);
    }
}

// Finds the parts of the template at the first call. Called by both Awake and SetTarget, since SetTarget comes first if
// the display is created below an inactive object.
void HUD3DComponent::FindParts() {
    if (std::exchange(hasParts_, true)) return;
    for (size_t i = 0; i < transforms.size(); ++i) {
        HUD3D_ComponentInfo& entry = transforms[i];
        try {
            Prepare(entry);
            entry.index = int(i);
            if (!components.emplace(entry.name, &entry).second)
                throw DuplicateKey(fmt::format("there are two parts \"{}\"", entry.name));
        } catch (const std::exception& e) {
            LogException(e, name());  // the display works without the faulty part
        }
    }
    HideAll();
}

// Restores a part's state from the template.
void HUD3DComponent::Reset(HUD3D_ComponentInfo& entry) {
    if (auto* text = entry.As<TextMeshRenderer>()) {
        text->SetText(entry.ownWords);
        text->SetColor(entry.ownColor);
    } else if (auto* quad = entry.As<HUD3DQuad>()) {
        quad->SetColor(Color::white);
    } else if (auto* loader = entry.As<HUD3DEffectLoader>()) {
        loader->OnDespawn();
    } else if (auto* bar = entry.As<HUD3DComponentProgressBar>()) {
        bar->Reset();
    }
}

HUD3D_ComponentInfo* HUD3DComponent::Find(const std::string& key) {
    auto found = components.find(key);
    return found == components.end() ? nullptr : found->second;
}
void HUD3DComponent::Show(HUD3D_ComponentInfo& entry, bool visible) {
    if (entry.object().activeSelf() != visible) entry.object().SetActive(visible);
    m_LayoutDirty = true;
}
void HUD3DComponent::HideAll() {
    for (const auto& [key, entry] : components) Show(*entry, false);
    delayTime.reset();
}

// ---- lifetime and pooling

void HUD3DComponent::SetTarget(IHUDComponentTarget* Target) {
    FindParts();
    m_Target = Target;
    m_TargetObject = dynamic_cast<Object*>(Target);
    if (!Target && isSpawned()) return Despawn();
    transform().SetPosition(s_OutOfScreen);
}

void HUD3DComponent::UnlinkActor() {
    Drop2DHUD();
    HUD3DComponentManager::UnLinkActor(*this);
}

void HUD3DComponent::Despawn() {
    Drop2DHUD();
    for (HUD3DButton* each : std::exchange(m_BindButtonObjs, {})) each->Recycle();
    ListenToClicks();
    m_Alpha = -1;
    m_IsFrustumCulled = true;
    nameIcon = prefixStr = m_NameText = afternamePrefix = "";
    transform().SetPosition(s_OutOfScreen);
    for (const auto& [key, entry] : components) Reset(*entry);
    HideAll();
    HUD3DPooledAsset::Despawn();
}

void HUD3DComponent::OnRespawnFromSpawnPool() {
    m_IsUpdateOK = true;
    HUD3DPooledAsset::OnRespawnFromSpawnPool();
}

void HUD3DComponent::SetVisible_Impl(bool visible) {
    HUD3DPooledAsset::SetVisible_Impl(visible);
    if (m_Hud2D) m_Hud2D->SetVisible(visible);
}
void HUD3DComponent::SetCull(bool value) {
    if (value == std::exchange(m_IsFrustumCulled, value)) return;
    if (value) transform().SetPosition(s_OutOfScreen);
    if (m_Hud2D) m_Hud2D->SetCull(value);
}

// ---- name and titles

void HUD3DComponent::RefreshName() {
    if (auto* text = Find<TextMeshRenderer>(nameKey))
        text->SetText(nameIcon + prefixStr + m_NameText + afternamePrefix);
}
void HUD3DComponent::SetName(const std::string& txt, bool) {
    if (!Find(nameKey)) return;
    if (!txt.empty()) m_NameText = txt;
    RefreshName();
    SetNameVisible(!txt.empty());
}
void HUD3DComponent::SetNameIconVal(const std::string& val) {
    nameIcon = val;
    RefreshName();
}
void HUD3DComponent::SetPrefixTMP(const std::string& str, int, const std::string&) {
    prefixStr = str;
    RefreshName();
}
void HUD3DComponent::SetHUDAfterNamePrefix(const std::string& str, bool isShow) {
    afternamePrefix = isShow ? str : "";
    RefreshName();
}

bool HUD3DComponent::Play(const std::string& key, const std::string& picture) {
    auto* loader = Find<HUD3DEffectLoader>(key);
    if (!loader) return false;
    SetComponentVisible(key, !picture.empty());
    if (picture.empty())
        loader->OnDespawn();
    else
        loader->PlayEffect(picture, EffectSystemLocator::globalEffectLOD(), 0);
    return true;
}
void HUD3DComponent::SetTaskState(int _state) {
    Play("taskIcon", _state == 0 || _state == 1 ? fmt::format("icon_taskstate_{}", _state) : "");
}
void HUD3DComponent::SetTitle(bool isShow, const std::string& titlestr) {
    Play("title", isShow ? titlestr : "");
}

void HUD3DComponent::SetGuildText(const std::string& GuildName, const std::string& GuildPos) {
    const bool hasPlace = Find("GuildPosText");
    SetComponentVisible("GuildNameText", !GuildName.empty());
    SetComponentText("GuildNameText", hasPlace ? GuildName : GuildName + GuildPos);
    SetComponentText("GuildPosText", GuildPos);
    if (hasPlace) SetComponentVisible("GuildPosText", !GuildName.empty());
}

void HUD3DComponent::SetDelayTime(int sec) {
    delayTime = Time::realTime() + sec;  // if the time is over already, UpdateText removes the text
}
void HUD3DComponent::UpdateText() {
    if (!delayTime) return;
    const int left = ToInt(std::ceil(*delayTime - Time::realTime()));
    SetComponentText("DelayTime", HUDComponent::GetHMS(left) + CSTRING::GET_CN(BuiltInText::BehindCountdown));
    if (HUD3D_ComponentInfo* entry = Find("DelayTime"); entry && entry->object().activeSelf() != (left > 0))
        Show(*entry, left > 0);
    if (left <= 0) delayTime.reset();
}

// ---- the second display, on the screen, for speech bubbles

void HUD3DComponent::Create2DHUD() {
    if (m_Hud2D || !m_Target) return;
    m_Hud2D = HUDCanvas::LinkHUDTarget(*m_Target, LinkID);
    if (!m_Hud2D) return;
    m_Hud2D->SetName("", false);
    m_Hud2D->SetCull(m_IsFrustumCulled);
    m_Hud2D->SetVisible(GetVisible());
}
void HUD3DComponent::Drop2DHUD() {
    if (const Ref<HUDComponent> last = std::exchange(m_Hud2D, nullptr)) last->UnlinkActor();
}
void HUD3DComponent::SetChatDialogue(const std::string& str, float time) {
    Create2DHUD();
    if (m_Hud2D) m_Hud2D->SetChatDialogue(str, time);
}
bool HUD3DComponent::IsChatDialogue() const {
    return m_Hud2D && m_Hud2D->IsChatDialogue();
}

// ---- bars

void HUD3DComponent::ShowBar(const std::string& key, float f, bool fadeout) {
    if (!Find(key)) return;
    SetComponentVisible(key, true);
    SetComponentProgress(key, f, fadeout);
}
// Changes the value without showing a hidden bar. A bar that is fading out isn't animated, because that would start its
// delay again: a creature that recovers every second would keep its bar.
void HUD3DComponent::UpdateBar(const std::string& key, float f) {
    auto* bar = Find<HUD3DComponentProgressBar>(key);
    if (!bar) return;
    const int value = ToInt(float(bar->Max) * std::min(f, 1.0f));
    const bool isShown = bar->isVisible() && bar->sceneObject().activeSelf();
    isShown && !bar->isFadingOut() ? bar->Animate(value, -1) : bar->SetValue(value);
}
void HUD3DComponent::SetComponentProgress(const std::string& key, float f, bool fadeout) {
    HUD3D_ComponentInfo* entry = Find(key);
    auto* bar = entry ? entry->As<HUD3DComponentProgressBar>() : nullptr;
    if (!bar) return;
    if (!(f > 0)) return bar->HideSelf();
    bar->enableFadeoutValueChangeAnimationFinish = fadeout;
    bar->ShowSelf();
    bar->AnimationStopCallback = [this, entry] { Show(*entry, false); };
    bar->Animate(ToInt(float(bar->Max) * std::min(f, 1.0f)), -1);
}
void HUD3DComponent::SetComponentProgressAnimate(const std::string& key, int val) {
    auto* bar = Find<HUD3DComponentProgressBar>(key);
    if (!bar) return;
    bar->ShowSelf();
    bar->AnimationStopCallback = nullptr;
    bar->Animate(val, -1);
}
// Hides the mana bar, too: it never shows without the health bar.
void HUD3DComponent::HideHP(bool) {
    for (const char* bar : {"hp", "mp"}) SetComponentVisible(bar, false);
}
void HUD3DComponent::SetHPBarSprite(Sprite* sp) {
    SetProgressBarStyle("hp", sp ? ParseNumber<int>(sp->name()).value_or(0) : 0);
}
void HUD3DComponent::SetProgressBarStyle(const std::string& key, int sp) {
    if (auto* bar = Find<HUD3DComponentProgressBar>(key)) bar->SetStyle(sp);
}

// ---- parts by name

void HUD3DComponent::SetComponentVisible(const std::string& key, bool visible) {
    if (HUD3D_ComponentInfo* entry = Find(key))
        Show(*entry, visible);
    else if (m_Hud2D)
        m_Hud2D->SetComponentVisible(key, visible);
}
void HUD3DComponent::SetComponentText(const std::string& key, const std::string& val) {
    if (auto* text = Find<TextMeshRenderer>(key)) text->SetText(val);
}
// Sets the colour of a part. A text keeps its alpha, which depends on the distance.
void HUD3DComponent::SetComponentColor(const std::string& key, const Color& color) {
    if (auto* quad = Find<HUD3DQuad>(key)) quad->SetColor(color);
    if (auto* text = Find<TextMeshRenderer>(key)) text->SetColor(m_Alpha < 0 ? color : color.withAlpha(m_Alpha));
}
void HUD3DComponent::SetComponentImageIcon(const std::string& key, const std::string& val) {
    if (key == "nameIcon") return SetNameIconVal(val.empty() ? "" : fmt::format("<sprite name=\"{}\"/>", val));
    if (!val.empty()) Play(key, val);
}
int HUD3DComponent::PlayEffectOnComponent(const std::string& key, int effectID, float, const std::string&,
                                          int renderLayer) {
    auto* loader = Find<HUD3DEffectLoader>(key);
    return loader ? loader->PlayEffect(
                        effectID, m_Target ? m_Target->effectQualityLevel() : EffectSystemLocator::globalEffectLOD(),
                        renderLayer)
                  : -1;
}
void HUD3DComponent::RemoveEffect(int handle) {
    EffectSystemLocator::effectManager->StopEffect(handle);
}
Transform* HUD3DComponent::GetComponentsTransform(const std::string& key) {
    const HUD3D_ComponentInfo* entry = Find(key);
    return entry ? &entry->object().transform() : nullptr;
}

// ---- each frame

bool HUD3DComponent::OnLateUpdate(const Camera& targetCamera, const HUD3DComponentManager& manager) {
    if (m_TargetObject.everSet() && !m_TargetObject) return UnlinkActor(), false;  // the target was destroyed
    if (!m_Target || !GetVisible() || m_IsFrustumCulled || !m_IsUpdateOK) return false;
    m_IsUpdateOK = false;  // if Place throws, the display isn't moved again until it is reused
    Place(targetCamera, manager);
    m_IsUpdateOK = true;
    return true;
}

void HUD3DComponent::Place(const Camera& targetCamera, const HUD3DComponentManager& manager) {
    transform().SetPosition(m_Target->BillBoardPosition());
    if (std::exchange(m_LayoutDirty, false)) DOLayout();
    const float distance =
        m_HUD3DBillboardLateUpdateModule.OnLateUpdate(targetCamera, *m_BillboardRoot, manager.hudMaxScale());
    RefreshAlpha(manager.distanceAlphaCurve().Evaluate(distance));
    UpdateText();
}

void HUD3DComponent::DOLayout() {
    if (!m_LayoutRoot) return;
    m_HUD3DElementLayout.SetElements(m_LayoutRoot->sceneObject().GetComponentsInChildren<HUD3DElementInfo>());
    m_HUD3DElementLayout.DOLayout(m_LayoutBasePosY);
}

void HUD3DComponent::RefreshAlpha(float alpha) {
    if (std::fabs(alpha - m_Alpha) < 1e-6f) return;
    m_Alpha = alpha;
    for (HUD3D_ComponentInfo& entry : transforms) {
        if (auto* text = entry.As<TextMeshRenderer>())
            text->SetColor(text->color().withAlpha(alpha));
        else if (auto* part = entry.As<IHUD3DDistanceAlpha>())
            part->SetDisanceAplha(alpha);
    }
}

}  // namespace client
