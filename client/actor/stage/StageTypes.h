#pragma once

namespace client {

void RegisterStageTypes();

// For them, to whoever asks.
void OfferStage();

}  // namespace client
