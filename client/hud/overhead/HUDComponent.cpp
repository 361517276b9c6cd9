#include "client/hud/overhead/HUDComponent.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IEffectManager.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/hud/overhead/HUDProjection.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/ui/controls/Button.h"

namespace client {

// ---- lifetime and pooling

void HUDComponent::Awake() {
    m_CanvasGroup = &sceneObject().AddComponent<CanvasGroup>([](CanvasGroup& group) {
        group.blocksRaycasts = false;
        group.SetInteractable(false);
    });
    m_Place = &RectTransform::Of(sceneObject());
    for (size_t i = 0; i < transforms.size(); ++i) {
        try {
            TakePart(transforms[i], int(i));
        } catch (const std::exception& e) {
            LogException(e, name());  // the display works without the faulty part
        }
    }
    const HUD_ComponentInfo* text = Find("name");
    if (!text || !text->As<AnyText>() || !GetComponentProgressbar("progress"))
        throw FormatError(fmt::format("{}: an overhead display needs a text \"name\" and a bar \"progress\"", name()));
}

void HUDComponent::TakePart(HUD_ComponentInfo& part, int index) {
    part.Prepare();
    part.index = index;
    if (index >= s_chat_bubble_bit || !components.emplace(part.name, &part).second)
        throw DuplicateKey(fmt::format("\"{}\" is exist!!!!!!!", part.name));
    if (auto* bar = part.As<CSGUIProgressbar>()) {
        bar->OnFadeoutFinish = [this, &part] { SetBit(part, false); };
        bar->HideSelf();  // hidden until it gets a value, also after reuse from the pool
    }
}

void HUDComponent::OnRespawnFromSpawnPool() {
    SetEnabled(true);
    m_IsFrustumCulled = false;
    m_IsUpdateOK = m_IsVisibleAllEffect = true;
    HUDPooledAsset::OnRespawnFromSpawnPool();
}

void HUDComponent::OnDespawnToSpawnPool() {
    for (const int handle : std::exchange(m_EffectHandles, {})) EffectSystemLocator::effectManager->StopEffect(handle);
    m_IsFrustumCulled = true;
    m_IsHUDOccluded = false;
    m_OccludedTween.Kill();
    m_NameTextTweener.Kill();
    m_CanvasGroup->SetAlpha(1);
    m_CanvasGroup->blocksRaycasts = false;
    m_CanvasGroup->SetInteractable(false);
    SetEnabled(false);
    delayTime.reset();
    m_ComponentVisibleBitFlag.Clear();
    for (const auto& [key, entry] : components) entry->Reset();
    if (chatBubble) {
        chatBubbleTween.Kill();
        chatBubble->SetText("");
        CloseBubble();
    }
    HUDPooledAsset::OnDespawnToSpawnPool();
}

void HUDComponent::SetTarget(IHUDComponentTarget* Target) {
    m_Target = Target;
    m_TargetObject = dynamic_cast<Object*>(Target);
    if (!Target && isSpawned()) Despawn();
}
void HUDComponent::UnlinkActor() {
    HUDCanvas::UnLinkActor(*this);
}

HUD_ComponentInfo* HUDComponent::Find(const std::string& key) {
    auto found = components.find(key);
    return found == components.end() ? nullptr : found->second;
}

// ---- entries by name

void HUDComponent::SetComponentText(const std::string& key, const std::string& val) {
    HUD_ComponentInfo* entry = Find(key);
    AnyText* text = entry ? entry->As<AnyText>() : nullptr;
    if (!text) return;
    text->SetText(val);
    SetBit(*entry, !val.empty());
}
void HUDComponent::SetComponentColor(const std::string& key, const Color& color) {
    if (const HUD_ComponentInfo* entry = Find(key)) entry->SetColor(color);
}
void HUDComponent::SetComponentBtnListner(const std::string& key, std::function<void()> callBack) {
    HUD_ComponentInfo* entry = Find(key);
    Button* button = entry ? entry->As<Button>() : nullptr;
    if (!button) return;
    button->onClick.RemoveAllListeners();
    if (!callBack) return;
    m_CanvasGroup->blocksRaycasts = true;
    m_CanvasGroup->SetInteractable(true);
    button->onClick.Add(std::move(callBack));
}
void HUDComponent::SetComponentImageIcon(const std::string& key, const std::string& val) {
    HUD_ComponentInfo* entry = Find(key);
    if (!entry || !entry->As<CSGUIImage>()) return;
    SetBit(*entry, !val.empty());
    if (key == "title") ShowTitle(GetVisible());
    entry->SetIcon(val);
}
SpriteAnimationPlayer* HUDComponent::GetComponenSpriteAnimationPlayer(const std::string& key) {
    const HUD_ComponentInfo* entry = Find(key);
    return entry ? entry->As<SpriteAnimationPlayer>() : nullptr;
}
void HUDComponent::SetComponentSpriteAnimation(const std::string& key, const std::string& animationName, bool loop) {
    SpriteAnimationPlayer* player = GetComponenSpriteAnimationPlayer(key);
    if (!player) return;
    player->loops = loop;
    player->Load(animationName);
    SetBit(*Find(key), true);
}
void HUDComponent::StopComponentChildSpriteAnimation(const std::string& key) {
    SpriteAnimationPlayer* player = GetComponenSpriteAnimationPlayer(key);
    if (!player) return;
    player->DisableVisible();
    SetBit(*Find(key), false);
}
void HUDComponent::SetComponentProgress(const std::string& key, float f, bool fadeout) {
    if (HUD_ComponentInfo* entry = Find(key)) ShowBar(*entry, f, fadeout);
}
void HUDComponent::SetComponentProgressValue(const std::string& key, int val) {
    if (CSGUIProgressbar* bar = GetComponentProgressbar(key)) bar->SetValue(val);
}
void HUDComponent::SetComponentProgressAnimate(const std::string& key, int val) {
    if (CSGUIProgressbar* bar = GetComponentProgressbar(key)) bar->Animate(val, -1);
}
void HUDComponent::SetComponentVisible(const std::string& key, bool visible) {
    const HUD_ComponentInfo* entry = Find(key);
    if (!entry) return;
    entry->SetVisible(visible);
    SetBit(*entry, visible);
    if (key == "title") entry->object().SetActive(visible && GetVisible());
}

Transform* HUDComponent::GetComponentsTransform(const std::string& key) {
    const HUD_ComponentInfo* entry = Find(key);
    return entry ? &entry->object().transform() : nullptr;
}
Text* HUDComponent::GetComponentText(const std::string& key) {
    const HUD_ComponentInfo* entry = Find(key);
    return entry ? entry->As<Text>() : nullptr;
}
CSGUIImage* HUDComponent::GetComponentImage(const std::string& key) {
    const HUD_ComponentInfo* entry = Find(key);
    return entry ? entry->As<CSGUIImage>() : nullptr;
}
CSGUIProgressbar* HUDComponent::GetComponentProgressbar(const std::string& key) {
    const HUD_ComponentInfo* entry = Find(key);
    return entry ? entry->As<CSGUIProgressbar>() : nullptr;
}

// ---- effects

int HUDComponent::PlayEffectOnComponent(const std::string& key, int effectID, float scale,
                                        const std::string& sortLayerID, int renderLayer) {
    Transform* place = GetComponentsTransform(key);
    if (!place) return -1;
    EffectObject* effect = EffectSystemLocator::effectManager->PlayUIEffectEx(
        effectID, *place, sortLayerID, std::numeric_limits<int>::min(), renderLayer, LifeTimeType::Custom,
        eABLoadPriority::eBelowNormal);
    if (!effect) return -1;
    effect->SetLocalScale(Vec3::one * scale);
    effect->SetVisible(m_IsVisibleAllEffect);
    std::erase_if(m_EffectHandles, [](int each) { return !EffectSystemLocator::effectManager->FindEffect(each); });
    m_EffectHandles.push_back(effect->Handle());
    ShowTitle(GetVisible());
    return effect->Handle();
}
void HUDComponent::RemoveEffect(int handle) {
    if (std::erase(m_EffectHandles, handle) == 0) return;
    EffectSystemLocator::effectManager->StopEffect(handle);
    ShowTitle(GetVisible());
}
bool HUDComponent::HasEffectBelow(const Transform& part) const {
    return std::ranges::any_of(m_EffectHandles, [&](int handle) {
        const EffectObjectBase* effect = EffectSystemLocator::effectManager->FindEffect(handle);
        return effect && effect->transform().IsChildOf(part);
    });
}
void HUDComponent::ShowEffects(bool visible) {
    if (visible == std::exchange(m_IsVisibleAllEffect, visible)) return;
    std::erase_if(m_EffectHandles, [&](int handle) {
        EffectObjectBase* effect = EffectSystemLocator::effectManager->FindEffect(handle);
        if (effect) effect->SetVisible(visible);
        return !effect;
    });
}

// ---- visibility and position

void HUDComponent::SetVisible_Impl(bool visible) {
    HUDPooledAsset::SetVisible_Impl(visible);
    ShowTitle(visible);
}
// Shows the title only if the display is visible and the title has content.
void HUDComponent::ShowTitle(bool visible) {
    const HUD_ComponentInfo* title = Find("title");
    if (!title) return;
    const bool hasContent =
        m_ComponentVisibleBitFlag.GetBit(title->index) || HasEffectBelow(title->object().transform());
    title->object().SetActive(visible && hasContent);
}
void HUDComponent::SetCull(bool value) {
    if (value != std::exchange(m_IsFrustumCulled, value)) SetVisible_Impl(GetVisible());
}
void HUDComponent::SetHUDOccluded(bool flag) {
    if (flag == std::exchange(m_IsHUDOccluded, flag)) return;
    m_OccludedTween.Kill();
    m_OccludedTween = InterfaceTweens::Fade(*m_CanvasGroup, flag ? 0 : m_DistanceAlpha, 1);
}

bool HUDComponent::OnLateUpdate(HUDProjection& places, float& zOrder) {
    zOrder = 0;
    if (m_TargetObject.everSet() && !m_TargetObject) return UnlinkActor(), false;  // the target was destroyed
    const bool isEmpty = m_ComponentVisibleBitFlag.isFalse() && !delayTime && !HasEffectBelow(transform());
    if (!HUDComponent::GetVisible() || isEmpty || !m_IsUpdateOK) return false;
    m_IsUpdateOK = false;  // if Place throws, the display isn't moved again until it is reused
    zOrder = Place(places);
    m_IsUpdateOK = true;
    return true;
}

// Moves the display to its creature and adapts it to the distance. Returns the creature's squared distance to the
// camera.
float HUDComponent::Place(HUDProjection& places) {
    if (delayTime) CountDown();
    Vec2 at;
    const bool isAhead = places.Find(m_Target->BillBoardPosition(), uiCameraIndex, *m_Place->parent(), at);
    const float toCamera = m_Target->distance2CameraSQ();
    const Distant look = lookFromAfar ? lookFromAfar(toCamera, m_Target->distance2PlayerSQ()) : Distant();
    m_Place->SetLocal2D(isAhead ? at : m_Place->localPosition().xy(), isAhead ? look.scale : 0);
    m_DistanceAlpha = look.alpha;
    if (m_OccludedTween != Tween() && !m_OccludedTween.isPlaying()) m_OccludedTween = {};
    if (!m_IsHUDOccluded && m_OccludedTween == Tween()) m_CanvasGroup->SetAlpha(look.alpha);
    ShowEffects(look.showsEffects);
    return toCamera;
}

}  // namespace client
