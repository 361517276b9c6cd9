#include "engine/sequencer/CutScene.h"

namespace engine {

static void Collect(const std::vector<Strong<CutSceneTrack>>& tracks, std::vector<CutSceneTrack*>& all) {
    for (const Strong<CutSceneTrack>& track : tracks) {
        if (!track) continue;
        all.push_back(track.get());
        Collect(track->tracks, all);
    }
}

std::vector<CutSceneTrack*> CutScene::outputs() const {
    std::vector<CutSceneTrack*> all;
    Collect(tracks, all);
    return all;
}

double CutScene::length() const {
    if (duration > 0) return duration;
    double end = 0;
    for (CutSceneTrack* track : outputs())
        for (const CutSceneClip& clip : track->clips) end = std::max(end, clip.end());
    return end;
}

}  // namespace engine
