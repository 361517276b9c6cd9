#pragma once

namespace client {

// Makes the steps known to graph files, by their kinds.
void RegisterSteps();
void RegisterStepTypes();

}  // namespace client
