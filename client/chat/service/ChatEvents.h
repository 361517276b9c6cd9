// Notifies scripts of chat events by calling functions of a Lua table, named like the members of `eChatLuaTableEvents`.
//
//     Chat = {OnPublicReceive = function(self, ok, channel, flag, id, name, text, server, offline) ... end}
//     ChatInterface.BindLua("Chat")
//
// If a function fails, the error is logged and the message is processed as usual.
#pragma once

#include "client/chat/records/ChatActorInfo.h"
#include "client/script/LuaFunctionTable.h"
#include "engine/core/Attempt.h"

namespace engine {
class SceneObject;
}

namespace client {

class ChatStruct;
struct LianXiRenItem;

enum class eChatLuaTableEvents {
    OnHRefClick = 0,  // arguments: x, y, name of the clicked object, name and value of the link, the object itself
    OnShowDialog = 1,
    OnActorClick = 2,
    OnPublicSend = 3,
    OnPrivateSend = 4,
    OnPirvateReceive = 5,
    OnPublicReceive = 6,
    ShowXiaoXiTongZhi2 = 7,
    HideXiapXiTongZhi2 = 8,
    OpenChatWin = 9,
    OnChatBoxSetMessageData = 10,
    OnChatQuickMessageData = 11,
    // arguments: x, y, name of the clicked object, PrefabTypeEnum of the line, channel, the object itself
    OnFieldClick = 12,
    OnBan = 13,
    MAX = 14
};
BOOST_DESCRIBE_ENUM(eChatLuaTableEvents, OnHRefClick, OnShowDialog, OnActorClick, OnPublicSend, OnPrivateSend,
                    OnPirvateReceive, OnPublicReceive, ShowXiaoXiTongZhi2, HideXiapXiTongZhi2, OpenChatWin,
                    OnChatBoxSetMessageData, OnChatQuickMessageData, OnFieldClick, OnBan, MAX)

class ChatEvents {
public:
    static void BindLua(const std::string& tablename);
    static void UnBindLua();

    static void OnHRefClickEvent(const std::string& which, float x, float y, const std::string& name,
                                 const std::string& value, SceneObject* object);
    static void OnFieldClickEvent(const std::string& which, float x, float y, int prefabType, int channel,
                                  SceneObject* object);
    // Makes the sender of a line the focused player, and notifies the scripts. Called when the portrait beside the line
    // is clicked.
    static void OnActorClickEvent(ChatActorInfo* data);
    static ChatActorInfo* FocusChatStruct() { return mFocusChatStruct.get(); }
    int64_t LastClickActorStructID() const { return mFocusChatStruct ? mFocusChatStruct->actorID : 0; }

    void _OnChatBoxSetMessageData(const std::string& name);
    void _OnChatQuickMessageData(const std::string& name, bool isBottom, const std::string& msg,
                                 const std::string& jsonstr);
    static void _OpenChatWin();
    static void _HideXiapXiTongZhi2();

    BOOST_DESCRIBE_CLASS(ChatEvents, (), (BindLua, UnBindLua, _OnChatBoxSetMessageData, _OnChatQuickMessageData), (),
                         ())

    // ---- used by the chat itself, not by scripts
    static void RaiseShowDialog(int16_t place, const std::string& text);
    static void RaisePublicSend(bool result, int channel);
    static void RaisePrivateSend(bool result, int64_t partner, const std::string& name, const std::string& text);
    static void RaisePublicReceive(const ChatStruct& message, uint8_t flag, bool isOffline);
    static void RaisePrivateReceive(const ChatStruct& message);
    static void RaiseBan(int64_t actor);
    static void ShowUnread(const LianXiRenItem& contact);
    static void ForgetFocus() { mFocusChatStruct = nullptr; }

private:
    template <class... A>
    static void Raise(eChatLuaTableEvents event, const A&... arguments) {
        std::shared_ptr<LuaMethodTable> table = mLuaMethodTable;  // the table may be unbound during the call
        if (table) Attempt("a chat event", [&] { table->Call(int(event), arguments...); });
    }

    static inline std::shared_ptr<LuaMethodTable> mLuaMethodTable;
    static inline CountedPtr<ChatActorInfo> mFocusChatStruct;
};

}  // namespace client
