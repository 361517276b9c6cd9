#include "client/scene/loading/MapLoadProgress.h"

#include "client/files/BriskJsonConfig.h"
#include "client/frame/MsgDispatcher.h"
#include "client/scene/loading/KilnSceneLoader.h"
#include "engine/core/Time.h"

namespace client {

std::vector<LoadItemInfo> MapLoadProgress::UsualStages() {
    using enum LoadProgressStage;
    constexpr struct {
        LoadProgressStage stage;
        float percent, seconds;  // progress at the end of the stage, and its duration as measured on a phone
    } stages[] = {{LoadConfig, 3, 0.2f},     {LoadSceneAssetBundle, 20, 2}, {LoadScene, 60, 3},
                  {LoadMapObject, 66, 0.3f}, {LoadEffect, 72, 0.3f},        {LoadTriggers, 76, 0.2f},
                  {LoadSounds, 80, 0.2f},    {InitR4OSettings, 95, 1.5f},   {AfterLoadGC, 100, 0.5f}};
    std::vector<LoadItemInfo> usual;
    for (auto [stage, percent, seconds] : stages)
        usual.push_back(
            {.stage = stage, .end = percent, .guessLoadTime = seconds, .followsSceneLoad = stage == LoadScene});
    return usual;
}

void MapLoadProgress::StartLoad() {
    if (const BriskJsonConfig* config = BriskJsonConfig::Instance()) m_StateList = config->loadingStages();
    isMapLoading_ = true;
    m_LoadItemInfo.reset();
    reached_ = -1;
    shown_ = 0;
}

void MapLoadProgress::SetStage(LoadProgressStage stage) {
    if (isMapLoading_ ? int(stage) <= reached_ : m_StateList.empty()) return;
    reached_ = int(stage);
    if (!isMapLoading_) shown_ = 0;
    m_TimePassed = 0;
    m_LoadItemInfo.reset();
    if (size_t(stage) < m_StateList.size()) m_LoadItemInfo = m_StateList[size_t(stage)];
}

void MapLoadProgress::FinishLoad() {
    isMapLoading_ = false;
    m_LoadItemInfo.reset();
}

void MapLoadProgress::FinishSceneLoad() {
    if (!isMapLoading_) m_LoadItemInfo.reset();
}

float MapLoadProgress::Share() const {
    const LoadItemInfo& stage = *m_LoadItemInfo;
    float share = stage.guessLoadTime > 0 ? m_TimePassed / stage.guessLoadTime : 1;
    const KilnSceneLoader* loader = KilnSceneLoader::Instance();
    if (stage.followsSceneLoad && loader) share = std::max(share, loader->loadProgress());
    return Clamp01(share);
}

void MapLoadProgress::Update() {
    if (!m_LoadItemInfo) return;
    const LoadItemInfo& stage = *m_LoadItemInfo;
    const float value = Lerp(stage.start, stage.end, Share());
    if (NearlyEqual(value, stage.end)) return m_LoadItemInfo.reset();
    m_TimePassed += Time::delta();
    if (value < shown_) return;
    shown_ = value;
    const char* name = boost::describe::enum_to_string(LoadProgressStage(reached_), "");
    MsgDispatcher::SendMessage(GlobalEventType::EVT_MAP_LOADING, {value / 100, std::string(name)});
}

}  // namespace client
