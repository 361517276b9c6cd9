// The chat's settings file, "config/rawsetting/chat_settings.bytes", read as the chat starts. A game without one keeps
// the defaults.
//
//     const ChatSettings& settings = ChatSettings::GetChatSettings();
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"
#include "engine/math/Color.h"

namespace client {

class ChatSettings {
public:
    struct Chat_requirement {
        int level = 0, vip = 0, cost = 0, cdtime = 0;
        std::vector<int> recv_channel;
        std::string quickstyle_namefmt, fullstyle_namefmt, icon;  // from here on not in the file
        Color quickstyle_namecolor, quickstyle_textcolor, fullstyle_namecolor, fullstyle_textcolor;
        int maxBuf = 0;
    };

    std::map<int, int> flags, crown;
    std::map<int, Chat_requirement> channel_settings;
    static inline int MaxInput = 0;
    static inline int MaxEmot = 8;  // pictures in one message

    // After a failed read, which throws, it has what was read until then.
    static ChatSettings& GetChatSettings();
    void Read(BinaryReader& in);

private:
    static inline std::unique_ptr<ChatSettings> instance_;
};

}  // namespace client
