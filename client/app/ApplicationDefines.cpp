#include "client/app/ApplicationDefines.h"

#include "engine/platform/Application.h"

namespace client {

void ApplicationDefines::ApplyAutoAntiAliasingFromGPU() {
    if (autoAntiAliasingFromGPU) Application::antiAliasing = autoAntiAliasingFromGPUValue;
}

}  // namespace client
