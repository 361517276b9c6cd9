// Claims whether a part of a creature's model is hidden. Cut-scenes claim it to hide or show a part for a while, and
// riding claims it to hide the weapons. What HideBodyPart sets meanwhile takes effect when the claim is released.
#pragma once

#include "client/entity/creature/CreatureBody.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

void ClaimBodyPart(Claim<bool>& claim, CreatureBody& creature, eBodyParts part, bool hide);

}  // namespace client
