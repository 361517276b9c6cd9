// The speech bubble of an overhead display.
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/hud/overhead/HUDComponent.h"
#include "engine/core/Instantiate.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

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
    // The callback is set on this tween, not on the sequence: if the display is destroyed, this tween ends without
    // calling back, but the sequence would still call the destroyed display.
    fade.OnComplete([this] { CloseBubble(); });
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

}  // namespace client
