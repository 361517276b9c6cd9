#include "client/entity/trains/TrainStation.h"

#include "client/scene/live/MapManager.h"

namespace client {

TrainsServerCenter* TrainsServerCenter::OfMap() {
    const Component* named = MapManager::hasInstance() ? MapManager::Instance().GetTrainsServerCenter() : nullptr;
    // the object that the map names may lack a TrainsServerCenter
    return named ? named->GetComponent<TrainsServerCenter>() : nullptr;
}

}  // namespace client
