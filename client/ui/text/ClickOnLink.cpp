// Who hears of a click on a link in a text, and of one beside it.
#include "client/ui/text/ChatTexts.h"
#include "client/ui/text/LinkImageHandlers.h"
#include "client/ui/text/LinkImageText.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

void LinkImageText::ClickAction(const PointerEventData& eventData) {
    const std::shared_ptr<GlobalHandlers> handlers = globalHandlers;
    const Vec2 at = eventData.position;
    const std::optional<Vec2> local = ScreenPlace::ToLocal(rectTransform(), at, eventData.pressCamera.get());
    for (const HrefInfo& link : m_HrefInfos)
        for (const Rect& box : link.boxes) {
            if (!local || !box.Contains(*local)) continue;
            const std::string text = link.name, value = link.val;  // the call may bring another text
            if (onHRefClick) return onHRefClick(text, value);
            if (handlers) handlers->OnHRefClickEvent(name(), at.x, at.y, text, value, &sceneObject());
            return;
        }
    if (!handlers) return;
    constexpr int noChannel = -666666;
    const auto* channel = sceneObject().GetComponentInParent<ILinkImageTextChannelInfo>(true);
    handlers->OnFieldClickEvent(name(), at.x, at.y, int(PrefabType), channel ? channel->channelID() : noChannel,
                                &sceneObject());
}

void LinkImageText2::OnBtnClick(SceneObject* obj) {
    constexpr std::string_view order = "opera=";
    const auto above = [&](int levels) {
        Transform* at = obj ? &obj->transform() : nullptr;
        while (at && levels-- > 0) at = at->parent();
        return at;
    };
    const Transform* line = above(2);
    const LinkImageText* text = line ? line->GetComponent<LinkImageText>() : nullptr;
    if (!text) return;
    const std::string shown = ReplaceAll(text->text(), "\u00A0", " ");
    if (const size_t at = shown.find(order); at != std::string::npos && at > 0) {
        for (const std::string& piece : Split(shown, ' '))
            if (piece.find(order) != std::string::npos)
                ChatTexts::OnHRefClickEvent("", 0, 0, "", ReplaceAll(piece, order, ""), &sceneObject());
        return;
    }
    if (superParentName.empty()) {
        const Transform* top = above(7);
        superParentName = top ? top->name() : "-1";
        isInSimpleChat = superParentName.find("SimpleChat") != std::string::npos;
    }
    if (isInSimpleChat) ChatTexts::OpenChatWin();
}

int TextMeshProOspreyChatBox::LinkClick(const Vec2& pos, const Camera* camera) {
    const int index = FindIntersectingLink(pos, camera);
    if (index < 0) return -1;
    const TextLink link = textInfo().linkInfo[size_t(index)];
    ChatTexts::OnHRefClickEvent(name(), pos.x, pos.y, link.text, link.id, &sceneObject());
    return index;
}

void TextMeshProOspreyChatBox::OnPointerClick(PointerEventData& event) {
    event.Use();
    LinkClick(event.position, event.pressCamera.get());
}

void TextMeshProOspreyChatBox::OnButtonClick() {
    const Vec2 at = Input::touches().empty() ? Input::mousePosition() : Input::touches()[0].position;
    const Canvas* on = canvas();
    const Ref<TextMeshProOspreyChatBox> self = this;
    if (LinkClick(at, on ? on->camera() : nullptr) >= 0 || !self) return;
    if (const auto* channel = sceneObject().GetComponentInParent<ILinkImageTextChannelInfo>(true))
        ChatTexts::OnFieldClickEvent("", at.x, at.y, int(channel->PrefabType()), channel->channelID(), &sceneObject());
}

}  // namespace client
