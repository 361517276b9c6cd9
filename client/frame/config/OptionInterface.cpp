/*
 * Extends the list of entity types without repeating any, and turns a body's radius into a ring
 * scale.
 */
#include "client/frame/config/OptionInterface.h"

namespace client {

void OptionInterface::SetEntityTypeSupportMPBar(const std::vector<int>& input) {
    for (int type : input)
        if (!IsEntityTypeSupportMPBar(type)) mEntityTypeSupportMPBar.push_back(type);
}

float OptionInterface::GetShadowScale(float radius) {
    const float least = Selection_Shadow_MinRadius, most = Selection_Shadow_MaxRadius;
    // With bounds 2 and 8, radius 5 gives 2.5 and radius 20 gives 4. The bounds are checked first
    // because `std::clamp` needs them in order.
    return least > 0 && least <= most ? std::clamp(radius, least, most) / least : 1;
}

}  // namespace client
