#pragma once

namespace client {

// Makes the steps known to graph files, by their kinds.
void RegisterStepTypes();

}  // namespace client
