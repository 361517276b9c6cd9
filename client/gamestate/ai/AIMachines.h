// Whose minds have which machines.
#pragma once

namespace client {

void ProvideAIMachines();

}  // namespace client
