// A clip wants its value as the latest of all each time that it begins, also in the next round of a loop. What it held
// until then goes only afterwards, so that nothing flickers:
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
