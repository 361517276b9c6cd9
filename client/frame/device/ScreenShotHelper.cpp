#include "client/frame/device/ScreenShotHelper.h"

#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/platform/Platform.h"
#include "engine/render/Screenshot.h"

namespace client {

Sequence ScreenShotHelper::Capture(float interval, float checkTime, ResultCallback resultCallback) {
    const std::string path = JoinPath(Platform::persistentData, "screenShot.png");
    std::error_code oldStays;
    fs::remove(path, oldStays);  // otherwise an old file would count as the result
    engine::CaptureScreenshot(path);
    const double start = Time::realTime();
    for (;;) {
        co_await Seconds(interval);
        const bool exists = !oldStays && fs::exists(path);
        if (!exists && Time::realTime() - start <= checkTime) continue;
        resultCallback(exists, path);
        co_return;
    }
}

}  // namespace client
