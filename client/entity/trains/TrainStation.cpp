#include "client/entity/trains/TrainStation.h"

#include "client/scene/live/MapManager.h"

namespace client {

TrainsServerCenter* TrainsServerCenter::OfMap() {
    return MapManager::hasInstance() ? dynamic_cast<TrainsServerCenter*>(MapManager::Instance().GetTrainsServerCenter())
                                     : nullptr;
}

}  // namespace client
