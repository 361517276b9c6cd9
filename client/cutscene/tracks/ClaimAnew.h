// Renews a clip's claim so that it becomes the latest one. Clips call this whenever they begin, also in the next loop.
// The previous claim is released after the new one has been made, so that the value doesn't flicker:
//
//     ClaimAnew(depth_, [&](auto& claim) { claim.Set(*camera, depth); });
#pragma once

#include <utility>

namespace client {

template <class Claim>
void ClaimAnew(Claim& held, auto&& claim) {
    Claim anew;
    claim(anew);
    held = std::move(anew);
}

}  // namespace client
