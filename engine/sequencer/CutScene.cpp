#include "engine/sequencer/CutScene.h"

#include "engine/core/Lists.h"

namespace engine {

// Appends the tracks and all tracks below them, each only once, since tracks of different files may contain each other.
static void Collect(const std::vector<Strong<CutSceneTrack>>& tracks, bool playedOnly,
                    std::vector<CutSceneTrack*>& all) {
    for (const Strong<CutSceneTrack>& track : tracks) {
        if (!track || (playedOnly && track->muted) || Contains(all, track.get())) continue;
        all.push_back(track.get());
        if (!playedOnly || track->playsSubTracks()) Collect(track->tracks, playedOnly, all);
    }
}

std::vector<CutSceneTrack*> CutScene::outputs() const {
    std::vector<CutSceneTrack*> all;
    Collect(tracks, false, all);
    return all;
}

std::vector<CutSceneTrack*> CutScene::played() const {
    std::vector<CutSceneTrack*> all;
    Collect(tracks, true, all);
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
