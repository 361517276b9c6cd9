#include "tools/packing/FlightSource.h"

#include <gtest/gtest.h>

#include "client/effects/flight/EffectBallistics.h"

namespace packing {
namespace {

TEST(FlightSourceTest, ClientReadsConvertedFlights) {
    PackedAsset arc{"arc", "flight", "arc.flight.json", {}, {}};
    arc.bytes = engine::ToBytes(
        R"({"PathType": "Link", "ExtraFlag": 3, "Paths": [{"Points": [{}, {"offset": [0, 1.5, 0], "weight": 0.5}]}]})");
    ConvertFlight(arc, arc.file);
    EXPECT_EQ(arc.file, "arc.bytes");
    const auto flight = client::EffectBallisticsConfig::Load(arc.bytes);
    EXPECT_EQ(flight.PathType, client::ePathType::Link);
    EXPECT_TRUE(flight.addMassYOffsetToSrc() && flight.addMassYOffsetToDst());
    EXPECT_EQ(flight.Path(0).Points.at(1).offset.y, 1.5f);
}

}  // namespace
}  // namespace packing
