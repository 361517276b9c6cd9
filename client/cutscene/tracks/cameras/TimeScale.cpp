#include "client/cutscene/tracks/cameras/TimeScale.h"

#include "engine/core/Time.h"

namespace client {
namespace {

class TimeScaleMixerBehaviour : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object*) override {
        float scale = 0, rest = 1;
        for (const ClipNode::Input& input : node.inputs) {
            auto* clip = dynamic_cast<TimeScaleBehaviour*>(input.behaviour.get());
            if (!clip) continue;
            scale += input.weight * clip->timeScale;
            rest -= input.weight;
        }
        if (rest == 1) return pace_.End();  // no clip is active
        Time::SetScale(scale + rest * Time::ScaleBelow(pace_), pace_);
    }
    void OnGraphStop(ClipNode&, const CutSceneFrame&, Object*) override { pace_.End(); }

private:
    Claim<float> pace_;
};

}  // namespace

std::shared_ptr<ClipBehaviour> TimeScaleTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    return std::make_shared<TimeScaleMixerBehaviour>();
}

}  // namespace client
