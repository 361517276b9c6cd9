// Stories hide or show a part of a body for a while, and who rides has no weapon in his hands. What others say to
// HideBodyPart meanwhile counts afterwards.
#pragma once

#include "client/entity/creature/CreatureBody.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

void ClaimBodyPart(Claim<bool>& claim, CreatureBody& creature, eBodyParts part, bool hide);

}  // namespace client
