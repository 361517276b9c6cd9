#include "engine/render/Screenshot.h"

#include "engine/core/Log.h"
#include "engine/core/Sequence.h"
#include "engine/files/Files.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/platform/Platform.h"
#include "engine/render/Image.h"
#include "engine/render/Render.h"

namespace engine {
namespace {

Sequence Capture(fs::path file) {
    co_await EndOfFrame();
    Image picture = Render::screen().Read();
    ThreadPool::Shared().Start([picture = std::move(picture), file](const Job&) {
        try {
            WriteAtomically(file, EncodePng(picture));
        } catch (const std::exception& e) {
            LogException(e, "screenshot");
        }
    });
}

}  // namespace

void CaptureScreenshot(const std::string& file) {
    fs::path path = file;
    RunSequence(Capture(path.has_parent_path() ? path : fs::path(Platform::persistentData) / path));
}

}  // namespace engine
