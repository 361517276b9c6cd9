#pragma once

namespace client {

void RegisterActorStageTypes();

// Binds the preview set and its parts to the Lua scripts.
void OfferStage();

}  // namespace client
