// Turns messages into the lines of a list. This class is for the bottom panel: short lines, notices with an icon, and
// voice messages that are played automatically.
#pragma once

#include "client/chat/ui/ChatHandlerBase.h"
#include "client/gui/lists/CSGUIChatBoxList.h"

namespace client {

class ChatSimpleMessageHandler : public ChatHandlerBase {
public:
    Ref<CSGUIChatBoxList> ChatBoxList;
    Ref<RectTransform> ChatWinContent;
    bool NotPlayVoice = false;

    static inline int NewMessageNum = 0;   // messages that arrived while the player was reading older lines
    static inline uint32_t LastMsgId = 0;  // id of the last message that was counted

    void regEvent() override;
    void unregEvent() override;
    void OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool isServerOfflineMsg) override;
    void OnRecvChatMessage(ChatStruct& o, const std::string& handlerName, bool isServerOfflineMsg) override;
    void RecycleLinesOf(int64_t actorId) override;

    BOOST_DESCRIBE_CLASS(ChatSimpleMessageHandler, (ChatHandlerBase), (ChatBoxList, ChatWinContent, NotPlayVoice), (),
                         ())

protected:
    void OnRecvAnyMessage(ChatMessageBase& o, const std::string& handlerName);
    // Called for each message before it is turned into a line.
    virtual void PreprocessMessage(ChatMessageBase& o, const std::string& handlerName);
    virtual void HandleSystemMessage(SystemMessage& msg, const std::string& handlerName);
    void HandleChatMessage(ChatStruct& msg, const std::string& handlerName);
    CSGUIChatBoxBaseTMP* AddNotice(const SystemMessage& msg, const std::string& icon, const std::string& handlerName);

private:
    void QueueVoice(const ChatStruct& message);
};

}  // namespace client
