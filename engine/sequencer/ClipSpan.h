// When a clip is active, and with which weight.
#pragma once

#include "engine/sequencer/CutScene.h"

namespace engine {

class ClipSpan {
public:
    // Returns the spans of a track's clips, which fade into each other where they overlap.
    static std::vector<ClipSpan> Of(const std::vector<CutSceneClip>& clips);

    struct Moment {
        bool inside = false, held = false;
        float weight = 0;  // above 0 whenever `inside` is set
    };
    // Returns the clip's state at this time of the cut-scene. `atEnd` means that the cut-scene stays at its last
    // moment; clips that end there then stay active.
    Moment At(double time, bool atEnd) const;
    float WeightAt(double time) const;
    double end() const { return end_; }

private:
    double start_ = 0, end_ = 0;
    double from_ = 0, to_ = 0;    // start and end, extended by the times for which the clip is held before and after
    double rise_ = 0, fall_ = 0;  // length of the fades, in seconds
};

}  // namespace engine
