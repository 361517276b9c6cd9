// Where trains stop in a map.
//
//     if (TrainStation* station = center.FindTrainStation(12)) station->BuyTicket(0)->GetOn(hero);
#pragma once

#include "client/entity/trains/Train.h"

namespace client {

class TrainStation : public Component {
public:
    int TrainStationID = 0;  // the number of its teleport point
    Ref<Train> train;        // found below it when the map doesn't say

    Train* BuyTicket(int classid) {
        if (!train) train = sceneObject().GetComponentInChildren<Train>(true);
        return train.get();
    }
    BOOST_DESCRIBE_CLASS(TrainStation, (Component), (train, TrainStationID), (), ())
};

class TrainsServerCenter : public Component {
public:
    std::vector<Ref<TrainStation>> _trainsStations;

    static TrainsServerCenter* OfMap();  // none where no train goes

    TrainStation* FindTrainStation(int stationID) const {
        for (const Ref<TrainStation>& each : _trainsStations)
            if (each && each->TrainStationID == stationID) return each.get();
        return nullptr;
    }
    BOOST_DESCRIBE_CLASS(TrainsServerCenter, (Component), (_trainsStations), (), ())
};

}  // namespace client
