#include "client/app/BuiltInTexts.h"

#include "client/frame/config/BuiltInText.h"
#include "engine/json/Json.h"
#include "engine/platform/SystemLanguage.h"

namespace client {
namespace {

using enum BuiltInText;

constexpr StartTexts chineseStart{"正在安装", "正在启动", "出了问题, 请检查网络和存储空间后重新启动"},
    englishStart{"Installing", "Starting",
                 "Something went wrong. Look after the network and the free space, then start again"};

constexpr std::pair<BuiltInText, const char*> builtInTexts[] = {
    {FolderIntoItself, "文件夹不能复制到它自己里面"},
    {IsMissing, " 不存在"},
    {SeeksUnused, "正在查找不用的资源"},
    {FreeMemory, "可用内存还剩 {0}M"},
    {Releases, "正在释放资源"},
    {TargetTooFar, "目标太远"},
    {DashesToTarget, "向目标冲刺"},
    {ChasesTarget, "追赶目标 {0}"},
    {NoTarget, "没有可以攻击的目标"},
    {IsSteered, "摇杆移动中，不追赶目标"},
    {NoPlayer, "没有玩家"},
    {GraphWithoutEnd, "行为图在 15 步内没有结果"},
    {SlotWithoutMesh, "部件 {0} 没有可用的网格"},
    {DashNeedsTarget, "位移技能需要目标"},
    {DashLostTarget, "位移技能的目标已消失"},
    {UnknownBuff, "没有这个状态 {0}"},
    {UnknownSkill, "没有这个技能 "},
    {ChannelWorld, "世界"},
    {ChannelTeam, "队伍"},
    {ChannelSystem, "系统"},
    {ChannelPrivate, "私聊"},
    {ChannelGuild, "帮会"},
    {ChannelMap, "附近"},
    {BehindCountdown, " 后结束"},
    {OneBone, "1 根骨骼"},
    {TwoBones, "2 根骨骼"},
    {FourBones, "4 根骨骼"},
    {FullTextures, "完整贴图"},
    {HalfTextures, "二分之一"},
    {QuarterTextures, "四分之一"},
    {EighthTextures, "八分之一"},
    {NoVSync, "不同步"},
    {MapUnreadable, "无法读取地图配置: "},
    {LoadsMap, "加载地图 {0}, 数据 {1}, 编号 {2}"},
    {MapIsReady, "地图已就绪: {0}"},
    {LoadMapButton, "加载地图"},
    {PleaseRestart, "请重新启动游戏"},
    {Entering, "进入 {0}"},
    {LostWithBody, ": 换身后不保留, 因为它带有挂在身上的特效"},
    {AnimationOrBehaviour, "状态 {0} 不能同时播放动作和行为"},
    {BuffTextMissing, " 没有对应的描述 "},
    {BuffWithoutEnd, "永久"},
    {WalksToPlace, "脚本让角色走到小地图上的位置"},
    {WayStations, "途经点: "},
    {WayCorners, "路径拐点: "},
    {NextTeleport, "下一个传送点: "},
    {WayTeleports, "传送点: "},
    {ServerTime, "服务器时间: "},
    {VoiceNotSent, "语音发送失败"},
    {NothingHeard, "没有听清"},
    {VoiceOnDesktop, "[语音]"},
    {VoiceElsewhere, "[语音]"},
    {AlmostThere, "即将进入游戏"},
    {LoadsBundles, "正在加载资源"},
    {LoadsData, "正在加载数据"},
    {FileToUpdate, "UFDL.NeedUpdate file={0} version={1} size={2}"},
    {GroupToUpdate, "UFDL.NeedUpdate id={0} from version={1}"},
    {UpdateVersion, " version={0}"},
    {UpdateCount, " count={0}"},
    {UpdateSize, " size={0}"},
    {AppReviewKey, "appReview"},
    {DownloadCheckKey, "WWWLoader.downloadTimeCheckInterval"},
    {MostDownloadsKey, "WWWLoader.downloadingMax"},
};

// The English versions, for devices whose language isn't Chinese.
constexpr std::pair<BuiltInText, const char*> englishTexts[] = {
    {SeeksUnused, "Looking for things that nobody needs"},
    {FreeMemory, "{0}M of memory are left"},
    {Releases, "Tidying up"},
    {NoTarget, "There is nobody to strike"},
    {ChannelWorld, "World"},
    {ChannelTeam, "Team"},
    {ChannelSystem, "News"},
    {ChannelPrivate, "Private"},
    {ChannelGuild, "Guild"},
    {ChannelMap, "Near"},
    {BehindCountdown, " left"},
    {MapUnreadable, "Unreadable map: "},
    {LoadMapButton, "Load the map"},
    {PleaseRestart, "Please start the game again"},
    {Entering, "Entering {0}"},
    {BuffWithoutEnd, "Lasting"},
    {VoiceNotSent, "The voice message could not be sent"},
    {NothingHeard, "Nothing could be understood"},
    {VoiceOnDesktop, "[voice]"},
    {VoiceElsewhere, "[voice]"},
    {AlmostThere, "Almost there"},
    {LoadsBundles, "Loading the world"},
    {LoadsData, "Loading its books"},
};

bool SpeaksChinese() {
    return SystemLanguage().starts_with("zh");
}

}  // namespace

const StartTexts& FirstTexts() {
    return SpeaksChinese() ? chineseStart : englishStart;
}

std::string BuiltInTexts() {
    std::map<BuiltInText, const char*> texts(std::begin(builtInTexts), std::end(builtInTexts));
    if (!SpeaksChinese())
        for (auto [key, text] : englishTexts) texts[key] = text;
    boost::json::array keys, values;
    for (auto [key, text] : texts) {
        keys.emplace_back(int(key));
        values.emplace_back(text);
    }
    return WriteJson(boost::json::value{{"intKeys", keys}, {"stringValues", values}});
}

}  // namespace client
