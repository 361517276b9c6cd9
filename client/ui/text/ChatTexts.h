// Callbacks and emoticons that texts and message lists need from the chat module. The chat module is built on top of
// them, and sets these values at start-up:
//
//     ChatTexts::OnHRefClickEvent = &ChatInterface::OnHRefClickEvent;
//     ChatTexts::ChatBiaoQingAnimation["12"] = {.startIndex = 4, .endIndex = 17};
//
// Until then the calls do nothing, and no emoticon is known.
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
    int startIndex = 0, endIndex = 0;  // first and last picture in the sprite sheet
    std::string sprAssetName;          // the sprite sheet; empty: the default one
    int size = 0;
    // replaces the tag if the emoticon has its own sheet; "$0" is the whole tag, "$1" its size, "$2" its name
    std::string replaceStr;
    int playSpeed = 0;  // pictures a second
    BOOST_DESCRIBE_CLASS(BiaoQingAnimArgs, (), (startIndex, endIndex, sprAssetName, size, replaceStr, playSpeed), (),
                         ())
};

class ChatTexts {
public:
    static inline OrderedMap<std::string, BiaoQingAnimArgs> ChatBiaoQingAnimation;  // emoticons by name

    // Called when a link in a text is clicked, or (OnFieldClickEvent) a place beside all links. `which` is the name of
    // the text's object, x and y are the position on the screen.
    static inline Delegate<void(const std::string& which, float x, float y, const std::string& name,
                                const std::string& val, SceneObject* object)>
        OnHRefClickEvent;
    static inline Delegate<void(const std::string& which, float x, float y, int prefabType, int channelID,
                                SceneObject* object)>
        OnFieldClickEvent;
    static inline Delegate<void()> OpenChatWin;

    // ---- for the lists of chat messages
    struct NoticeRule {
        bool isShowInSimpleChat = false;
        int simpleChatCD = 0;  // minimum seconds between two notices of the type
    };
    // returns how to show notices of this type, or nothing for an unknown type
    static inline Delegate<std::optional<NoticeRule>(int type)> FindNotice;
    // returns the name of a server for messages from other servers; "" if it is unknown
    static inline Delegate<std::string(int serverId)> GetLianFuName;
    static inline Delegate<void(const std::string& name, bool isBottom, const std::string& msg,
                                const std::string& jsonstr)>
        OnChatQuickMessageData;
    static inline Delegate<void(const std::string& text)> DebugLog;
};

}  // namespace client
