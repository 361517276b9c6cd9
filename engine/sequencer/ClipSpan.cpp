/*
 * Turns a track's clip data into the times at which each clip is active and the weight it then
 * has. Of compares each clip with the others to fix its fades and held stretches. At and WeightAt
 * answer from these stored numbers alone, so spans must be computed again when the clips change.
 */
#include "engine/sequencer/ClipSpan.h"

namespace engine {

std::vector<ClipSpan> ClipSpan::Of(const std::vector<CutSceneClip>& clips) {
    constexpr double forever = std::numeric_limits<double>::infinity();
    std::vector<ClipSpan> spans(clips.size());
    for (size_t i = 0; i < clips.size(); ++i) {
        const CutSceneClip& clip = clips[i];
        ClipSpan& span = spans[i];
        span.start_ = clip.start;
        span.end_ = clip.end();
        span.rise_ = clip.holdBefore ? 0 : clip.easeIn;
        span.fall_ = clip.holdAfter ? 0 : clip.easeOut;
        double next = forever, last = -forever;
        bool lastHolds = false;
        for (size_t k = 0; k < clips.size(); ++k) {
            const CutSceneClip& other = clips[k];
            if (k == i) continue;
            // Equal starts are ordered by index, so of two clips exactly one counts as the later.
            // Clips at 0–5 and 3–8 both get a fade of 2 seconds: the first falls over 3–5 while
            // the second rises.
            const bool later = std::pair(other.start, k) > std::pair(clip.start, i);
            if (later && other.start < clip.end() && other.end() >= clip.end()) span.fall_ = clip.end() - other.start;
            if (!later && clip.start < other.end() && clip.end() >= other.end()) span.rise_ = other.end() - clip.start;
            if (later && other.start >= clip.end()) next = std::min(next, other.start);
            if (!later && other.end() <= clip.start && other.end() > last) {
                last = other.end();
                lastHolds = other.holdAfter;
            }
        }
        // In a gap, the previous clip's holdAfter wins over this clip's holdBefore, so the two
        // aren't both active there.
        span.from_ = clip.holdBefore && !lastHolds ? last : span.start_;
        span.to_ = clip.holdAfter ? next : span.end_;
    }
    return spans;
}

ClipSpan::Moment ClipSpan::At(double time, bool atEnd) const {
    constexpr double same = 1e-6;  // tolerance for rounding errors in the clip's end, which is start + duration
    if (atEnd && time > start_ && std::fabs(time - end_) < same) return {true, true, WeightAt(end_)};
    if (time >= start_ && time < end_) return {true, false, WeightAt(time)};
    if ((time >= from_ && time < start_) || (time >= end_ && time < to_)) return {true, true, 1};
    return {};
}

float ClipSpan::WeightAt(double time) const {
    constexpr double least = 1e-6;  // an active clip has a weight above 0, even at the first moment of a fade
    // On a clip at 0–10 with a rise of 2 and a fall of 4, time 1 gives 0.5 and time 9 gives 0.25.
    const double rise = rise_ > 0 ? (time - start_) / rise_ : 1, fall = fall_ > 0 ? (end_ - time) / fall_ : 1;
    return float(std::clamp(std::min(rise, fall), least, 1.0));
}

}  // namespace engine
