// The stations of a map where trains start.
//
//     if (TrainStation* station = center.FindTrainStation(12)) station->BuyTicket(0)->GetOn(hero);
#pragma once

#include "client/entity/trains/Train.h"

namespace client {

class TrainStation : public Component {
public:
    int TrainStationID = 0;  // id of its teleport point
    Ref<Train> train;        // searched among the children if not set

    Train* BuyTicket(int classid) {
        if (!train) train = sceneObject().GetComponentInChildren<Train>(true);
        return train.get();
    }
    BOOST_DESCRIBE_CLASS(TrainStation, (Component), (train, TrainStationID), (), ())
};

class TrainsServerCenter : public Component {
public:
    std::vector<Ref<TrainStation>> _trainsStations;

    static TrainsServerCenter* OfMap();  // Returns the stations of the current map, or null if it has no trains.

    TrainStation* FindTrainStation(int stationID) const {
        for (const Ref<TrainStation>& each : _trainsStations)
            if (each && each->TrainStationID == stationID) return each.get();
        return nullptr;
    }
    BOOST_DESCRIBE_CLASS(TrainsServerCenter, (Component), (_trainsStations), (), ())
};

}  // namespace client
