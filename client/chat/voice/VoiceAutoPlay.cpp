// Which voice messages play by themselves, and in which order.
#include "client/chat/records/VoiceTag.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatVoiceControl.h"
#include "client/chat/ui/ChatSimpleMessageHandler.h"
#include "engine/platform/DeviceInfo.h"

namespace client {

// ---- what the player has chosen

void ChatVoiceControl::InitAutoPlaySetting(const std::vector<int>& channels, const std::vector<int>& settings,
                                           int isOnlyPlayInWifi) {
    if (settings.size() < channels.size())
        throw BadArgument(fmt::format("{} channels, but {} settings", channels.size(), settings.size()));
    AutoPlaySetting.Clear();
    VoiceAutoPlayPool.Clear();
    for (size_t i = 0; i < channels.size(); ++i) {
        AutoPlaySetting[channels[i]] = settings[i] == 1;
        VoiceAutoPlayPool[channels[i]] = {};
    }
    ChangeOnlyWifi(isOnlyPlayInWifi);
    StopVoiceSound();
}

void ChatVoiceControl::ChangeAutoPlaySetting(int channel, int setting) {
    AutoPlaySetting[channel] = setting == 1;
    if (setting != 1)
        if (std::vector<std::string>* waiting = VoiceAutoPlayPool.Find(channel)) waiting->clear();
}

// ---- which ones wait

// The bottom panel shows a channel only where the scripts have said so.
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

// ---- which one comes next

bool ChatVoiceControl::AutoPlayOne() {
    for (int channel : {ePrivate, eTeam, eGuild, eMap, eWorld}) {
        std::vector<std::string>* waiting = VoiceAutoPlayPool.Find(channel);
        if (!waiting || waiting->empty()) continue;
        const std::string id = waiting->front();
        waiting->erase(waiting->begin());
        if (id.empty()) return false;
        PlayVoice(id, 0);
        return true;
    }
    return false;
}

}  // namespace client
