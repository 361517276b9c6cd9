/*
 * Overrides the anti-aliasing of the current quality level with a configured value when the switch
 * is on.
 */
#include "client/frame/config/ApplicationDefines.h"

#include "engine/render/Quality.h"

namespace client {

void ApplicationDefines::ApplyAutoAntiAliasingFromGPU() {
    if (autoAntiAliasingFromGPU) Quality::current().antiAliasing = autoAntiAliasingFromGPUValue;
}

}  // namespace client
