#include "client/app/BuiltInTexts.h"

#include "engine/json/Json.h"
#include "engine/platform/SystemLanguage.h"

namespace client {
namespace {

// Numbers 225 to 228 are keys of the configuration.
constexpr std::pair<int, const char*> builtInTexts[] = {
    {7, "文件夹不能复制到它自己里面"},
    {9, " 不存在"},
    {10, "正在查找不用的资源"},
    {11, "可用内存还剩 {0}M"},
    {16, "正在释放资源"},
    {25, "目标太远"},
    {26, "向目标冲刺"},
    {27, "追赶目标 {0}"},
    {28, "没有可以攻击的目标"},
    {29, "摇杆移动中，不追赶目标"},
    {30, "没有玩家"},
    {32, "行为图在 15 步内没有结果"},
    {34, "部件 {0} 没有可用的网格"},
    {38, "位移技能需要目标"},
    {39, "位移技能的目标已消失"},
    {42, "没有这个状态 "},
    {44, "没有这个技能 "},
    {57, "1 根骨骼"},
    {58, "2 根骨骼"},
    {59, "4 根骨骼"},
    {60, "完整贴图"},
    {61, "二分之一"},
    {62, "四分之一"},
    {63, "八分之一"},
    {64, "不同步"},
    {74, "无法读取地图配置: "},
    {76, "加载地图 {0}, 数据 {1}, 编号 {2}"},
    {77, "地图已就绪: {0}"},
    {79, "请重新启动游戏"},
    {119, "进入 {0}"},
    {121, ": 换身后不保留, 因为它带有挂在身上的特效"},
    {122, "状态 {0} 不能同时播放动作和行为"},
    {153, "服务器时间: "},
    {194, "即将进入游戏"},
    {195, "正在加载资源"},
    {196, "正在加载数据"},
    {203, "UFDL.NeedUpdate file={0} version={1} size={2}"},
    {204, "UFDL.NeedUpdate id={0} from version={1}"},
    {205, " version={0}"},
    {206, " count={0}"},
    {207, " size={0}"},
    {225, "appReview"},
    {227, "WWWLoader.downloadTimeCheckInterval"},
    {228, "WWWLoader.downloadingMax"},
};

// What players read of them on a device that speaks another language than Chinese.
constexpr std::pair<int, const char*> englishTexts[] = {{10, "Looking for things that nobody needs"},
                                                        {11, "{0}M of memory are left"},
                                                        {16, "Tidying up"},
                                                        {28, "There is nobody to strike"},
                                                        {74, "Unreadable map: "},
                                                        {79, "Please start the game again"},
                                                        {119, "Entering {0}"},
                                                        {194, "Almost there"},
                                                        {195, "Loading the world"},
                                                        {196, "Loading its books"}};

}  // namespace

bool SpeaksChinese() {
    return SystemLanguage().starts_with("zh");
}

std::string BuiltInTexts() {
    std::map<int, const char*> texts(std::begin(builtInTexts), std::end(builtInTexts));
    if (!SpeaksChinese())
        for (auto [key, text] : englishTexts) texts[key] = text;
    boost::json::array keys, values;
    for (auto [key, text] : texts) {
        keys.emplace_back(key);
        values.emplace_back(text);
    }
    return WriteJson(boost::json::value{{"intKeys", keys}, {"stringValues", values}});
}

}  // namespace client
