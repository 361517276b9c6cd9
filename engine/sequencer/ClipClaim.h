#pragma once

#include "engine/core/ClaimsByObject.h"

namespace engine {

// A claim that ends with the play. Behaviours and settings are copied from their templates; a copy has claimed nothing.
template <class T>
struct ClipClaim : Claim<T> {
    ClipClaim() = default;
    ClipClaim(const ClipClaim&) : Claim<T>() {}
    ClipClaim& operator=(const ClipClaim&) = delete;
};

}  // namespace engine
