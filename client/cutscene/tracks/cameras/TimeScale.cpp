#include "client/cutscene/tracks/cameras/TimeScale.h"

#include "engine/core/Time.h"

namespace client {
namespace {

// Others change the pace, too: a kill plays in slow motion. What they have set last is what to come back to.
class TimeScaleMixerBehaviour : public ClipBehaviour {
public:
    void OnGraphStart(ClipNode&, const CutSceneFrame&, Object*) override { m_OldTimeScale = m_Written = Time::scale(); }
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (Time::scale() != m_Written) m_OldTimeScale = Time::scale();
        float scale = 0, rest = 1;
        for (const ClipNode::Input& input : node.inputs) {
            auto* clip = dynamic_cast<TimeScaleBehaviour*>(input.behaviour.get());
            if (!clip) continue;
            scale += input.weight * clip->timeScale;
            rest -= input.weight;
        }
        Time::SetScale(scale + rest * m_OldTimeScale);
        m_Written = Time::scale();
    }
    void OnGraphStop(ClipNode&, const CutSceneFrame&, Object*) override {
        if (Time::scale() == m_Written) Time::SetScale(m_OldTimeScale);
    }

private:
    float m_OldTimeScale = 1, m_Written = 1;
};

}  // namespace

std::shared_ptr<ClipBehaviour> TimeScaleTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    return std::make_shared<TimeScaleMixerBehaviour>();
}

}  // namespace client
