#include "client/debug/statistics/StatisticsText.h"

#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetBundleWWWLoader.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/debug/statistics/MemoryStatistics.h"
#include "client/frame/config/AppDataModel.h"
#include "client/net/ConnectionState.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/Application.h"
#include "engine/ui/text/Text.h"

namespace client {

// Returns the count as text, coloured unless it is 0.
static std::string Marked(int count, const char* color) {
    return count >= 1 ? fmt::format("<color={}>{}</color>", color, count) : std::to_string(count);
}

void StatisticsText::ToggleActive() {
    sceneObject().SetActive(!sceneObject().activeSelf());
}

void StatisticsText::Update() {
    if (!m_Text) return;
    const uint32_t latency = ConnectionState::PingTime;
    sb = fmt::format("\t<color={}>ping:{}</color>\t",
                     latency > 200   ? "red"
                     : latency > 100 ? "yellow"
                                     : "green",
                     latency == 0 ? "n/a" : std::to_string(latency));
    if (WWWLoader::hasInstance())
        sb += fmt::format("download:{}\t", Marked(WWWLoader::Instance()->GetDownloadingCount(), "red"));
    if (AssetBundleCacheManager::hasInstance()) {
        const AssetBundleWWWLoader& loader = AssetBundleWWWLoader::Instance();
        sb += fmt::format("loadfile:{}/{}/{}\t", Marked(loader.GetWaitingForDownloadFinishCount(), "yellow"),
                          Marked(loader.GetLoadingCount(), "white"), Marked(loader.GetErrorLoadCount(), "red"));
    }
    MemoryStatistics::GetBriefMemoryStatistics(sb);
    sb += fmt::format("\tresVer:{}\ttargetFrameRate:{}", AppDataModel::GetResourceVersion(),
                      Application::targetFrameRate);
    m_Text->SetText(sb);
}

}  // namespace client
