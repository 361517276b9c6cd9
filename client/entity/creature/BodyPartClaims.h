// Stories hide or show a part of a body for a while. What others say to HideBodyPart meanwhile counts afterwards.
#pragma once

#include "client/entity/creature/CreatureBody.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

void ClaimBodyPart(Claim<bool>& claim, CreatureBody& creature, eBodyParts part, bool hide);

}  // namespace client
