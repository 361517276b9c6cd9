// Describes an effect: a row of the effect table, or an effect that plays permanently on a part of a model.
#pragma once

#include "client/tables/BuffEffectTables.h"

namespace client {

// The levels of detail at which an effect is shown.
enum class LODFlagMask : uint8_t { LOD0 = 1, LOD1 = 2, LOD2 = 4, LOD3 = 8, All = 15 };
BOOST_DESCRIBE_ENUM(LODFlagMask, LOD0, LOD1, LOD2, LOD3, All)

struct EffectInfo : effectconfig {
    LODFlagMask LODFlag = LODFlagMask::All;
    // LODFlag isn't listed here, because the effect table has no column for it.
    BOOST_DESCRIBE_CLASS(EffectInfo, (effectconfig), (), (), ())
};

}  // namespace client
