// Messages that the player couldn't see when they were sent: public messages while the player was offline, and messages
// that arrived before the bottom panel existed. Each is shown once.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/service/ChatReceiving.h"
#include "client/chat/service/TellViews.h"
#include "client/net/PacketCursor.h"

namespace client {

// ---- public messages while the player was offline

void ChatReceiving::Recv_OfflineMsg(NetPacket& packet) {
    if (!ChatInterface::Instance() || !ChatPlayer::Attributes()) return;
    PacketCursor in(packet);
    int channel = -1;
    for (int left = in.Read<uint8_t>(); left > 0; --left) {
        const Recv_PublicChatMsg_Model model = ReadPublicMessage(in);
        channel = model.info->channelID;
        if (_hasReceiveOfflineMsg.contains(channel)) return;
        HandlePublicMessage(model, true);
    }
    _hasReceiveOfflineMsg.insert(channel);
}

// ---- messages before the bottom panel existed

void ChatReceiving::KeepForBottomPanel(BottomTmpMessage message) {
    constexpr size_t most = 500;
    if (HasBottomCreate) return;
    BottomTmpMessageList.push_back(std::move(message));
    if (BottomTmpMessageList.size() > most) BottomTmpMessageList.pop_front();
}

void ChatReceiving::LoadBottomMessage(const std::vector<int>& types) {
    HasBottomCreate = true;
    const std::deque<BottomTmpMessage> messages = std::exchange(BottomTmpMessageList, {});
    TellViews(SystemMessageHandlers, [&](ChatHandlerBase& handler) {
        if (!handler.isBottomPanel()) return;
        for (const BottomTmpMessage& message : messages) {
            if (!engine::Contains(types, int(message.Type))) continue;
            Attempt("a waiting message", [&] {
                if (message.Type == MessageType::System)
                    handler.OnRecvSystemMessage(*message.SystemMessage, NameOf(handler), false);
                else
                    handler.OnRecvChatMessage(*message.ChatStruct, NameOf(handler), false);
            });
        }
    });
}

void ChatReceiving::ForgetReplay() {
    HasBottomCreate = false;
    BottomTmpMessageList.clear();
}

}  // namespace client
