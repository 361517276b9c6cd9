#include "client/entity/trains/TrainStation.h"

#include "client/scene/live/MapManager.h"

namespace client {

TrainsServerCenter* TrainsServerCenter::OfMap() {
    const Component* named = MapManager::hasInstance() ? MapManager::Instance().GetTrainsServerCenter() : nullptr;
    return named ? named->GetComponent<TrainsServerCenter>() : nullptr;  // a map may only name its object
}

}  // namespace client
