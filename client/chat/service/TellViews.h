// How those who show messages hear of them, for the files that receive some.
#pragma once

#include "client/chat/records/VisiableChatChannel.h"
#include "client/chat/ui/ChatHandlerBase.h"
#include "client/frame/contracts/IChatWindow.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"

namespace client {

// One who joins waits for the next message, one who left is no longer called.
template <class Call>
void TellViews(const std::vector<Ref<ChatHandlerBase>>& handlers, Call call) {
    if (handlers.empty()) return;
    for (const Ref<ChatHandlerBase>& handler : std::vector(handlers))
        if (handler && engine::Contains(handlers, handler)) Attempt("a chat view", [&] { call(*handler); });
}

inline const std::string& NameOf(const ChatHandlerBase& handler) {
    return handler.sceneObject().name();
}

// What the player doesn't see now.
inline void MarkChannel(const VisiableChatChannel& channel) {
    IChatWindow* window = channel.HasRedpointInChatWin ? IChatWindow::Instance() : nullptr;
    if (window && window->CurrentChannel() != channel.ChannelID) window->SetChannelMarker(channel.ChannelID, true);
}

}  // namespace client
