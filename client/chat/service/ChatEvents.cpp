#include "client/chat/service/ChatEvents.h"

#include "client/chat/service/ChatContacts.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/lua/ScriptState.h"

namespace client {

using Event = eChatLuaTableEvents;

void ChatEvents::BindLua(const std::string& tablename) {
    UnBindLua();
    ScriptTable table = ScriptState::current().Table(tablename);
    if (!table) return LogError("Lua table {} not exists", tablename);
    mLuaMethodTable = std::make_shared<LuaMethodTable>(table, int(Event::MAX));
    mLuaMethodTable->BindMethods<Event>();
}

void ChatEvents::UnBindLua() {
    if (auto table = std::exchange(mLuaMethodTable, nullptr)) table->Dispose();
}

void ChatEvents::OnHRefClickEvent(const std::string& which, float x, float y, const std::string& name,
                                  const std::string& value, SceneObject* object) {
    Raise(Event::OnHRefClick, x, y, which, name, value, object);
}
void ChatEvents::OnFieldClickEvent(const std::string& which, float x, float y, int prefabType, int channel,
                                   SceneObject* object) {
    Raise(Event::OnFieldClick, x, y, which, prefabType, channel, object);
}
void ChatEvents::OnActorClickEvent(ChatActorInfo* data) {
    if (!data || !mLuaMethodTable) return;
    const CountedPtr<ChatActorInfo> sender = mFocusChatStruct = data;
    Raise(Event::OnActorClick, sender->actorName, sender->actorID, sender->actorlevel, sender->icon, sender->serverID);
}

void ChatEvents::RaiseShowDialog(int16_t place, const std::string& text) {
    Raise(Event::OnShowDialog, place, text);
}
void ChatEvents::RaisePublicSend(bool result, int channel) {
    Raise(Event::OnPublicSend, result, channel);
}
void ChatEvents::RaisePrivateSend(bool result, int64_t partner, const std::string& name, const std::string& text) {
    Raise(Event::OnPrivateSend, result, partner, name, text);
}
void ChatEvents::RaisePublicReceive(const ChatStruct& message, uint8_t flag, bool isOffline) {
    const ChatActorInfo& sender = *message.actorInfo();
    Raise(Event::OnPublicReceive, true, message.channelID, flag, sender.actorID, sender.actorName, message.msg,
          sender.serverID, isOffline);
}
void ChatEvents::RaisePrivateReceive(const ChatStruct& message) {
    const ChatActorInfo& sender = *message.actorInfo();
    Raise(Event::OnPirvateReceive, true, sender.actorID, sender.actorName, message.msg, sender.icon, sender.Job,
          sender.actorlevel, sender.serverID);
}
void ChatEvents::RaiseBan(int64_t actor) {
    Raise(Event::OnBan, actor);
}
void ChatEvents::ShowUnread(const LianXiRenItem& contact) {
    const LianXiRenItem unread = contact;  // copied, since scripts may replace the contact
    Raise(Event::ShowXiaoXiTongZhi2, unread.ActorId, unread.Name, unread.Icon, int(unread.Job), unread.Level,
          unread.ExtendJson);
}

void ChatEvents::_OnChatBoxSetMessageData(const std::string& name) {
    Raise(Event::OnChatBoxSetMessageData, name);
}
void ChatEvents::_OnChatQuickMessageData(const std::string& name, bool isBottom, const std::string& msg,
                                         const std::string& jsonstr) {
    Raise(Event::OnChatQuickMessageData, name, isBottom, msg, jsonstr);
}
void ChatEvents::_OpenChatWin() {
    Raise(Event::OpenChatWin);
}
void ChatEvents::_HideXiapXiTongZhi2() {
    Raise(Event::HideXiapXiTongZhi2);
}

}  // namespace client
