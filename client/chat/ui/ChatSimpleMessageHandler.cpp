#include "client/chat/ui/ChatSimpleMessageHandler.h"

#include "client/chat/records/VoiceTag.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/ui/ChatMessageBox.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/tables/Language.h"
#include "engine/platform/DeviceInfo.h"

namespace client {

namespace {

enum Template { Notice = 0, Others = 1, Own = 2 };

std::string TextOf(const char* key) {
    return Language::Get(key).value_or("");
}

}  // namespace

// Registers the view with the chat service. If there is no service, the view counts as registered all the same, and
// receives nothing until it is enabled again.
void ChatSimpleMessageHandler::regEvent() {
    if (std::exchange(registerEvent, true)) return;
    ChatInterface::RegisterSystemMessageHandlers(*this);
    ChatInterface::RegisterChatMessageHandlers(*this);
}
void ChatSimpleMessageHandler::unregEvent() {
    if (!std::exchange(registerEvent, false)) return;
    ChatInterface::UnRegisterSystemMessageHandlers(*this);
    ChatInterface::UnRegisterChatMessageHandlers(*this);
}

void ChatSimpleMessageHandler::OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool) {
    if (o.show_pos & NoticeType::inChat) OnRecvAnyMessage(o, handlerName);
}
void ChatSimpleMessageHandler::OnRecvChatMessage(ChatStruct& o, const std::string& handlerName, bool) {
    OnRecvAnyMessage(o, handlerName);
}

void ChatSimpleMessageHandler::OnRecvAnyMessage(ChatMessageBase& o, const std::string& handlerName) {
    const CountedPtr<ChatMessageBase> keep(&o);
    PreprocessMessage(o, handlerName);
    if (auto* message = dynamic_cast<ChatStruct*>(&o))
        HandleChatMessage(*message, handlerName);
    else
        HandleSystemMessage(static_cast<SystemMessage&>(o), handlerName);
}

// ---- messages of players

void ChatSimpleMessageHandler::HandleChatMessage(ChatStruct& msg, const std::string& handlerName) {
    if (!ChatBoxList || !msg.actorInfo()) return;
    if (msg._msgType == eChatMessageType::ePrivate && msg.isPrivateOfflineMsg)
        ChatBoxList->OnRecvSystemMessage(Notice, "", handlerName, TextOf("ChatSystem.RecvOfflineMsg"), "");
    // The sender's client chooses the template by index, so an index without a template is ignored.
    const auto exists = [&](int index) { return index >= 0 && size_t(index) < ChatBoxList->ChatPrefab.size(); };
    const int usual = msg.actorInfo()->actorID == ChatPlayer::Id() ? Own : Others;
    const ChatJsonData& extension = msg.actorInfo()->safeJsonData();
    const int asked = extension.GetPrefabIndex(usual);
    int extra;
    const bool hasExtra = extension.GetAppendPrefabIndex(extra) && exists(extra);
    ChatSystemUtls::DebugLog("OnRecvAnyMessage_HandleChatMessage {} OnRecvPlayerMessage", handlerName);
    ChatBoxList->OnRecvPlayerMessage(exists(asked) ? asked : usual, &msg);
    if (!hasExtra || !ChatBoxList) return;
    ChatSystemUtls::DebugLog("OnRecvAnyMessage_HandleChatMessage {} appendPrefabIndex", handlerName);
    ChatBoxList->OnRecvPlayerMessage(extra, &msg);
}

void ChatSimpleMessageHandler::RecycleLinesOf(int64_t actorId) {
    if (!ChatBoxList) return;
    for (size_t i = ChatBoxList->ItemList.size(); i-- > 0;) {
        const Ref<RectTransform>& item = ChatBoxList->ItemList[i];
        const auto* line = item ? item->GetComponent<ChatMessageBox>() : nullptr;
        if (line && line->luaActorID == actorId) ChatBoxList->RecycleAt(int(i));
    }
    ChatBoxList->Reposition();
    ChatBoxList->UpdateClip();
}

// ---- system notices

CSGUIChatBoxBaseTMP* ChatSimpleMessageHandler::AddNotice(const SystemMessage& msg, const std::string& icon,
                                                         const std::string& handlerName) {
    if (!ChatBoxList) return nullptr;
    const SystemMessageJsonData& read = msg.safeJsonData();
    const ChatLineExtension extension{read.srvIndex, read.ExpirationTime};
    return ChatBoxList->OnRecvSystemMessage(Notice, icon, handlerName, msg.msg, msg.jsonString(), &extension, msg.type);
}

void ChatSimpleMessageHandler::HandleSystemMessage(SystemMessage& msg, const std::string& handlerName) {
    const IChatWindow* window = IChatWindow::Instance();
    const bool onSystem = window && window->CurrentChannel() == eSystem;
    const auto* type = ChatInterface::NoticeTypeDic.Find(msg.type);
    if (!type) return LogError("{}:在ChatInterface.NoticeTypeDic没有找到key为:{}的值", onSystem ? 2 : 3, msg.type);
    const int title = (*type)->Title;
    if (!ChatInterface::NoticeTitleName(title))
        LogError("{}:在_ShowNoticeTypeName没有找到key为:{}的值", onSystem ? 1 : 2, title);
    AddNotice(msg, title == NoticeType::tip ? "icon_channel_tishi" : "icon_channel_xitong", handlerName);
}

// ---- voice messages that are played automatically

// Returns whether the bottom panel shows the channel. Scripts choose these channels.
static bool IsShownBelow(int channel, const std::string& handlerName) {
    const auto* setting = ChatInterface::ButtomChanelSetDic.Find(channel);
    if (!setting) return LogError("找不到频道{}在ChatInterface.ButtomChanelSetDic配置", channel), false;
    if (!(*setting)->IsShow)
        ChatSystemUtls::DebugLog("BottomPanel_PreprocessMessage {} buttomChatPannelSetting.IsShow == false",
                                 handlerName);
    return (*setting)->IsShow;
}

void ChatSimpleMessageHandler::PreprocessMessage(ChatMessageBase& o, const std::string& handlerName) {
    const auto* message = dynamic_cast<const ChatStruct*>(&o);
    if (!IsShownBelow(message ? message->channelID : int(eSystem), handlerName) || !message) return;
    if (message->actorInfo() && message->actorInfo()->IsGuangBo)
        return ChatSystemUtls::DebugLog("BottomPanel_PreprocessMessage {} chatStruct.actorInfo.IsGuangBo", handlerName);
    const bool isLocal = DeviceInfo::reachability == NetworkReachability::ViaLocalNetwork;
    if (!NotPlayVoice && (isLocal || !ChatInterface::IsOnlyPalyInWifi)) QueueVoice(*message);
}

void ChatSimpleMessageHandler::QueueVoice(const ChatStruct& message) {
    const int channel = message.channelID;
    const bool* plays = ChatInterface::AutoPlaySetting.Find(channel);
    if (!plays) return LogError("在ChatInterface.AutoPlaySetting没有找到key为:{}的值", channel);
    if (!*plays) return;
    const std::optional<VoiceTag> voice = VoiceTag::Find(message.msg);
    if (!voice) return;
    std::vector<std::string>* waiting = ChatInterface::VoiceAutoPlayPool.Find(channel);
    if (!waiting) return LogError("在ChatInterface.VoiceAutoPlayPool没有找到key为:{}的值", channel);
    if (!waiting->empty() && int(waiting->size()) >= ChatInterface::VoiceAutoPlayPoolSize)
        waiting->erase(waiting->begin());
    waiting->push_back(voice->id);
}

}  // namespace client
