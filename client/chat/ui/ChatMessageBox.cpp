/*
 * Provides what both kinds of chat lines share: a unique object name, the copies for scripts, the
 * markers and the expiry check. Derived classes set MessageData, ExpirationTime and
 * needCheckExpiration and call CopyForScripts; Update then checks the time until the message
 * expires. Cleanup ends this cycle, and derived classes that override it have to call it too.
 */
#include "client/chat/ui/ChatMessageBox.h"

#include "client/chat/service/ChatConfiguration.h"
#include "client/common/UnixHelper.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/math/Random.h"
#include "engine/text/Format.h"
#include "engine/text/Text.h"

namespace client {

void ChatMessageBox::Awake() {
    CSGUIChatBoxBaseTMP::Awake();
    SetGameObjectName();
}

void ChatMessageBox::SetGameObjectName() {
    sceneObject().SetName(ReplaceAll(UniqueId::New().Text(), "-", ""));
}

// Once the message has expired, makes the chat window rebuild its list without this message.
void ChatMessageBox::Update() {
    // A message whose expiration time is exactly now already counts as expired.
    if (!needCheckExpiration || !ExpirationTime || *ExpirationTime > DateTime::Now()) return;
    // Cleared before sending, so that the event is sent once per message and not again at every
    // further update.
    needCheckExpiration = false;
    MsgDispatcher::SendMessage(GlobalEventType::EVT_Rrefresh_ChatBox);
}

// Of the copies for scripts only luaActorID is reset; the others keep the old message's data until
// the next CopyForScripts.
void ChatMessageBox::Cleanup() {
    MessageData = nullptr;
    luaActorID = 0;  // The box may show a system notice next, which must not be removed when this sender is banned.
    needCheckExpiration = false;
    for (size_t i = 0; i < m_ChatMessageMarker.size(); ++i) SetChatMessageMarkerActive(int(i), false);
}

void ChatMessageBox::SetChatMessageMarkerActive(int index, bool on) {
    if (m_ChatMessageMarker.empty()) return;
    if (const Ref<Transform>& marker = engine::At(m_ChatMessageMarker, index))
        marker->SetLocalScale(on ? Vec3::one : Vec3{});
}

std::string ChatMessageBox::Indent(float space, const std::string& text) {
    return space > 0 ? FormatText("<line-indent={0}>", space) + text + "</line-indent>" : text;
}

// A broadcast has its own icon, whichever channel it came through. The message must have sender
// data.
std::optional<std::string> ChatMessageBox::ChannelIconOf(const ChatStruct& message) {
    if (message.actorInfo()->IsGuangBo) return "icon_channel_guangbo";
    const VisiableChatChannel* channel = ChatConfiguration::FindChannel(message.channelID);
    return channel ? std::optional(channel->ChannelIcon) : std::nullopt;
}

// Needs a message with sender data and a vipinfo list. luaMsg gets the message as received,
// including a voice tag, and not the text prepared for display.
void ChatMessageBox::CopyForScripts(const ChatStruct& message) {
    const ChatActorInfo& sender = *message.actorInfo();
    luaChannelId = message.channelID;
    luaMsg = message.msg;
    luaReceiveTime = double(Helpers::UnixHelper::ToUnixTimeSec(message.receiveTime));
    luaActorID = sender.actorID;
    luaActorLevel = sender.actorlevel;
    luaIcon = sender.icon;
    luaVipInfo = *sender.vipinfo;
    luaActorName = sender.actorName;
    luaServerID = sender.serverID;
    luaJob = sender.Job;
    luaIsGuangBo = sender.IsGuangBo;
    luaJson = sender.json();
    luaVip = sender.vipLevel();
    // These two come from the box itself and not from the message.
    luaUseLianFuIcon = UseLianFuIcon;
    luaUseLianFuTxt = UseLianFuTxt;
}

}  // namespace client
