// Messages of the player in the chat window, typed or spoken.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/chat/ui/Labels.h"
#include "client/chat/voice/GVoiceCompoment.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/text/Regex.h"
#include "engine/text/Text.h"
#include "engine/tween/Tween.h"

namespace client {

// ---- typed text

std::string ChatWindow::ReplaceForSending(std::string text) const {
    for (const auto& [key, value] : mCurrentTextReplace) {
        if (key.empty()) continue;
        // Emoticons are replaced everywhere, other keys only once.
        const bool isEmoticon = ToLower(key).find("emot") != std::string::npos;
        for (size_t at = text.find(key); at != text.npos; at = text.find(key, at + value.size())) {
            text.replace(at, key.size(), value);
            if (!isEmoticon) break;
        }
    }
    return text;
}

std::string ChatWindow::DOSend() {
    if (!InputField || !ChatHandler || !InputField->interactable() || InputField->text().empty()) return "";
    const std::string typed = InputField->text();
    const std::string text = ReplaceForSending(LinkMarkup::Find(typed) ? typed : ChatText::ReplaceBiaoqing(typed));
    if (ChatHandler->Req_SendAnyMessage(text, typed, 1, 0)) {
        if (ClearInputAfterSendOK) InputField->SetText("");
        if (ClearReplaceTextAfterSendOK) mCurrentTextReplace.Clear();
    }
    SlideMore(false);
    return text;
}

bool ChatWindow::DOReq_SendPublicMessage(int channel, const std::string& text, bool needMoney) {
    return ChatMessageHandler::Req_SendPublicMessage(channel, text, needMoney);
}

void ChatWindow::SetReplaceText(const std::optional<std::string>& key, const std::optional<std::string>& value) {
    if (!key)
        mCurrentTextReplace.Clear();
    else if (!value)
        mCurrentTextReplace.Remove(*key);
    else
        mCurrentTextReplace[*key] = *value;
}

std::string ChatWindow::ZhuangBeiFormat(int, const std::string& itemName, const std::string& color,
                                        const std::string& data) {
    return fmt::format("<a;{};{};ZhuangBeiId,{};/>", itemName, color, data);
}

void ChatWindow::OnZhuangBeiItemClick(int itemId, const std::string& itemName, const std::string& color,
                                      const std::string& data) {
    if (InputField) InputField->SetText(itemName);
    AddTextReplace(itemName, ZhuangBeiFormat(itemId, itemName, color, data));
}

void ChatWindow::EmotClick(SceneObject* button) {
    if (!InputField || !button) return;
    InputField->SetText(InputField->text() + button->name());
    InputField->SetCaretPosition(3);
}

void ChatWindow::SendLocation(const std::string& text) {
    if (!InputField) return;
    const std::string before = InputField->text();
    const OrderedMap<std::string, std::string> links = mCurrentTextReplace;
    InputField->SetText(text);
    DOSend();
    if (InputField) InputField->SetText(before);
    for (const auto& [name, link] : links)
        // Sending has cleared `mCurrentTextReplace`. Restores the links whose names occur in the player's unsent text.
        if (before.find(name) != before.npos) AddTextReplace(name, link);
}

std::string ChatWindow::GetEmotText(const std::string& text) {
    static const auto& code = *new Regex(R"(#(\d*\.?\d+%?)>)", Regex::DotMatchesLineEnds);
    std::string rest;
    size_t done = 0;
    for (const Regex::Match& match : code.SearchAll(text)) {
        rest.append(text, done, match.begin - done);
        done = match.end;
    }
    return rest.append(text, done);
}

// ---- the panel of emoticons and links

void ChatWindow::SlideMore(bool out) {
    // heights in world coordinates at which the panel's camera sees the panel, or doesn't
    constexpr float shownHeight = -1.1f, hiddenHeight = -20;
    if (!more || hasShowMore == out) return;
    hasShowMore = out;
    const Vec3 place = more->position();
    Tweens::Move(*more, {place.x, out ? shownHeight : hiddenHeight, place.z}, 0.2f);
}

void ChatWindow::ShowMoreTab(const char* button, const Ref<SceneObject>& shown, const Ref<SceneObject>& other) {
    if (Transform* tabs = more ? more->Find("upBtns") : nullptr)
        for (int i = 0; i < tabs->childCount(); ++i)
            ShowChild(tabs->Child(i), "act", tabs->Child(i).sceneObject().name() == button);
    // The place is remembered relative to the panel, which may be hidden or sliding now.
    const Transform* panel = BiaoQing ? BiaoQing->transform().parent() : nullptr;
    if (!sourcePos && panel) sourcePos = BiaoQing->transform().localPosition();
    if (shown && panel) shown->transform().SetPosition(panel->TransformPoint(*sourcePos));
    if (other) other->transform().SetPosition({2000, 0, 0});
}

void ChatWindow::ReSetZhuangBeiViewportSize(int line) {
    Transform* found = more ? more->Find("down/ZhuangBeiLieBiao/ScrollRectPanel/viewport") : nullptr;
    RectTransform* view = RectTransform::From(found);
    if (!view) return;
    const int height = std::max(300, std::clamp(line, 0, 10000) * 100);
    view->SetSizeDelta({view->sizeDelta().x, float(height)});
    const Vec3 place = view->localPosition();
    view->SetLocalPosition({place.x, float(-(height / 2)), place.z});
}

// ---- voice

void ChatWindow::ShowVoiceRow(bool voice) {
    ShowObject(VoicePannel.get(), voice);
    ShowObject(InputPanel.get(), !voice);
}

void ChatWindow::OnSpeakerPressDown() {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || std::exchange(recording, true)) return;
    // Stored now, since the player may change the channel while speaking: a private message must not become public.
    speaksOn_ = CurrentChannel();
    speaksTo_ = speaksOn_ == ePrivate ? chat->ChosenPartner() : nullptr;
    LogInfo("开始录音");
    CallScript("ControlVoiceIcon", chat->StartRecord());
}

void ChatWindow::OnSpeakerPressUp() {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !std::exchange(recording, false)) return;
    LogInfo("停止录音");
    const int seconds = chat->EndRecord();
    CallScript("ControlVoiceIcon", false);
    CallScript("checkCanChat", false);
    if (ChatInterface::IsLongEnough(seconds))
        GVoiceCompoment::StartHand(seconds, speaksOn_ != ePrivate, speaksOn_, speaksTo_.get());
}

}  // namespace client
