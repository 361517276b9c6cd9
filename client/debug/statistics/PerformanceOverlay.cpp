#include "client/debug/statistics/PerformanceOverlay.h"

#include <numeric>

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/render/Render.h"

namespace client {

void PerformanceOverlay::ToggleMode() {
    mode_ = Mode((int(mode_) + 1) % 3);
    if (!instance_ && mode_ != Mode::Off) {
        SceneObject& object = SceneObject::Create("[Runtime]PerformanceOverlay");
        object.KeepAcrossScenes();
        instance_ = &object.AddComponent<PerformanceOverlay>();
    }
    if (instance_) instance_->SetEnabled(mode_ != Mode::Off);
}

void PerformanceOverlay::OnGUI() {
    milliseconds_.push_back(Time::unscaledDelta() * 1000);
    if (milliseconds_.size() > frames) milliseconds_.pop_front();
    const float average =
        std::accumulate(milliseconds_.begin(), milliseconds_.end(), 0.0f) / float(milliseconds_.size());
    const float longest = *std::max_element(milliseconds_.begin(), milliseconds_.end());
    const auto height = float(Render::screenHeight());
    // The overlay is enlarged on screens with high resolution.
    const float zoom = std::max(1.0f, height / 720), bottom = height / zoom;
    Zoom(zoom);
    Box(fmt::format("{:.0f} fps  {:.1f} ms  max {:.1f}", average > 0 ? 1000 / average : 0, average, longest),
        Rect{8, bottom - 36, 260, 28});
    if (mode_ != Mode::Graph) return;
    float x = 8;
    for (float each : milliseconds_) {
        const float length = std::min(each, 100.0f);
        color = each > 34 ? Color::red : each > 17 ? Color::yellow : Color::green;
        Picture(nullptr, Rect{x, bottom - 40 - length, 2, length});
        x += 2;
    }
}

}  // namespace client
