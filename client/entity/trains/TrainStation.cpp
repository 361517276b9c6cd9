#include "client/entity/trains/TrainStation.h"

#include "client/scene/live/MapManager.h"

namespace client {

TrainsServerCenter* TrainsServerCenter::OfMap() {
    const Component* named = MapManager::hasInstance() ? MapManager::Instance().GetTrainsServerCenter() : nullptr;
    return named ? named->GetComponent<TrainsServerCenter>() : nullptr;  // the map's object may lack the component
}

}  // namespace client
