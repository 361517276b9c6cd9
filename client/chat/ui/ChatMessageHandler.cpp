#include "client/chat/ui/ChatMessageHandler.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/tables/Language.h"

namespace client {

void ChatMessageHandler::Awake() {
    ChatSimpleMessageHandler::Awake();
    if (ChatBoxList) ChatBoxList->onChatMessageWillDisplay = {this, &ChatMessageHandler::OnChatMessageWillDisplay};
}

// ---- from the buffer

void ChatMessageHandler::SetCurrentChannel(int index) {
    ChatSimpleMessageHandler::SetCurrentChannel(index);
    if (ChatBoxList) ChatBoxList->Clear();
    mReadingFromBuffer = true;
    mLastDisplayedMessage.clear();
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
            if (message->id <= last || message->IsExpired(now)) continue;
            last = message->id;
            OnRecvAnyMessage(*message, "");
            if (mLastDisplayedMessage.empty()) return;  // a script chose the channel anew
            if (++shown >= ReadBufferPerUpdate) break;
        }
    }
    if (shown == 0) mReadingFromBuffer = false;
}

// ---- as they come

void ChatMessageHandler::OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool) {
    ChatSystemUtls::DebugLog("OnRecvSystemMessage {}", handlerName);
    if ((o.show_pos & NoticeType::inChat) && !mReadingFromBuffer && !mPause) OnRecvAnyMessage(o, handlerName);
}

void ChatMessageHandler::OnRecvChatMessage(ChatStruct& o, const std::string& handlerName, bool) {
    ChatSystemUtls::DebugLog("OnRecvChatMessage {}", handlerName);
    const ChatInterface* chat = ChatInterface::Instance();
    if (chat && !chat->BelongsToOpenTalk(o, CurrentChannel())) {
        if (IChatWindow* window = IChatWindow::Instance()) window->SetChannelMarker(ePrivate, true);
        return;
    }
    const RefList<ChatMessageBase>* source = mReadingFromBuffer ? Source() : nullptr;
    if (source && source->Contains(o)) return;  // it comes with the others
    uint32_t& last = mLastDisplayedMessage[CurrentChannel()];
    last = std::max(last, o.id);
    OnRecvAnyMessage(o, handlerName);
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
    if (chat && msg && msg->actorInfo())
        chat->UpdateChannelReadTime(msg->channelID, msg->actorInfo()->safeJsonData().sendTime);
}

}  // namespace client
