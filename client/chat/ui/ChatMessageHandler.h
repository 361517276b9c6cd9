// Fills the chat window's list: from the channel's buffer after a change of channel, then message by message.
#pragma once

#include "client/chat/ui/ChatSimpleMessageHandler.h"
#include "client/frame/base/RefList.h"

namespace client {

class ChatMessageHandler : public ChatSimpleMessageHandler {
public:
    // how many messages of the channel's buffer are added to the list in one frame
    int ReadBufferPerUpdate = std::numeric_limits<int>::max();

    bool Pause() const { return mPause; }
    void SetPause(bool value) {
        mPause = value;
        // reads the channel's buffer again, since the pause may have interrupted the filling of the list
        if (!value) mReadingFromBuffer = true;
    }
    // Shows the messages of another channel: clears the list and fills it again over the next frames.
    void SetCurrentChannel(int index) override;

    // Sends a message of the player. Type 1: typed text; 2: the last recording, which is `len` seconds long.
    bool Req_SendAnyMessage(const std::string& message, const std::string& sourceString, int type, int len);
    static bool Req_SendPublicMessage(int channelID, const std::string& msg, bool isNeedMoney);

    void OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool isServerOfflineMsg) override;
    void OnRecvChatMessage(ChatStruct& o, const std::string& handlerName, bool isServerOfflineMsg) override;
    void Awake() override;
    void OnEnable() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(ChatMessageHandler, (ChatSimpleMessageHandler),
                         (ReadBufferPerUpdate, Pause, SetPause, Req_SendAnyMessage, Req_SendPublicMessage), (), ())

protected:
    void PreprocessMessage(ChatMessageBase& o, const std::string& handlerName) override;
    void HandleSystemMessage(SystemMessage& msg, const std::string& handlerName) override;

private:
    const RefList<ChatMessageBase>* Source() const;
    void OnChatMessageWillDisplay(ChatStruct* msg);

    bool mPause = false, mReadingFromBuffer = true;
    std::map<int, uint32_t> mLastDisplayedMessage;  // id of the latest message in the list, by channel
    // Ids of notices that arrived while the list was paused or being filled.
    std::set<uint32_t> waiting_;
};

}  // namespace client
