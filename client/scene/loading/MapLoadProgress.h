// Moves the bar of the loading screen: within each stage's share by the time that it is expected to take, or with its
// real progress where that is further. Listeners of EVT_MAP_LOADING get the share, 0 to 1, and the stage's name.
//
//     MapLoadProgress::Instance().StartLoad();
//     MapLoadProgress::Instance().SetStage(LoadProgressStage::LoadConfig);
//
// The bar of one load only moves on. Shares and times come from `BriskJsonConfig`; without it nothing is told.
#pragma once

#include "client/files/LoadItemInfo.h"
#include "client/frame/base/Singleton.h"

namespace client {

class MapLoadProgress : public SingletonBehaviour<MapLoadProgress> {
public:
    // How far the bar is after each stage, and how long that takes, where a scene sets nothing else.
    static std::vector<LoadItemInfo> UsualStages();

    void StartLoad();
    // Going back, as for the scenes that belong to a map, changes nothing.
    void SetStage(LoadProgressStage stage);
    void FinishLoad();
    // Of a scene that was loaded by itself; while a map loads, that goes on.
    void FinishSceneLoad();

    void Update() override;

    BOOST_DESCRIBE_CLASS(MapLoadProgress, (Component), (), (), ())

private:
    float Share() const;

    std::vector<LoadItemInfo> m_StateList;
    std::optional<LoadItemInfo> m_LoadItemInfo;  // the present stage
    float m_TimePassed = 0, shown_ = 0;
    int reached_ = -1;
    bool isMapLoading_ = false;
};

}  // namespace client
