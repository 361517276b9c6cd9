#pragma once

namespace client {

// Registers all steps, so that graph files can use them.
void RegisterStepTypes();

}  // namespace client
