// What the server takes back: all that a banned player has said, and contacts.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatReceiving.h"
#include "client/chat/service/TellViews.h"
#include "client/frame/contracts/IChatWindow.h"

namespace client {

// Somebody was banned: nothing of his stays.
void ChatReceiving::Recv_9_13Msg(NetPacket& packet) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    const int64_t actor = packet.ReadInt64();
    for (auto& [id, channel] : ChatInterface::mChatMessageBuffer) channel->RemoveByActorID(actor);
    chat->EmptyTalk(actor);
    if (IChatWindow* window = IChatWindow::Instance())
        Attempt("the chat window", [&] { window->SetCurrentChannelMain(window->CurrentChannel(), true); });
    TellViews(ChatMessageHandlers, [&](ChatHandlerBase& handler) {
        if (handler.isBottomPanel()) handler.RecycleLinesOf(actor);
    });
    ChatInterface::RaiseBan(actor);
}

void ChatReceiving::Recv_9_14Msg(NetPacket& packet) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    for (int left = packet.ReadByte(); left > 0; --left) {
        const int64_t actor = packet.ReadInt64();
        chat->mLianXiRenList.Remove(actor);
        chat->EmptyTalk(actor);
    }
    ChatInterface::ClearCurrentPrivate();
}

}  // namespace client
