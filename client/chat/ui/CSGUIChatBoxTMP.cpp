/*
 * Shows a chat message as a bubble in two steps: SetMessageData writes the labels and the text,
 * and DOLayout later measures that text and sizes the field, background, voice bar and box from
 * it. Awake has to come first, because it records the positions, colour and extra heights of the
 * template. The layout starts from the recorded positions, so running it repeatedly does not shift
 * anything further. voice_ links the steps: it is found in the message, makes room for the bar in
 * the layout, and supplies the id that PlayVoice needs.
 */
#include "client/chat/ui/CSGUIChatBoxTMP.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/ui/Labels.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/ui/text/PlayerMarkup.h"
#include "client/ui/touch/PointerEvents.h"
#include "engine/text/ColorText.h"
#include "engine/text/Format.h"

namespace client {

void CSGUIChatBoxTMP::Awake() {
    ChatMessageBox::Awake();
    if (m_ChatFieldRectTransform) {
        // The right edge is kept because a right-aligned bubble is placed from it: with x 40 and
        // width 300 it is 340, so DOLayout puts a bubble of width 120 at x 220.
        _chatFieldCtp = m_ChatFieldRectTransform->anchoredPosition();
        ChatFieldRectTransformOriginX = _chatFieldCtp.x + m_ChatFieldRectTransform->sizeDelta().x;
    }
    if (Bottom) _sourceBottomPos = Bottom->anchoredPosition();
    if (ChatField) own_ = {ChatField->color(), ExtraHeight, TopExtraHeight};
    if (Transform* server = transform().Find("top/serverName")) serverName = server->GetComponent<Graphic>();
    if (auto* head = HeadIcon ? HeadIcon->GetComponent<CSGUIClickHandler>() : nullptr)
        head->OnClickEvent.AddUnique({this, &CSGUIChatBoxTMP::OnHeadIconClicked});
}

// Undoes what a single message or a script may have changed, so that the next message starts with
// the look of the template. Before Awake own_ is empty, and colour and heights stay as they are.
void CSGUIChatBoxTMP::Cleanup() {
    ChatMessageBox::Cleanup();
    voice_.reset();
    if (Voice) Voice->sceneObject().SetActive(false);
    if (!own_ || !ChatField) return;
    ChatField->SetColor(own_->color);
    ExtraHeight = own_->extraHeight;
    TopExtraHeight = own_->topExtraHeight;
}

// ---- content

void CSGUIChatBoxTMP::SetText(const std::string& text) {
    // The tag encloses the complete text, including the indentation and colour tags that
    // SetMessageData has already added.
    ChatMessageBox::SetText(IsNobr ? "<nobr>" + text + "</nobr>" : text);
}

void CSGUIChatBoxTMP::SetMessageData(ChatStruct* message) {
    // A message without sender data leaves the box unchanged. The click handlers rely on this:
    // they use the sender of MessageData without a check of their own.
    if (!message || !message->actorInfo()) return;
    MessageData = message;
    voice_ = VoiceTag::Find(message->msg);
    const ChatActorInfo& sender = *message->actorInfo();
    // The voice tag is taken out first, so that it does not appear in the bubble. The markup added
    // below comes after Tame and therefore does not pass through it.
    std::string said = PlayerMarkup::Tame(VoiceTag::WithoutTag(message->msg));
    if (voice_) WriteLabel(VoiceLength.get(), voice_->length + "''");
    if (Voice) Voice->sceneObject().SetActive(false);  // hidden until the layout has determined its width
    if (ChatInterface::FindChannel(message->channelID)) {
        ShowSender(*message);
        if (sender.IsGuangBo) said = Announced(said);
        SetText(Indent(LeftContentSpace, said));
    } else {
        // ShowSender is not called for an unknown channel, so the sender's name goes in front of
        // the text instead.
        SetText(ChatText::MakeChatString(sender.actorName) + said);
    }
    // Without IsOpenExpirationTime the message's expiration time is ignored, and Update has
    // nothing to check.
    ExpirationTime = IsOpenExpirationTime ? sender.safeJsonData().ExpirationTime : std::nullopt;
    needCheckExpiration = ExpirationTime.has_value();
    // The copies must be complete before the call below, which reports this box by its object
    // name.
    CopyForScripts(*message);
    if (ChatInterface* chat = ChatInterface::Instance()) chat->_OnChatBoxSetMessageData(sceneObject().name());
}

std::string CSGUIChatBoxTMP::Announced(const std::string& said) {
    return "<color=#f00f19>" + said + "</color>";
}

void CSGUIChatBoxTMP::OnChatFieldTextChange() {
    SetText(m_Emot ? ChatText::DecodeEmot_TextMeshPro(m_ChatFieldText, true) : m_ChatFieldText);
}

void CSGUIChatBoxTMP::ShowSender(const ChatStruct& message) {
    const ChatActorInfo& sender = *message.actorInfo();
    const std::string name = ChatText::MakeChatString(sender.actorName);
    WriteLabel(NameText.get(), name);
    WriteLabel(ActorIdText.get(), name);
    WriteLabel(LvText.get(), std::to_string(sender.actorlevel));
    ShowServer(sender.serverID);
    // On the private channel the icon is left untouched.
    if (message.channelID != ePrivate) SetIcon(ChannelIcon, ChannelIconOf(message).value_or(""));
}

// Shows the server only if it differs from the player's own, or if the player's data is not
// available yet. The label's width is estimated from the tag at half the font size per character
// plus 5: "s12" at size 20 gives 20 * 3 * 0.5 + 5 = 35.
void CSGUIChatBoxTMP::ShowServer(int serverID) {
    if (!serverName) return;
    const std::string tag = fmt::format("s{}", serverID);
    WriteLabel(serverName.get(), FormatText(m_ServerNameFormat, tag));
    const actor_attr* player = ChatPlayer::Attributes();
    serverName->sceneObject().SetActive(!player || player->serverid() != serverID);
    const auto* letters = dynamic_cast<const TextMesh*>(serverName.get());
    RectTransform& area = serverName->rectTransform();
    if (letters) area.SetSizeDelta({letters->fontSize() * float(tag.size()) * 0.5f + 5, area.sizeDelta().y});
}

// ---- size

void CSGUIChatBoxTMP::DOLayout() {
    if (!ChatField || !m_ChatFieldRectTransform) return;
    RectTransform& field = *m_ChatFieldRectTransform;
    const bool isShown = ChatField->activeAndEnabled();
    // The field's width is the upper limit for the text. A field that is not shown is not measured
    // and gets fixed values instead.
    float width = std::min(isShown ? ChatField->preferredWidth() : 250, field.sizeDelta().x);
    float height = isShown ? ChatField->preferredHeight() + 58 : 108;
    // Applied after the limit, so a large MinWidth can make the bubble wider than the field.
    if (MinWidth > 0) width = std::max(width, MinWidth);
    Vec2 place{LeftToRight ? _chatFieldCtp.x : ChatFieldRectTransformOriginX - width, _chatFieldCtp.y};
    // The bar takes its height from the top of the bubble: the text moves down by it and the
    // bubble grows by it. With a text height of 40 and a bar of 30, the height is 40 + 58 + 30 =
    // 128.
    if (voice_ && Voice) {
        Voice->sceneObject().SetActive(true);
        const float bar = Voice->sizeDelta().y;
        Voice->SetSizeDelta({width + 18, bar});
        height += bar;
        place.y -= bar;
    }
    field.SetAnchoredPosition(place);
    // Only the height changes. The width must stay, since the next layout reads it as the limit;
    // storing the narrower width here would squeeze later messages.
    field.SetSizeDelta({field.sizeDelta().x, height});
    if (ChatBG) {
        ChatBG->rectTransform().SetSizeDelta({width + 63, height});
        ChatBG->SetEnabled(!ChatField->CheckIsCustomBiaoQing());
    }
    if (Bottom) Bottom->SetAnchoredPosition({_sourceBottomPos.x, _sourceBottomPos.y - float(TopExtraHeight)});
    ChatBoxRectTransform->SetSizeDelta(
        {ChatBoxRectTransform->sizeDelta().x, height + 20 + float(TopExtraHeight + ExtraHeight)});
}

// ---- actions

void CSGUIChatBoxTMP::PlayVoice() {
    ChatInterface* chat = ChatInterface::Instance();
    // voice_ is empty for a message without a voice tag and after Cleanup, so nothing is played
    // then.
    if (chat && MessageData && voice_) chat->PlayVoice(voice_->id, ChatPlayer::Id());
}

void CSGUIChatBoxTMP::OnHeadIconClicked() {
    if (MessageData) ChatInterface::OnActorClickEvent(MessageData->actorInfo());
}

void CSGUIChatBoxTMP::OnOpenClick() {
    IChatWindow* window = IChatWindow::Instance();
    if (!window || !MessageData) return;
    const ChatActorInfo& sender = *MessageData->actorInfo();
    window->ExtenOpen3(sender.actorID, transform().position(), sender.serverID);
}

// The colour lasts until Cleanup restores the one from the template.
void CSGUIChatBoxTMP::SetChatFieldColor(const std::string& color) {
    const std::optional<Color> parsed = ParseColor(color);
    if (ChatField && parsed) ChatField->SetColor(*parsed);
}

std::shared_ptr<ZongShiImageModel> CSGUIChatBoxTMP::GetZongShiImg(int level) {
    std::shared_ptr<ZongShiImageModel> badge;
    // The last entry that matches wins, so the thresholds have to be visited in ascending order.
    // With 10 and 20, level 15 gets the badge of 10, and level 5 gets none.
    for (auto& [from, model] : ChatInterface::ZongShiImage)
        if (from <= level) badge = model;
    return badge;
}

CSGUIChatBoxTMP* CSGUIChatBoxTMP::GetChatBoxTMPCompoment(SceneObject* object) {
    return object ? object->GetComponent<CSGUIChatBoxTMP>() : nullptr;
}

}  // namespace client
