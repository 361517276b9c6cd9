// Moves the progress bar of the loading screen. Within a stage it follows the expected duration, or the real progress
// if that is further. Sends EVT_MAP_LOADING with the progress, 0 to 1, and the stage's name.
//
//     MapLoadProgress::Instance().StartLoad();
//     MapLoadProgress::Instance().SetStage(LoadProgressStage::LoadConfig);
//
// During a load the progress never decreases. The stages come from `BriskJsonConfig`; without it no events are sent.
#pragma once

#include "client/files/LoadItemInfo.h"
#include "client/frame/base/Singleton.h"

namespace client {

class MapLoadProgress : public SingletonBehaviour<MapLoadProgress> {
public:
    // The default stages, with the progress at the end of each and its expected duration.
    static std::vector<LoadItemInfo> UsualStages();

    void StartLoad();
    // Begins a stage. Ignores stages before the current one, which occur again when a map loads its child scenes.
    void SetStage(LoadProgressStage stage);
    void FinishLoad();
    // Called after any scene has been loaded. Ends the current stage, unless a whole map is being loaded.
    void FinishSceneLoad();

    void Update() override;

    BOOST_DESCRIBE_CLASS(MapLoadProgress, (Component), (), (), ())

private:
    float Share() const;

    std::vector<LoadItemInfo> m_StateList;
    std::optional<LoadItemInfo> m_LoadItemInfo;  // the current stage
    float m_TimePassed = 0, shown_ = 0;
    int reached_ = -1;
    bool isMapLoading_ = false;
};

}  // namespace client
