// A channel of the chat window: its latest messages, and the rules that scripts have set for it.
//
//     channel.AcceptChannels = {1, 6};                // messages sent on channel 1 or 6 are shown here
//     if (channel.Accepts(message.channelID)) channel.Enqueue(message);
#pragma once

#include <boost/json/object.hpp>

#include "client/chat/records/ChatMessageBase.h"
#include "client/frame/base/RefList.h"

namespace client {

// The maximum length of a message, in UTF-16 units, and the notice that the player sees if a longer one is refused.
struct ChatLengthLimit {
    int limit = 0;
    std::string notice;
    BOOST_DESCRIBE_CLASS(ChatLengthLimit, (), (limit, notice), (), ())
};

class VisiableChatChannel {
public:
    std::vector<int> AcceptChannels;  // channels whose messages are shown here; 0: system notices
    int ChannelID = 0;
    int MaxBuf = 25;
    bool IsShow = false, CanSpeak = false, HasRedpointInChatWin = false;
    ChatLengthLimit CanSpeakLength, RealSendLength;  // limits for the text as typed, and as sent
    int CDTime = 0;                                  // seconds between two messages of the player
    std::string ChannelIcon, CDTimeStr;

    // Reads one element of the scripts' configuration. Throws if its lists are missing.
    static std::shared_ptr<VisiableChatChannel> Read(const boost::json::object& config);

    bool Accepts(int channel) const { return engine::Contains(AcceptChannels, channel); }

    // Adds a message to the buffer. If the buffer is full, the oldest message is dropped.
    void Enqueue(ChatMessageBase& o);
    void Remove(const ChatMessageBase& o) { mMessageList.Remove(o); }
    void RemoveByActorID(int64_t actorid);
    void Cleanup() { mMessageList.Clear(); }
    const RefList<ChatMessageBase>& GetMessageList() const { return mMessageList; }
    std::vector<CountedPtr<ChatMessageBase>> jsonList() const { return {mMessageList.begin(), mMessageList.end()}; }

    BOOST_DESCRIBE_CLASS(VisiableChatChannel, (),
                         (AcceptChannels, ChannelID, MaxBuf, IsShow, CanSpeak, HasRedpointInChatWin, CanSpeakLength,
                          RealSendLength, CDTime, ChannelIcon, CDTimeStr, Cleanup, RemoveByActorID),
                         (), ())

private:
    RefList<ChatMessageBase> mMessageList;  // oldest first
};

}  // namespace client
