// What the scripts tell the chat when the game begins: its channels, kinds of notices, names, badges, and whom the
// player doesn't want to hear. Scripts see it all as part of `ChatInterface`.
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
    // In the order of the configuration.
    static inline OrderedMap<int, std::shared_ptr<VisiableChatChannel>> mChatMessageBuffer;
    static inline OrderedMap<int, std::shared_ptr<NoticeType>> NoticeTypeDic;
    static inline OrderedMap<int, std::shared_ptr<ButtomChatPannelSetting>> ButtomChanelSetDic;
    static inline OrderedMap<int, std::shared_ptr<ZongShiImageModel>> ZongShiImage;
    static inline std::vector<int64_t> BlackList;

    static VisiableChatChannel* FindChannel(int channel);

    // Adds to the channels that are there. One that is there already throws, and those before it stay.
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

    // Of linked servers, counted from 1. No name for others.
    static void RegisterLianFuName(const std::vector<std::string>& names) { LianFuNames = names; }
    static std::string GetLianFuName(int serverId);

    // What somebody is to the player: a key of the texts.
    static void UpdateChatActorRelation(int64_t id, const std::string& relation) { relations_[id] = relation; }
    static void InitChatActorRelationt(const std::vector<int64_t>& ids, const std::vector<std::string>& relattions);
    static std::string GetRelationTag(int64_t id);

    // Shown by simple lines; by the title of a notice.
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

    // ---- for the chat itself
    static int privateTalkSize() { return MaxPrivateChatBuf; }
    // As when the program begins.
    static void ForgetConfiguration();

private:
    static inline int MaxPrivateChatBuf = 50;
    static inline std::vector<std::string> LianFuNames;
    static inline std::map<int64_t, std::string> relations_;
    static std::map<int, std::string>& ChannelNames();
    static std::map<int, std::string>& NoticeTitles();
};

}  // namespace client
