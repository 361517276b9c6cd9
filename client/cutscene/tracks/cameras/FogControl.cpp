#include "client/cutscene/tracks/cameras/FogControl.h"

#include "engine/core/Scene.h"

namespace client {

// ---- the scene's fog

RenderSettings* SceneFog::Settings() const {
    const auto& scenes = Scenes::all();
    const bool isThere = std::any_of(scenes.begin(), scenes.end(), [&](auto& each) { return each.get() == scene_; });
    return isThere ? &RenderSettings::Of(*scene_) : nullptr;
}

void SceneFog::Take() {
    scene_ = &Scenes::active();
    const RenderSettings& now = RenderSettings::Of(*scene_);
    before_ = {now.fog, now.fogColor, now.fogMode, now.fogStartDistance, now.fogEndDistance, now.fogDensity};
}

void SceneFog::Write(const FogProperties& fog) const {
    RenderSettings* settings = Settings();
    if (!settings) return;
    settings->fog = fog.isFog;
    settings->fogColor = fog.color;
    settings->fogMode = fog.mode;
    settings->fogStartDistance = fog.start;
    settings->fogEndDistance = fog.end;
    settings->fogDensity = fog.density;
}

void SceneFog::Switch(bool on) const {
    if (RenderSettings* settings = Settings()) settings->fog = on;
}

// ---- clips

void FogControlBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (levelState == LevelState::Revert) m_Default.GiveBack();
    if (levelState == LevelState::Active || levelState == LevelState::Inactive)
        m_Default.Switch(levelState == LevelState::Active);
}

namespace {

class FogControlMixerBehaviour : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (!std::exchange(m_FirstFrameHappened, true)) m_Default.Take();
        // The clip with the most weight so far decides whether there is fog, and of which kind.
        FogProperties fog{m_Default.before().isFog, {0, 0, 0, 0}, m_Default.before().mode};
        float highest = 0, total = 0;
        for (const ClipNode::Input& input : node.inputs) {
            auto* clip = dynamic_cast<FogControlBehaviour*>(input.behaviour.get());
            if (!clip) continue;
            const FogProperties& wanted = clip->fogProperties;
            if (input.weight > highest) {
                highest = input.weight;
                fog.mode = wanted.mode;
                fog.isFog = wanted.isFog;
            }
            if (fog.isFog) Add(fog, wanted, input.weight);
            total += input.weight;
        }
        if (!fog.isFog) return m_Default.Switch(false);
        Add(fog, m_Default.before(), 1 - total);
        m_Default.Write(fog);
    }

private:
    static void Add(FogProperties& sum, const FogProperties& fog, float weight) {
        sum.color = sum.color + fog.color * weight;
        sum.start += fog.start * weight;
        sum.end += fog.end * weight;
        sum.density += fog.density * weight;
    }

    SceneFog m_Default;
    bool m_FirstFrameHappened = false;
};

}  // namespace

std::shared_ptr<ClipBehaviour> FogControlTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    return std::make_shared<FogControlMixerBehaviour>();
}

}  // namespace client
