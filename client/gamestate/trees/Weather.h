// A task of behaviour trees that switches the map's thunder on or off. The first such task loads the thunder; all of
// them wait until it is loaded.
#pragma once

#include "client/assets/loaders/AssetLoader.h"
#include "client/render/weather/Thunderstorm.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class Weather : public Task {
public:
    bool bThunder = false;

    void Begin() override;
    TaskStatus Tick() override;

    BOOST_DESCRIBE_CLASS(Weather, (Task), (bThunder), (), ())

private:
    static void OnLoaded(Template* loaded, const AssetRefPtr& bundle);

    static inline bool isCreateThunder = false;  // whether the thunder is being loaded
};

}  // namespace client
