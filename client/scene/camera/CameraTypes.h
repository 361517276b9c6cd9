#pragma once

namespace client {

void RegisterSceneCameraTypes();

}  // namespace client
