// When a clip is in, and how strongly.
#pragma once

#include "engine/sequencer/CutScene.h"

namespace engine {

class ClipSpan {
public:
    // Of a track's clips, which fade into each other where they overlap.
    static std::vector<ClipSpan> Of(const std::vector<CutSceneClip>& clips);

    struct Moment {
        bool inside = false, held = false;
        float weight = 0;  // above 0 inside
    };
    // `atEnd`: the cut-scene keeps its last moment, and with it the clips that end there.
    Moment At(double time, bool atEnd) const;
    float WeightAt(double time) const;
    double end() const { return end_; }

private:
    double start_ = 0, end_ = 0;
    double from_ = 0, to_ = 0;    // with what is held before and after
    double rise_ = 0, fall_ = 0;  // seconds
};

}  // namespace engine
