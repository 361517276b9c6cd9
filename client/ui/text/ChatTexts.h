// What texts and message lists ask of the chat, which stands above them and fills this in when it starts:
//
//     ChatTexts::OnHRefClickEvent = &ChatInterface::OnHRefClickEvent;
//     ChatTexts::ChatBiaoQingAnimation["12"] = {.startIndex = 4, .endIndex = 17};
//
// Until then nothing answers, and no emoticon is known.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/OrderedMap.h"

namespace engine {
class SceneObject;
}  // namespace engine

namespace client {

// How a chat text component shows an emoticon.
struct BiaoQingAnimArgs {
    int startIndex = 0, endIndex = 0;  // pictures of the sheet
    std::string sprAssetName;          // none: the usual one
    int size = 0;
    std::string replaceStr;  // what a line of its own shows instead of the tag; "$1" is the tag's size, "$2" its name
    int playSpeed = 0;       // pictures a second
    BOOST_DESCRIBE_CLASS(BiaoQingAnimArgs, (), (startIndex, endIndex, sprAssetName, size, replaceStr, playSpeed), (),
                         ())
};

class ChatTexts {
public:
    static inline OrderedMap<std::string, BiaoQingAnimArgs> ChatBiaoQingAnimation;  // by name

    // `which`: the name of the object that was met.
    static inline Delegate<void(const std::string& which, float x, float y, const std::string& name,
                                const std::string& val, SceneObject* object)>
        OnHRefClickEvent;
    static inline Delegate<void(const std::string& which, float x, float y, int prefabType, int channelID,
                                SceneObject* object)>
        OnFieldClickEvent;
    static inline Delegate<void()> OpenChatWin;

    // ---- for lists of messages
    struct NoticeRule {
        bool isShowInSimpleChat = false;
        int simpleChatCD = 0;  // seconds between two of them
    };
    static inline Delegate<std::optional<NoticeRule>(int type)> FindNotice;  // none for an unknown type
    static inline Delegate<std::string(int serverId)> GetLianFuName;         // "" for an unknown server
    static inline Delegate<void(const std::string& name, bool isBottom, const std::string& msg,
                                const std::string& jsonstr)>
        OnChatQuickMessageData;
    static inline Delegate<void(const std::string& text)> DebugLog;
};

}  // namespace client
