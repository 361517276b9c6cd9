// How many messages are kept: of a channel, of a private talk, for the bottom panel; and how many talks.
// The window itself shows fewer, see gui/lists/LinesInChatWindow.cpp.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatReceiving.h"

namespace client {

void VisiableChatChannel::Enqueue(ChatMessageBase& o) {
    if (MaxBuf == 0) return;
    CountedPtr<ChatMessageBase> keep(&o);
    if (mMessageList.Count() > 0 && mMessageList.Count() >= MaxBuf) mMessageList.RemoveAt(0);
    mMessageList.Add(o);
}

void ChatPartners::PrivateTalk::Append(ChatMessageBase& message, int most) {
    CountedPtr<ChatMessageBase> keep(&message);
    if (messages.Count() > 0 && messages.Count() >= most) messages.RemoveAt(0);
    messages.Add(message);
    isChanged = true;
}

// The oldest partner's talk goes to its file.
void ChatPartners::CheckRecentPrivateChatListSize() {
    if (recent_.Count() <= MaxRecentPrivateChatActor || recent_.Count() == 0) return;
    const int64_t oldest = recent_[0]->actorID;
    recent_.RemoveAt(0);
    WriteLocalChat(oldest);
    mChatPrivateMessageLookup.Remove(oldest);
}

void ChatReceiving::KeepForBottomPanel(BottomTmpMessage message) {
    constexpr size_t most = 500;
    if (HasBottomCreate) return;
    BottomTmpMessageList.push_back(std::move(message));
    if (BottomTmpMessageList.size() > most) BottomTmpMessageList.pop_front();
}

}  // namespace client
