// Stories hide or show a part of a body for a while. What others say to HideBodyPart meanwhile counts afterwards.
#pragma once

#include "client/entity/creature/CreatureAppearance.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

void ClaimBodyPart(Claim<bool>& claim, CreatureAppearance& creature, eBodyParts part, bool hide);

}  // namespace client
