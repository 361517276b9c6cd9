// Lets cut-scenes hide all creatures for a while, and show or hide those that belong to the local player. Afterwards,
// the settings that scripts have made in the EntityCullManager apply again.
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
