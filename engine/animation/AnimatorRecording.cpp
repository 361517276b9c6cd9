// Records what an animator has played, to show it again: states, times and parameters, but no poses.
#include "engine/animation/Animator.h"

namespace engine {

struct Animator::Recording {
    struct Moment {
        double time;
        std::vector<LayerRun> layers;
        std::vector<double> values;
        double mixTime;
    };
    RecorderMode mode = RecorderMode::Record;
    std::deque<Moment> moments;
    size_t most = 0;  // the largest number of moments; 0: no limit
    // seconds since the recording began: of the latest moment, or during playback of the moment that is shown
    double time = 0;
};

RecorderMode Animator::recorderMode() const {
    return recording_ ? recording_->mode : RecorderMode::Offline;
}
float Animator::recorderStartTime() const {
    return recording_ && !recording_->moments.empty() ? float(recording_->moments.front().time) : -1;
}
float Animator::recorderStopTime() const {
    return recording_ && !recording_->moments.empty() ? float(recording_->moments.back().time) : -1;
}
float Animator::playbackTime() const {
    return recorderMode() == RecorderMode::Playback ? float(recording_->time) : -1;
}

void Animator::StartRecording(int frames) {
    recording_ = std::make_shared<Recording>();
    recording_->most = size_t(std::max(0, frames));
}

void Animator::StopRecording() {
    if (recorderMode() == RecorderMode::Record) recording_->mode = RecorderMode::Offline;
}

void Animator::StartPlayback() {
    if (!recording_ || recording_->moments.empty()) return;
    recording_->mode = RecorderMode::Playback;
    recording_->time = recording_->moments.front().time;
}

void Animator::StopPlayback() {
    if (recorderMode() == RecorderMode::Playback) recording_->mode = RecorderMode::Offline;
}

void Animator::SetPlaybackTime(float time) {
    if (recorderMode() == RecorderMode::Playback && !std::isnan(time))
        recording_->time = std::clamp(double(time), recording_->moments.front().time, recording_->moments.back().time);
}

void Animator::KeepMoment(float seconds) {
    if (recorderMode() != RecorderMode::Record) return;
    std::deque<Recording::Moment>& moments = recording_->moments;
    if (!moments.empty()) recording_->time += double(seconds);
    moments.push_back({recording_->time, layers_, values_, mixTime_});
    if (recording_->most > 0 && moments.size() > recording_->most) moments.pop_front();
}

// Shows the last recorded moment before the playback time, advanced by the time since then.
void Animator::ShowMoment() {
    const std::deque<Recording::Moment>& moments = recording_->moments;
    auto next = std::upper_bound(moments.begin(), moments.end(), recording_->time,
                                 [](double time, const Recording::Moment& moment) { return time < moment.time; });
    const Recording::Moment& moment = next == moments.begin() ? *next : *(next - 1);
    layers_ = moment.layers;
    values_ = moment.values;
    mixTime_ = moment.mixTime;
    const double since = (recording_->time - moment.time) * double(speed);
    for (int i = 0; i < layerCount(); ++i) {
        LayerRun& run = layers_[size_t(i)];
        for (Playing* playing : {&run.current, &run.next}) {
            if (playing->state < 0) continue;
            const AnimatorState& state = *Flat(i).states[size_t(playing->state)].data;
            playing->time += since * double(SpeedOf(state) / LengthOf(state));
        }
        run.blend += float(since);
        AddLayer(i);
    }
    AddMixed();
}

}  // namespace engine
