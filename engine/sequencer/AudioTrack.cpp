#include "engine/sequencer/AudioTrack.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/sequencer/CutSceneGraph.h"
#include "engine/sequencer/Director.h"

namespace engine {

float TimelineExtensions::audioSoundVolume = 1;

namespace {

// Each clip has an audio source of its own beside the bound one, so that two clips can be heard at once.
class Sound : public ClipBehaviour {
public:
    Strong<AudioClip> clip;
    bool loop = false;
    float volume = 1, unboundVolume = 1;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override {
        SceneObject* object = bound ? PartOf<SceneObject>(bound) : &node.director->sceneObject();
        if (!object || !clip || !frame.played) return;
        source_ = PartOf<AudioSource>(bound);
        voice_ = &object->AddComponent<AudioSource>([&](AudioSource& made) {
            made.playOnAwake = false;
            made.loop = loop;
            if (!source_) return;
            made.spatial = source_->spatial;
            made.minDistance = source_->minDistance;
            made.maxDistance = source_->maxDistance;
            made.priority = source_->priority;
        });
        Tune(frame);
        voice_->SetClip(clip);
        voice_->Play();
        voice_->SetTime(float(node.time));
        expected_ = node.time;
    }
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object*) override {
        constexpr double jump = 0.05;
        expected_ += frame.step * frame.speed;
        if (voice_ && !node.held && std::fabs(node.time - expected_) > jump)
            voice_->SetTime(float(expected_ = node.time));
        if (voice_) Tune(frame);
    }
    void OnGraphStop(ClipNode&, const CutSceneFrame&, Object*) override {
        if (voice_) voice_->Pause();
    }
    void OnGraphStart(ClipNode&, const CutSceneFrame&, Object*) override {
        if (voice_) voice_->UnPause();
    }
    void OnLeave(ClipNode&, const CutSceneFrame&, Object*) override { Silence(); }
    void OnDestroy(ClipNode&, const CutSceneFrame&, Object*) override { Silence(); }

private:
    void Tune(const CutSceneFrame& frame) {
        voice_->volume = (source_ ? source_->volume : unboundVolume) * volume * frame.weight;
        const float pace = PaceOf(frame);
        voice_->pitch = (source_ ? source_->pitch : 1) * frame.speed * pace;
        pace > 0 ? voice_->UnPause() : voice_->Pause();
        voice_->mute = source_ && source_->mute;
        voice_->groupMute = source_ && source_->groupMute;
    }
    // Returns how fast the cut-scene's time runs compared with real time, in which sounds play.
    static float PaceOf(const CutSceneFrame& frame) {
        const float passed = Time::unscaledDelta();
        return frame.played && !frame.first && passed > 0 ? float(frame.step) / passed : 1;
    }
    void Silence() {
        if (voice_) DestroyImmediate(*voice_);
    }

    Ref<AudioSource> source_, voice_;
    double expected_ = 0;
};

}  // namespace

std::shared_ptr<ClipBehaviour> AudioTrackClip::CreateBehaviour(CutSceneGraph&) {
    auto sound = std::make_shared<Sound>();
    sound->clip = clip;
    sound->loop = loop;
    sound->volume = volume;
    sound->unboundVolume = TimelineExtensions::audioSoundVolume;
    return sound;
}

std::shared_ptr<ClipBehaviour> AudioTrack::CreateTrackMixer(CutSceneGraph& graph, SceneObject&, int) {
    if (auto* source = PartOf<AudioSource>(graph.director()->GetBinding(*this)))
        source->volume = TimelineExtensions::audioSoundVolume;
    return nullptr;
}

}  // namespace engine
