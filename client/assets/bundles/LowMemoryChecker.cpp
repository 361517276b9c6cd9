// Releases unused pooled copies and unreferenced assets when the device has less free memory than `lowMemoryValue`.
#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/frame/config/CSTRING.h"
#include "engine/text/Format.h"

namespace client {

void LowMemoryChecker::StartLowMemoryChecker() {
    check_.Stop();
    check_ = StartSequence(Check());
}

Sequence LowMemoryChecker::Check() {
    for (float wait = normalCheckInterval;; wait = CheckSystemMemory()) co_await Seconds(wait);
}

float LowMemoryChecker::CheckSystemMemory() {
    const float remain = AssetClearController::GetSystemRemainMemory();
    ReleaseAssetController::ToastLog(FormatText(CSTRING::GET_CN(BuiltInText::FreeMemory), remain));
    if (remain <= 0 || remain >= lowMemoryValue) return normalCheckInterval;
    AssetClearController::ClearAssetImmediate(cullCountInPool, cullSelf, cullSelfPoolNames);
    return checkIntervalInClearAfter;
}

}  // namespace client
