#pragma once

namespace client {

void RegisterActorStageTypes();

// For them, to whoever asks.
void OfferStage();

}  // namespace client
