// Notifies the views of the chat, such as its windows, of received chat messages. Shared by the files that receive
// them.
#pragma once

#include "client/chat/records/VisiableChatChannel.h"
#include "client/chat/ui/ChatHandlerBase.h"
#include "client/frame/contracts/IChatWindow.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/SceneObject.h"

namespace client {

// Runs `call` for each view. Views that register meanwhile are called from the next message on; views that unregister
// meanwhile are no longer called.
template <class Call>
void TellViews(const std::vector<Ref<ChatHandlerBase>>& handlers, Call call) {
    if (handlers.empty()) return;
    for (const Ref<ChatHandlerBase>& handler : std::vector(handlers))
        if (handler && engine::Contains(handlers, handler)) Attempt("a chat view", [&] { call(*handler); });
}

inline const std::string& NameOf(const ChatHandlerBase& handler) {
    return handler.sceneObject().name();
}

// Marks the channel as unread, unless the chat window is showing it.
inline void MarkChannel(const VisiableChatChannel& channel) {
    IChatWindow* window = channel.HasRedpointInChatWin ? IChatWindow::Instance() : nullptr;
    if (window && window->CurrentChannel() != channel.ChannelID) window->SetChannelMarker(channel.ChannelID, true);
}

}  // namespace client
