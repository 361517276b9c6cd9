#include "client/chat/ui/ChatMessageHandler.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/tables/Language.h"

namespace client {

void ChatMessageHandler::Awake() {
    ChatSimpleMessageHandler::Awake();
    if (ChatBoxList) ChatBoxList->onChatMessageWillDisplay = {this, &ChatMessageHandler::OnChatMessageWillDisplay};
}

// Fills the list from the channel's buffer, which contains the messages that arrived while the window was closed.
void ChatMessageHandler::OnEnable() {
    ChatSimpleMessageHandler::OnEnable();
    mReadingFromBuffer = true;
}

// ---- reading from the buffer

void ChatMessageHandler::SetCurrentChannel(int index) {
    ChatSimpleMessageHandler::SetCurrentChannel(index);
    if (ChatBoxList) ChatBoxList->Clear();
    mReadingFromBuffer = true;
    mLastDisplayedMessage.clear();
    waiting_.clear();
}

const RefList<ChatMessageBase>* ChatMessageHandler::Source() const {
    ChatInterface* chat = ChatInterface::Instance();
    if (chat && CurrentChannel() == ePrivate) return chat->GetPrivateChatMessageList();
    const VisiableChatChannel* channel = ChatInterface::FindChannel(CurrentChannel());
    return channel ? &channel->GetMessageList() : nullptr;
}

void ChatMessageHandler::Update() {
    if (mPause || !mReadingFromBuffer || !ChatBoxList) return;
    ChatBoxList->CurrentChannel = CurrentChannel();
    int shown = 0;
    if (const RefList<ChatMessageBase>* source = Source()) {
        const DateTime now = DateTime::Now();
        const std::vector<CountedPtr<ChatMessageBase>> messages(source->begin(), source->end());
        for (const CountedPtr<ChatMessageBase>& message : messages) {
            uint32_t& last = mLastDisplayedMessage[CurrentChannel()];
            const bool waited = waiting_.erase(message->id) > 0;
            if ((message->id <= last && !waited) || message->IsExpired(now)) continue;
            last = std::max(last, message->id);
            OnRecvAnyMessage(*message, "");
            if (mLastDisplayedMessage.empty()) return;  // a script has changed the channel, which has emptied the list
            if (++shown >= ReadBufferPerUpdate) break;
        }
    }
    if (shown == 0) mReadingFromBuffer = false;
}

// ---- receiving

void ChatMessageHandler::OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool) {
    ChatSystemUtls::DebugLog("OnRecvSystemMessage {}", handlerName);
    if (!(o.show_pos & NoticeType::inChat)) return;
    // the notice will be read from the buffer later
    if (mReadingFromBuffer || mPause) return void(waiting_.insert(o.id));
    uint32_t& last = mLastDisplayedMessage[CurrentChannel()];
    last = std::max(last, o.id);
    OnRecvAnyMessage(o, handlerName);
}

void ChatMessageHandler::OnRecvChatMessage(ChatStruct& o, const std::string& handlerName, bool) {
    ChatSystemUtls::DebugLog("OnRecvChatMessage {}", handlerName);
    const ChatInterface* chat = ChatInterface::Instance();
    if (chat && !chat->BelongsToOpenTalk(o, CurrentChannel())) {
        IChatWindow* window = IChatWindow::Instance();
        const bool isOwn = o.actorInfo() && o.actorInfo()->actorID == ChatPlayer::Id();
        if (window && !isOwn) window->SetChannelMarker(ePrivate, true);
        return;
    }
    const RefList<ChatMessageBase>* source = mReadingFromBuffer ? Source() : nullptr;
    if (source && source->Contains(o)) return;  // the message will be read from the buffer with the others
    uint32_t& last = mLastDisplayedMessage[CurrentChannel()];
    last = std::max(last, o.id);
    OnRecvAnyMessage(o, handlerName);
}

// While the local player reads older lines, counts the new messages, except system notices. Otherwise, makes the list
// scroll to the new message.
void ChatMessageHandler::PreprocessMessage(ChatMessageBase& o, const std::string& handlerName) {
    IChatWindow* window = IChatWindow::Instance();
    if (!window)
        return ChatSystemUtls::DebugLog(
            "ChatWindow_PreprocessMessage {} ChatWindow.HasInstance == false || ChatWindow.Instance == null",
            handlerName);
    if (!ChatBoxList) return;
    if (!window->isContentTallerThanView() || !ChatBoxList->IsBeingRead()) {
        ChatBoxList->Follow();
        NewMessageNum = 0;
        return;
    }
    if (o._msgType == eChatMessageType::eSystem || o.id <= LastMsgId) return;
    LastMsgId = o.id;
    window->SetNewMessageNum(++NewMessageNum);
}

void ChatMessageHandler::HandleSystemMessage(SystemMessage& msg, const std::string& handlerName) {
    const IChatWindow* window = IChatWindow::Instance();
    if (!window)
        return ChatSystemUtls::DebugLog(
            "ChatWindow_PreprocessSystemMessage {} ChatWindow.HasInstance == false || ChatWindow.Instance == null",
            handlerName);
    const int channel = window->CurrentChannel();
    const std::string levelLimit = Language::Get("ChatSystem.ChatInputLevelLimit").value_or("");
    const bool isForAll = !levelLimit.empty() && msg.msg.find(levelLimit) != std::string::npos;
    if (channel != eSystem && channel != eAll && !isForAll) return;
    auto* line = dynamic_cast<CSGUIChatBoxSimpleTMP*>(AddNotice(msg, "", handlerName));
    if (!line) return;
    const auto* type = ChatInterface::NoticeTypeDic.Find(msg.type);
    const bool isTip = msg.type != 0 && type && (*type)->Title == NoticeType::tip;
    isTip ? line->SetChannelTiShi() : line->SetChannelSys();
}

void ChatMessageHandler::OnChatMessageWillDisplay(ChatStruct* msg) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !msg || !msg->actorInfo()) return;
    // Among the messages of other channels a private one is soon out of sight, so the private channel stays marked as
    // unread until the player opens it.
    if (msg->channelID != ePrivate || CurrentChannel() == ePrivate)
        chat->UpdateChannelReadTime(msg->channelID, msg->actorInfo()->safeJsonData().sendTime);
}

// ---- sending to the current channel

bool ChatMessageHandler::Req_SendAnyMessage(const std::string& message, const std::string& sourceString, int type,
                                            int len) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || (type != 1 && type != 2)) return false;
    const bool isPublic = CurrentChannel() != ePrivate;
    const CountedPtr<ChatActorInfo> partner = isPublic ? nullptr : chat->ChosenPartner();
    if (type == 2) return chat->StartVoiceHand(len, isPublic, CurrentChannel(), partner.get()), true;
    return isPublic
               ? ChatInterface::Req_SendPublicMsg(CurrentChannel(), message, false, ChatSending::Typed, sourceString)
               : ChatInterface::Req_SendPrivateMsg(message, nullptr, ChatSending::Typed, sourceString);
}

bool ChatMessageHandler::Req_SendPublicMessage(int channelID, const std::string& msg, bool isNeedMoney) {
    return ChatInterface::Req_SendPublicMsg(channelID, msg, isNeedMoney, ChatSending::Typed, "");
}

}  // namespace client
