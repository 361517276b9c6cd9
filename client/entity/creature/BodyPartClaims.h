// Hides or shows a part of a creature's model until the claim is released. Cut-scenes use this for all parts, riding
// hides the weapons with it. What HideBodyPart sets meanwhile takes effect when the claim is released.
#pragma once

#include "client/entity/creature/CreatureBody.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

void ClaimBodyPart(Claim<bool>& claim, CreatureBody& creature, eBodyParts part, bool hide);

}  // namespace client
