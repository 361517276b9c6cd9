// The chat's settings file, "config/rawsetting/chat_settings.bytes", which is read at the start of the chat. Without
// the file, the defaults apply.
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
        std::string quickstyle_namefmt, fullstyle_namefmt, icon;  // this and the following members aren't in the file
        Color quickstyle_namecolor, quickstyle_textcolor, fullstyle_namecolor, fullstyle_textcolor;
        int maxBuf = 0;
    };

    std::map<int, int> flags, crown;
    std::map<int, Chat_requirement> channel_settings;
    static inline int MaxInput = 0;
    static inline int MaxEmot = 8;  // emoticons in one message

    // Returns the settings and reads the file on the first call. Throws if the file is damaged; later calls return what
    // was read before the error.
    static ChatSettings& GetChatSettings();
    void Read(BinaryReader& in);

private:
    static inline std::unique_ptr<ChatSettings> instance_;
};

}  // namespace client
