// Stories hide everybody for a while, or show those who belong to the player. What scripts say to the EntityCullManager
// about everybody counts again afterwards.
#pragma once

#include "client/entity/culling/EntityCullManager.h"
#include "engine/core/ClaimsByObject.h"

namespace client {

struct EntityBlock {
    bool isBlock = false, exceptPlayer = false;
    bool operator==(const EntityBlock&) const = default;
};

void ClaimBlock(Claim<EntityBlock>& claim, EntityCullManager& culling, const EntityBlock& block);
void ClaimRelatedVisible(Claim<std::optional<bool>>& claim, EntityCullManager& culling, bool isVisible);

}  // namespace client
