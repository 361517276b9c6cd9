#include "engine/animation/Animation.h"

#include "engine/animation/ClipEvents.h"
#include "engine/core/Log.h"

namespace engine {

static std::vector<Ref<Animation>>& enabledOnes() {
    static auto* all = new std::vector<Ref<Animation>>;
    return *all;
}

AnimationClip* Animation::Find(const std::string& name) const {
    if (name.empty()) return clip ? clip.get() : clips.empty() ? nullptr : clips.front().get();
    if (clip && clip->name() == name) return clip.get();
    for (const Strong<AnimationClip>& each : clips)
        if (each && each->name() == name) return each.get();
    return nullptr;
}

bool Animation::Play(const std::string& name) {
    AnimationClip* found = Find(name);
    if (!found) return false;
    if (playing_.held() != found) times_.erase(playing_.held());
    playing_ = found;
    return true;
}

void Animation::Stop(const std::string& name) {
    if (!name.empty() && !IsPlaying(name)) return;
    times_.erase(playing_.held());
    playing_ = nullptr;
}

void Animation::Rewind(const std::string& name) {
    if (name.empty())
        times_.clear();
    else
        times_.erase(Find(name));
}

bool Animation::IsPlaying(const std::string& name) const {
    return playing_ && (name.empty() || playing_->name() == name);
}

void Animation::OnEnable() {
    enabledOnes().push_back(this);
    if (playAutomatically) Play();
}

void Animation::OnDisable() {
    std::erase(enabledOnes(), Ref<Animation>(this));
    if (!sceneObject().activeInHierarchy()) Stop();
}

void Animation::PoseIfNew() {
    if (playAutomatically && !sceneObject().activeInHierarchy()) Play();  // as OnEnable will do
    if (enabled() && playing_ && !times_.contains(playing_.held())) Step(0);
}

void Animation::Advance(float seconds, bool onlyNew) {
    for (const Ref<Animation>& each : std::vector(enabledOnes())) {
        if (!each || !each->playing_ || (onlyNew && each->times_.contains(each->playing_.held()))) continue;
        try {
            each->Step(seconds);
        } catch (const std::exception& e) {
            LogException(e, each ? each->Describe() : "an animation");
        }
    }
}

void Animation::Step(float seconds) {
    const Strong<AnimationClip> now = playing_;
    // A new clip gets a new ClipPose: bones that only the previous clip has moved thus stay where they are.
    if (now != posed_) {
        pose_ = ClipPose();
        pose_.Begin(transform());
        posed_ = now;
    }
    double& time = times_.try_emplace(now.get(), speed < 0 ? 1 : 0).first->second;
    const double last = time;
    time += double(seconds) * speed / std::max(now->length, 1e-3f);
    const bool ended = !now->loop && (speed < 0 ? time <= 0 : time >= 1);
    pose_.Add(*now, now->Moment(time), 1);
    const std::vector<AnimationEvent> events = EventsBetween(*now, last, time);
    if (ended) Stop();
    pose_.Sample();
    pose_.Write();
    // Events are sent last, since a receiver may play another clip or destroy this component.
    Ref<Animation> self = this;
    for (const AnimationEvent& event : events)
        if (self && activeAndEnabled())
            SendEvent(sceneObject(), event, [&] { return self && self->activeAndEnabled(); });
}

}  // namespace engine
