// The chat's configuration, which scripts set at the start of the game: channels, types of notices, names, badges, and
// the players that the user has blocked. Scripts access it as part of `ChatInterface`.
//
//     ChatInterface.InitChannelFromLua('{"config": [{"channel": 1, "receiveChannelId": [1, 6], ...}]}')
#pragma once

#include "client/chat/records/ChatSettingRecords.h"
#include "client/chat/records/VisiableChatChannel.h"
#include "client/chat/records/eChatChannel.h"
#include "engine/core/OrderedMap.h"

namespace client {

class ChatConfiguration {
public:
    // Channels by number, and types of notices by type, both in the order in which scripts have configured them.
    static inline OrderedMap<int, std::shared_ptr<VisiableChatChannel>> mChatMessageBuffer;
    static inline OrderedMap<int, std::shared_ptr<NoticeType>> NoticeTypeDic;
    static inline OrderedMap<int, std::shared_ptr<ButtomChatPannelSetting>> ButtomChanelSetDic;
    static inline OrderedMap<int, std::shared_ptr<ZongShiImageModel>> ZongShiImage;
    static inline std::vector<int64_t> BlackList;

    static VisiableChatChannel* FindChannel(int channel);

    // Adds channels to the existing ones. Throws at the first channel that exists already; the channels before it stay
    // added.
    static void InitChannelFromLua(const std::string& jsonConfig);
    static void InitSysShowPos(const std::vector<int>& types, const std::vector<int>& titles,
                               const std::vector<int>& poses, const std::vector<bool>& isShowInSimpleChat,
                               const std::vector<int>& simpleChatCD);
    static bool IsShowPosChat(int show_pos) { return (show_pos & NoticeType::inChat) != 0; }
    static void InitButtomChanelSetDic(const std::vector<int>& channelids, const std::vector<int>& shows);
    static void SetBottomChannelName(const std::vector<int>& channelids, const std::vector<std::string>& names);
    static void ChangeShowNoticeTypeName(const std::vector<int>& ids, const std::vector<std::string>& names);
    static void SetZhongShiImage(const std::vector<int>& levels, const std::vector<int>& sprites,
                                 const std::vector<int>& subs);
    static void RefreshBlackList(const std::vector<int64_t>& blackList) { BlackList = blackList; }

    // Names of linked servers, numbered from 1. GetLianFuName returns an empty text for other numbers.
    static void RegisterLianFuName(const std::vector<std::string>& names) { LianFuNames = names; }
    static std::string GetLianFuName(int serverId);

    // Store how other players are related to the local player, each as a localization key.
    static void UpdateChatActorRelation(int64_t id, const std::string& relation) { relations_[id] = relation; }
    static void InitChatActorRelationt(const std::vector<int64_t>& ids, const std::vector<std::string>& relattions);
    static std::string GetRelationTag(int64_t id);

    // Return the name of a channel, and the name for a `Title` of NoticeType. Scripts can change both.
    static const std::string& ChannelName(int channel);
    static const std::string* NoticeTitleName(int title);

    static void ClearChatMessage(int channel);
    static void DumpMessageBuffer();

    BOOST_DESCRIBE_CLASS(ChatConfiguration, (),
                         (mChatMessageBuffer, NoticeTypeDic, ButtomChanelSetDic, ZongShiImage, BlackList,
                          InitChannelFromLua, InitSysShowPos, IsShowPosChat, InitButtomChanelSetDic,
                          SetBottomChannelName, ChangeShowNoticeTypeName, SetZhongShiImage, RefreshBlackList,
                          RegisterLianFuName, GetLianFuName, UpdateChatActorRelation, InitChatActorRelationt,
                          ClearChatMessage),
                         (), ())

    // ---- used by the chat itself, not by scripts
    static int privateTalkSize() { return MaxPrivateChatBuf; }
    // Resets the configuration to the defaults with which the program starts.
    static void ForgetConfiguration();

private:
    static inline int MaxPrivateChatBuf = 50;
    static inline std::vector<std::string> LianFuNames;
    static inline std::map<int64_t, std::string> relations_;
    static std::map<int, std::string>& ChannelNames();
    static std::map<int, std::string>& NoticeTitles();
};

}  // namespace client
