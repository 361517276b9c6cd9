// Lets cut-scenes hide all creatures for a while, or show those that belong to the local player. Afterwards, whatever
// scripts have set at the EntityCullManager applies again.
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
