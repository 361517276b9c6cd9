// Converts the flight paths of effects (client/effects/flight/EffectBallistics.h), which are written as JSON. The file
// "arc.flight.json" becomes the text "arc", and belongs in "ballistics.ab":
//
//     {"Paths": [{"PathType": 1, "Points": [{}, {"offset": [0, 1.4, 0], "weight": 0.5}, {}]}]}  an arc
//     {"PathType": "Link", "ExtraFlag": 3, "Paths": [{}]}                                       a beam at chest height
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

// Converts the asset if it is a flight path. Leaves all others unchanged.
void ConvertFlight(PackedAsset& asset, const std::string& source);

}  // namespace packing
