// Gives the local player and pets their AI state machines.
#pragma once

namespace client {

void ProvideAIMachines();

}  // namespace client
