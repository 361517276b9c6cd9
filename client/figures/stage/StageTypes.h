#pragma once

namespace client {

void RegisterActorStageTypes();

// Makes UIActorScene, the 3D stage for character previews, and its lights available to Lua scripts.
void OfferStage();

}  // namespace client
