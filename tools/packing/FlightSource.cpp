#include "tools/packing/FlightSource.h"

#include "client/effects/flight/EffectBallistics.h"
#include "engine/core/Errors.h"
#include "engine/json/StrictRecords.h"

namespace packing {

void ConvertFlight(PackedAsset& asset, const std::string& source) {
    if (asset.kind != "flight") return;
    const auto flight = engine::ReadJsonStrictly<client::EffectBallisticsConfig>(engine::AsText(asset.bytes), source);
    if (flight.Paths.empty()) throw engine::FormatError(source + ": a flight needs at least one entry in \"Paths\"");
    asset.bytes = flight.Save();
    BecomeText(asset);
}

}  // namespace packing
