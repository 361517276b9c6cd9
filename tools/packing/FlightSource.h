// How effects fly (client/effects/flight/EffectBallistics.h), written as JSON. The file "arc.flight.json" becomes the
// text "arc", and belongs into "ballistics.ab":
//
//     {"Paths": [{"PathType": 1, "Points": [{}, {"offset": [0, 1.4, 0], "weight": 0.5}, {}]}]}      over a hill
//     {"PathType": "Link", "ExtraFlag": 3, "Paths": [{}]}                                           a beam, breast-high
#pragma once

#include "tools/packing/PackedAsset.h"

namespace packing {

// Assets of other kinds stay as they are.
void ConvertFlight(PackedAsset& asset, const std::string& source);

}  // namespace packing
