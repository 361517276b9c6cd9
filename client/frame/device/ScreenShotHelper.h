// Takes a screenshot for the scripts.
//
//     ScreenShotHelper::CaptureScreenshot([](bool success, const std::string& path) { ... });
//
// The callback is called after a second of game time at the earliest, and after about three if there is no file.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/Sequence.h"

namespace client {

class ScreenShotHelper {
public:
    using ResultCallback = Delegate<void(bool success, const std::string& path)>;
    static void CaptureScreenshot(ResultCallback callback) { RunSequence(Capture(1, 3, std::move(callback))); }
    BOOST_DESCRIBE_CLASS(ScreenShotHelper, (), (CaptureScreenshot), (), ())

private:
    static Sequence Capture(float interval, float checkTime, ResultCallback resultCallback);
};

}  // namespace client
