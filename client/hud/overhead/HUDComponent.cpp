#include "client/hud/overhead/HUDComponent.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IEffectManager.h"
#include "client/frame/config/CSTRING.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/effects/SpriteAnimationPlayer.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/hud/overhead/HUDProjection.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/ui/InterfaceTweens.h"
#include "engine/ui/controls/Button.h"

namespace client {

// ---- its lives

void HUDComponent::Awake() {
    m_CanvasGroup = &sceneObject().AddComponent<CanvasGroup>([](CanvasGroup& group) {
        group.blocksRaycasts = false;
        group.SetInteractable(false);
    });
    m_Place = &RectTransform::Of(sceneObject());
    for (size_t i = 0; i < transforms.size(); ++i) {
        HUD_ComponentInfo& entry = transforms[i];
        entry.Prepare();
        entry.index = int(i);
        if (!components.emplace(entry.name, &entry).second || i >= size_t(s_chat_bubble_bit))
            throw DuplicateKey(fmt::format("{}: \"{}\" is exist!!!!!!!", name(), entry.name));
        if (auto* bar = entry.As<CSGUIProgressbar>()) bar->OnFadeoutFinish = [this, &entry] { SetBit(entry, false); };
    }
    m_NameInfo = Find("name");
    m_HPProgressInfo = Find("progress");
    m_MPProgressInfo = Find("mpProgress");
    if (!m_NameInfo || !m_HPProgressInfo || !m_HPProgressInfo->As<CSGUIProgressbar>())
        throw FormatError(fmt::format("{}: an overhead display needs a text \"name\" and a bar \"progress\"", name()));
}

void HUDComponent::OnRespawnFromSpawnPool() {
    SetEnabled(true);
    m_IsFrustumCulled = false;
    m_IsUpdateOK = true;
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
    for (HUD_ComponentInfo& entry : transforms) entry.Reset();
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

// ---- name and titles

void HUDComponent::WriteName(const std::string& txt) {
    dynamic_cast<AnyText&>(*m_NameInfo->comp).SetText(txt);
}
void HUDComponent::ForgetName() {
    SetBit(*m_NameInfo, false);
    WriteName("");
}

void HUDComponent::SetName(const std::string& txt, bool fadeout) {
    m_NameTextTweener.Kill();
    if (txt.empty()) return ForgetName();
    SetBit(*m_NameInfo, true);
    WriteName(txt);
    Graphic& graphic = *m_NameInfo->As<Graphic>();
    graphic.SetColor(graphic.color().withAlpha(1));
    if (!fadeout) return;
    m_NameTextTweener = InterfaceTweens::Fade(graphic, 0, fadout_delay);
    m_NameTextTweener.SetDelay(name_display_delay).OnComplete([this] { ForgetName(); });
}

void HUDComponent::SetNameVisible(bool value) {
    m_NameInfo->object().transform().SetLocalScale(value ? Vec3::one : Vec3::zero);
    SetBit(*m_NameInfo, value);
}

void HUDComponent::SetTaskState(int _state) {
    if (TopRoot) TopRoot->sceneObject().SetActive(true);
    SetComponentImageIcon("taskIcon", _state == 0 || _state == 1 ? fmt::format("icon_taskstate_{}", _state) : "");
}

void HUDComponent::SetGuildText(const std::string& GuildName, const std::string& GuildPos) {
    SetComponentVisible("GuildNode", !GuildName.empty());
    if (GuildName.empty()) return;
    SetComponentText("GuildNameText", GuildName);
    SetComponentText("GuildPosText", GuildPos);
}

void HUDComponent::SetPrefixTMP(const std::string& str, int colorType, const std::string& colorKey) {
    SetComponentText("prefixTMP", str);
    const HUD_ComponentInfo* entry = Find("prefixTMP");
    if (auto* gradient = entry ? entry->object().GetComponent<TextMeshProGradient>() : nullptr)
        gradient->SetGradient(colorType, colorKey);
}

void HUDComponent::SetTouXian(bool isShow, const std::string& str1, const std::string& str2, const std::string& str3) {
    SetComponentVisible("touxianNode", isShow);
    if (!isShow) return;
    SetComponentImageIcon("touxian", str1);
    SetComponentImageIcon("touxiannum", str2);
    SetComponentImageIcon("touxianfont", str3);
}

void HUDComponent::SetTitle(bool isShow, const std::string& titlestr) {
    HUD_ComponentInfo* title = Find("title");
    if (title && GetVisible()) title->object().SetActive(isShow);
    SetComponentImageIcon("title", isShow ? titlestr : "");  // or it would come back with the display
}

std::string HUDComponent::GetHMS(int t) {
    t = std::max(t, 0);
    return fmt::format("{:02}:{:02}:{:02}", t / 3600, t / 60 % 60, t % 60);
}
void HUDComponent::SetDelayTime(int sec) {
    delayTime = Time::realTime() + sec;  // one that is over takes its text away
}
void HUDComponent::CountDown() {
    constexpr int textAfterIt = 56;
    const int left = ToInt(std::ceil(*delayTime - Time::realTime()));
    if (left <= 0) delayTime.reset();
    SetComponentText("DelayTime", left > 0 ? GetHMS(left) + CSTRING::GET_CN(textAfterIt) : "");
}

// ---- what it says

void HUDComponent::MakeBubble() {
    SceneObject& made = Instantiate(*ChatBubblePrefab);
    made.SetActive(true);
    RectTransform& place = RectTransform::Of(made);
    if (ChatBubbleRoot) {
        place.SetParent(ChatBubbleRoot.get(), Placement::Local);
        place.SetAnchoredPosition({});
    } else {
        place.SetParent(TopRoot ? TopRoot.get() : &transform(), Placement::Local);
        const Vec3 at = place.localPosition();
        place.SetLocalPosition({at.x, ChatBubbleY, at.z});
    }
    chatBubble = made.GetComponent<CSGUITextArea>();
    chatBubbleCanvasGroup = &made.GetOrAddComponent<CanvasGroup>();
}

void HUDComponent::SetChatDialogue(const std::string& str, float time) {
    if (!chatBubble && ChatBubblePrefab) MakeBubble();
    if (!chatBubble) return;
    chatBubble->sceneObject().SetActive(true);
    m_ComponentVisibleBitFlag.SetBit(s_chat_bubble_bit, true);
    chatBubble->SetText(str);
    chatBubbleCanvasGroup->SetAlpha(1);
    chatBubbleTween.Kill();
    Transform& bubble = chatBubble->transform();
    bubble.SetLocalScale(time > 0 ? Vec3::zero : Vec3::one);
    if (time <= 0) return;
    constexpr float moment = 0.2f;
    Tween fade = InterfaceTweens::Fade(*chatBubbleCanvasGroup, 0, moment);
    fade.OnComplete([this] { CloseBubble(); });  // the sequence itself would outlive the display
    chatBubbleTween = Tweens::NewSequence()
                          .Append(Tweens::Scale(bubble, Vec3::one, moment).SetEase(Ease::OutBack))
                          .Insert(time, fade);
}

void HUDComponent::CloseBubble() {
    chatBubble->sceneObject().SetActive(false);
    m_ComponentVisibleBitFlag.SetBit(s_chat_bubble_bit, false);
}
bool HUDComponent::IsChatDialogue() const {
    return chatBubble && chatBubble->sceneObject().activeSelf();
}

// ---- bars

void HUDComponent::ShowBar(HUD_ComponentInfo& entry, float f, bool fadeout) {
    CSGUIProgressbar* bar = entry.As<CSGUIProgressbar>();
    if (!bar) return;
    SetBit(entry, fadeout || f > 0);
    if (!fadeout && !(f > 0)) return bar->HideSelf();
    bar->ShowSelf();
    if (fadeout)
        bar->Fade(eFading::eOut, fadout_delay, f > 0 ? hp_display_delay : 0, 0);
    else
        bar->CancelFadeout();
    const int value = ToInt(float(bar->Max) * f);
    if (std::exchange(entry.initialFlag, true))
        bar->Animate(value, -1);
    else
        bar->SetValue(value);
}

void HUDComponent::UpdateHPBar(float f) {
    CSGUIProgressbar& bar = *m_HPProgressInfo->As<CSGUIProgressbar>();
    const int value = ToInt(float(bar.Max) * f);
    if (m_HPProgressInfo->initialFlag) bar.SetValue(value);
    if (bar.isVisible()) bar.Animate(value, -1);
}
void HUDComponent::ShowMPBar(float f, bool fadeout) {
    if (m_MPProgressInfo) ShowBar(*m_MPProgressInfo, f, fadeout);
}
void HUDComponent::UpdateMPBar(float f) {
    CSGUIProgressbar* bar = m_MPProgressInfo ? m_MPProgressInfo->As<CSGUIProgressbar>() : nullptr;
    if (bar && bar->isVisible()) bar->Animate(ToInt(float(bar->Max) * f), -1);
}
void HUDComponent::HideHP(bool fadeout) {
    ShowHPBar(-1, fadeout);
    ShowMPBar(-1, fadeout);
}
void HUDComponent::SetHPBarSprite(Sprite* sp) {
    m_HPProgressInfo->As<CSGUIProgressbar>()->SetProgressImage(sp);
}
void HUDComponent::SetProgressBarStyle(const std::string& key, int sp) {
    if (key == "hp" && sp >= 0 && sp < int(m_HPProgressSprite.size()))
        SetHPBarSprite(m_HPProgressSprite[size_t(sp)].get());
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
    CSGUIImage* image = entry ? entry->As<CSGUIImage>() : nullptr;
    if (!image) return;
    if (key == "title") entry->object().SetActive(GetVisible() && !val.empty());  // it hides with the display
    image->SetIcon(val);
    SetBit(*entry, !val.empty());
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
    return effect->Handle();
}
void HUDComponent::RemoveEffect(int handle) {
    if (std::erase(m_EffectHandles, handle) > 0) EffectSystemLocator::effectManager->StopEffect(handle);
}
void HUDComponent::ShowEffects(bool visible) {
    if (visible == std::exchange(m_IsVisibleAllEffect, visible)) return;
    std::erase_if(m_EffectHandles, [&](int handle) {
        EffectObjectBase* effect = EffectSystemLocator::effectManager->FindEffect(handle);
        if (effect) effect->SetVisible(visible);
        return !effect;
    });
}

// ---- whether and where it is seen

void HUDComponent::SetVisible_Impl(bool visible) {
    HUDPooledAsset::SetVisible_Impl(visible);
    if (const HUD_ComponentInfo* title = Find("title"))
        title->object().SetActive(visible && m_ComponentVisibleBitFlag.GetBit(title->index));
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
    if (m_TargetObject.everSet() && !m_TargetObject) return UnlinkActor(), false;  // it went without a word
    if (!HUDComponent::GetVisible() || m_ComponentVisibleBitFlag.isFalse() || !m_IsUpdateOK) return false;
    m_IsUpdateOK = false;  // until its next user, if this fails
    zOrder = Place(places);
    m_IsUpdateOK = true;
    return true;
}

// Answers how far away it is, squared.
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
