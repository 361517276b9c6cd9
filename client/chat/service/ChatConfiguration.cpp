#include "client/chat/service/ChatConfiguration.h"

#include "client/frame/config/CSTRING.h"
#include "client/tables/Language.h"
#include "engine/core/Log.h"
#include "engine/json/Json.h"

namespace client {

// Throws if one of the lists is shorter than the first one. Called before any setting is changed.
template <class First, class... Lists>
static void CheckLengths(const char* operation, const First& first, const Lists&... lists) {
    for (size_t length : {lists.size()...})
        if (length < first.size())
            throw BadArgument(
                fmt::format("{} got lists of different lengths: the first has {} entries, another one only {}",
                            operation, first.size(), length));
}

VisiableChatChannel* ChatConfiguration::FindChannel(int channel) {
    const auto* found = mChatMessageBuffer.Find(channel);
    return found ? found->get() : nullptr;
}

void ChatConfiguration::InitChannelFromLua(const std::string& jsonConfig) {
    const boost::json::value document = ParseJson(jsonConfig, "the chat channels");
    const boost::json::object* root = document.if_object();
    const boost::json::value* config = root ? root->if_contains("config") : nullptr;
    if (!config || !config->is_array()) throw FormatError("the chat channels lack their \"config\"");
    for (const boost::json::value& each : config->get_array()) {
        if (!each.is_object()) throw FormatError("a chat channel is no object");
        std::shared_ptr<VisiableChatChannel> channel = VisiableChatChannel::Read(each.get_object());
        mChatMessageBuffer.Add(channel->ChannelID, channel);
        if (channel->ChannelID != ePrivate) continue;
        MaxPrivateChatBuf = 0;
        ReadMember(each.get_object(), "MaxPrivateChatBuf", MaxPrivateChatBuf);
    }
}

void ChatConfiguration::InitSysShowPos(const std::vector<int>& types, const std::vector<int>& titles,
                                       const std::vector<int>& poses, const std::vector<bool>& isShowInSimpleChat,
                                       const std::vector<int>& simpleChatCD) {
    CheckLengths("InitSysShowPos", types, titles, poses, isShowInSimpleChat, simpleChatCD);
    for (int pos : poses)
        if (pos != int16_t(pos)) throw OverflowError(fmt::format("{} is no position of a notice", pos));
    NoticeTypeDic.Clear();
    for (size_t i = 0; i < types.size(); ++i)
        NoticeTypeDic[types[i]] = std::make_shared<NoticeType>(
            NoticeType{types[i], titles[i], int16_t(poses[i]), isShowInSimpleChat[i], simpleChatCD[i]});
}

void ChatConfiguration::InitButtomChanelSetDic(const std::vector<int>& channelids, const std::vector<int>& shows) {
    CheckLengths("InitButtomChanelSetDic", channelids, shows);
    ButtomChanelSetDic.Clear();
    for (size_t i = 0; i < channelids.size(); ++i)
        ButtomChanelSetDic[channelids[i]] =
            std::make_shared<ButtomChatPannelSetting>(ButtomChatPannelSetting{channelids[i], shows[i] == 1});
}

void ChatConfiguration::SetZhongShiImage(const std::vector<int>& levels, const std::vector<int>& sprites,
                                         const std::vector<int>& subs) {
    CheckLengths("SetZhongShiImage", levels, sprites, subs);
    ZongShiImage.Clear();
    for (size_t i = 0; i < levels.size(); ++i)
        ZongShiImage[levels[i]] =
            std::make_shared<ZongShiImageModel>(ZongShiImageModel{levels[i], sprites[i], subs[i]});
}

// ---- names of channels and titles of notices

static void Fill(std::map<int, std::string>& table, const char* operation, const std::vector<int>& ids,
                 const std::vector<std::string>& names) {
    CheckLengths(operation, ids, names);
    table.clear();
    for (size_t i = 0; i < ids.size(); ++i) table[ids[i]] = names[i];
}

std::map<int, std::string>& ChatConfiguration::ChannelNames() {
    static auto& names = *new std::map<int, std::string>;
    if (names.empty())
        for (auto [channel, text] : {std::pair(eWorld, BuiltInText::ChannelWorld),
                                     {eTeam, BuiltInText::ChannelTeam},
                                     {eSystem, BuiltInText::ChannelSystem},
                                     {ePrivate, BuiltInText::ChannelPrivate},
                                     {eGuild, BuiltInText::ChannelGuild},
                                     {eMap, BuiltInText::ChannelMap}})
            names[channel] = CSTRING::GET_CN(text);
    return names;
}
void ChatConfiguration::SetBottomChannelName(const std::vector<int>& channelids,
                                             const std::vector<std::string>& names) {
    Fill(ChannelNames(), "SetBottomChannelName", channelids, names);
}
const std::string& ChatConfiguration::ChannelName(int channel) {
    static const std::string none;
    auto found = ChannelNames().find(channel);
    return found == ChannelNames().end() ? none : found->second;
}

std::map<int, std::string>& ChatConfiguration::NoticeTitles() {
    static auto& titles = *new std::map<int, std::string>{{1, ""}, {2, ""}};
    return titles;
}
void ChatConfiguration::ChangeShowNoticeTypeName(const std::vector<int>& ids, const std::vector<std::string>& names) {
    Fill(NoticeTitles(), "ChangeShowNoticeTypeName", ids, names);
}
const std::string* ChatConfiguration::NoticeTitleName(int title) {
    auto found = NoticeTitles().find(title);
    return found == NoticeTitles().end() ? nullptr : &found->second;
}

std::string ChatConfiguration::GetLianFuName(int serverId) {
    return serverId >= 1 && size_t(serverId) <= LianFuNames.size() ? LianFuNames[size_t(serverId) - 1] : "";
}

void ChatConfiguration::InitChatActorRelationt(const std::vector<int64_t>& ids,
                                               const std::vector<std::string>& relattions) {
    CheckLengths("InitChatActorRelationt", ids, relattions);
    for (size_t i = 0; i < ids.size(); ++i) relations_[ids[i]] = relattions[i];
}
std::string ChatConfiguration::GetRelationTag(int64_t id) {
    auto found = relations_.find(id);
    return Language::Get(found == relations_.end() ? "relation_0" : found->second).value_or("");
}

// ---- maintenance

void ChatConfiguration::ClearChatMessage(int channel) {
    if (VisiableChatChannel* buffer = FindChannel(channel)) buffer->Cleanup();
}

// Logs all channels with their settings and messages, for the debug console. Each channel has an entry of its own, since
// the log shortens long ones.
void ChatConfiguration::DumpMessageBuffer() {
    for (auto& [id, channel] : mChatMessageBuffer) {
        boost::json::array messages;
        for (const CountedPtr<ChatMessageBase>& held : channel->GetMessageList()) {
            ChatMessageBase& message = *held;
            boost::json::value shown =
                ParseJson(WriteJson(*Type::Find(typeid(message)), dynamic_cast<void*>(&message)));
            const auto* said = dynamic_cast<const ChatStruct*>(&message);
            if (said && said->actorInfo())
                shown.as_object()["actorInfo"] =
                    fmt::format("{} {}", said->actorInfo()->actorID, said->actorInfo()->actorName);
            messages.push_back(std::move(shown));
        }
        boost::json::value settings = ParseJson(WriteJson(*channel));
        settings.as_object()["messages"] = std::move(messages);
        LogError("{}", WriteJson(settings, JsonStyle::Indented));
    }
}

void ChatConfiguration::ForgetConfiguration() {
    mChatMessageBuffer.Clear();
    NoticeTypeDic.Clear();
    ButtomChanelSetDic.Clear();
    ZongShiImage.Clear();
    BlackList.clear();
    LianFuNames.clear();
    relations_.clear();
    MaxPrivateChatBuf = 50;
}

}  // namespace client
