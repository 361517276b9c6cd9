// Shows frame times in a corner of the screen: off, a line, or a graph of the last frames.
#pragma once

#include "client/Common.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class PerformanceOverlay : public ImmediateDrawer {
public:
    enum class Mode { Off, Line, Graph };

    // Switches to the next mode. The overlay is created on first use.
    static void ToggleMode();
    static Mode mode() { return mode_; }

    void OnGUI() override;

    BOOST_DESCRIBE_CLASS(PerformanceOverlay, (ImmediateDrawer), (), (), ())

private:
    static constexpr size_t frames = 120;
    static inline Mode mode_ = Mode::Off;
    static inline Ref<PerformanceOverlay> instance_;
    std::deque<float> milliseconds_;  // frame times, oldest first
};

}  // namespace client
