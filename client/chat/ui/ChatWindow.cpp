#include "client/chat/ui/ChatWindow.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/Labels.h"
#include "client/frame/MsgDispatcher.h"
#include "client/tables/Language.h"
#include "client/ui/touch/TouchEvent.h"
#include "engine/text/Format.h"
#include "engine/text/Unicode.h"

namespace client {

void ChatWindow::Awake() {
    Provide(this);
    winlua = GetComponent<CSGUIWindowLua>();
    tweenUITransition = GetComponent<UITransition>();
    more = transform().Find("Content/More");
    TakeButtons();
    UIScrollRect2* lines = ChatHandler && ChatHandler->ChatBoxList ? ChatHandler->ChatBoxList->Reader() : nullptr;
    if (lines) lines->showNewMessages = {this, &ChatWindow::RereadChannel};
    _SetCurrentChannel(CurrentChannel(), false);
    if (TouchEvent* speak = BtnSpeak ? TouchEvent::Get(*BtnSpeak) : nullptr) {
        speak->OnPressDown = {this, &ChatWindow::OnPressDown};
        speak->OnPressUp = {this, &ChatWindow::OnPressUp};
    }
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_Rrefresh_ChatBox, {this, &ChatWindow::OnRefreshChatBox});
}
// Ends a running recording without sending it, because the window is being closed.
void ChatWindow::OnDisable() {
    ChatInterface* chat = ChatInterface::Instance();
    if (!std::exchange(recording, false) || !chat) return;
    chat->EndRecord();
    CallScript("ControlVoiceIcon", false);
}
void ChatWindow::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_Rrefresh_ChatBox, {this, &ChatWindow::OnRefreshChatBox});
    if (Instance() == this) Provide(nullptr);
}

void ChatWindow::TakeButtons() {
    if (!ButtonPanel) return;
    for (auto& [id, channel] : ChatInterface::mChatMessageBuffer) {
        Transform* button = ButtonPanel->Find(std::to_string(id));
        if (!button) {
            LogError("ButtonPanel can't find the channel: {}", id);
            continue;
        }
        ButtonList[id] = {button, button->Find("Marker"), button->Find("DisImage")};
        button->sceneObject().SetActive(channel->IsShow);
    }
}

void ChatWindow::Update() {
    UpdateRedDot();
    if (_isGuangBo) CountBroadcast();
    if (recording && ChatInterface::IsRecordFull()) OnSpeakerPressUp();
}

// ---- channels

void ChatWindow::SetCurrentChannelMain(int channel, bool isForce) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !ChatHandler) return;
    FollowNewest();
    if (channel != CurrentChannel() || isForce) {
        const bool isPrivate = channel == ePrivate;
        OnInputSpeakerClick();
        ChatInterface::LastChannel = channel;
        ShowObject(BtnLianXiRen.get(), isPrivate);
        ShowContacts(isPrivate);
        if (isPrivate)
            ReadShownTalk();
        else
            chat->actorId = 0;
        CallScript("SetIsShowTongZhiIcon", false);
        ChatHandler->SetCurrentChannel(channel);
        _SetCurrentChannel(channel, true);
        SetChannelMarker(channel, false);
    }
    chat->SetRedDotChannelDirty(channel);
}

void ChatWindow::RereadChannel() {
    FollowNewest();
    if (ChatHandler) ChatHandler->SetCurrentChannel(CurrentChannel());
}

void ChatWindow::_SetCurrentChannel(int channel, bool calllua) {
    for (auto& [id, button] : ButtonList)
        if (button.highlight) button.highlight->sceneObject().SetActive(id == channel);
    if (calllua) CallScript("OnChannelChanged", channel, InputField && InputField->interactable());
}

void ChatWindow::SetChannelMarker(int channel, bool on) {
    auto found = ButtonList.find(channel);
    if (found != ButtonList.end() && found->second.marker) found->second.marker->sceneObject().SetActive(on);
}

void ChatWindow::CurrentChannelVirtualClick(int channel) {
    auto found = ButtonList.find(channel);
    if (channel == CurrentChannel() || found == ButtonList.end() || !found->second.button) return;
    if (auto* button = found->second.button->GetComponent<Button>()) button->onClick.Fire();
}

void ChatWindow::UpdateRedDot() {
    ChatInterface* chat = ChatInterface::Instance();
    std::optional<std::vector<int>> dirty;
    if (!chat || !chat->IsRedDotChannelDirty(dirty)) return;
    for (int channel : *dirty) SetChannelMarker(channel, chat->IsNewMessageOnChannel(channel));
    chat->ClearRedDotChannelDirty();
}

// ---- new messages below, while the player reads older ones

void ChatWindow::FollowNewest() {
    if (ChatHandler && ChatHandler->ChatBoxList) ChatHandler->ChatBoxList->Follow();
    if (NewMessage) NewMessage->sceneObject().SetActive(false);
}

bool ChatWindow::isContentTallerThanView() const {
    return ScrollContent && ChatHandler && ChatHandler->ChatBoxList &&
           ScrollContent->size().y > ChatHandler->ChatBoxList->ChatWinScrollViewSize();
}

void ChatWindow::SetNewMessageNum(int num) {
    if (!NewMessage) return;
    NewMessage->sceneObject().SetActive(true);
    WriteLabel(NewMessageText.get(), FormatText(Language::Get("ChatSystem.NewMessage").value_or("{0}"), num));
}

// ---- paid broadcasts to all players

constexpr int GUANGBOMAXLENGTH = 20;

engine::InputField* ChatWindow::BroadcastInput() const {
    return ChatGuangBoInfo ? ChatGuangBoInfo->GetComponentInChildren<engine::InputField>(true) : nullptr;
}

void ChatWindow::ChatGuangBoOpen() {
    _isGuangBo = true;
    ShowObject(ChatGuangBo.get(), true);
    if (engine::InputField* input = BroadcastInput()) input->SetText("");
}
void ChatWindow::ChatGuangBoClose() {
    _isGuangBo = false;
    ShowObject(ChatGuangBo.get(), false);
}

void ChatWindow::CountBroadcast() {
    engine::InputField* input = BroadcastInput();
    if (!input) return;
    const int left = GUANGBOMAXLENGTH - int(Utf16Length(input->text()));
    if (left < 0) input->SetText(Utf16Substring(input->text(), 0, GUANGBOMAXLENGTH));
    WriteLabel(stillNum.get(), left > 0 ? FormatText(Language::Translate("您还能够输入{0}个字"), left)
                                        : Language::Translate("<color=#ff0000>您的输入到达了上限</color>"));
}

void ChatWindow::ChatGuangBoBtnOk() {
    const engine::InputField* input = BroadcastInput();
    const std::string text = input ? input->text() : "";
    if (text.empty() || Utf16Length(text) > size_t(GUANGBOMAXLENGTH)) return;
    DOReq_SendPublicMessage(eWorld, ChatText::ReplaceBiaoqing(text), true);
    ChatGuangBoClose();
}

// ---- the window itself

void ChatWindow::ShowEntryTransition() {
    if (tweenUITransition) tweenUITransition->EntryTransition();
}
void ChatWindow::ShowExitTransition() {
    if (tweenUITransition) tweenUITransition->ExitTransition();
}
ChatWindow* ChatWindow::GetComponent_ChatWindow(SceneObject* object) {
    return object ? object->GetComponent<ChatWindow>() : nullptr;
}

}  // namespace client
