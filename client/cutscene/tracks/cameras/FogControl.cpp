#include "client/cutscene/tracks/cameras/FogControl.h"

#include "engine/core/Lists.h"
#include "engine/core/Scene.h"

namespace client {
namespace {

class FogControlMixerBehaviour : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object*) override {
        scene_ = &Scenes::active();
        const auto parts = RenderSettings::Of(*scene_).fogParts();
        const FogProperties scene = std::make_from_tuple<FogProperties>(claim_.Below(parts));
        // The clip with the highest weight decides whether there is fog, and its mode.
        FogProperties fog{scene.isFog, {0, 0, 0, 0}, scene.mode};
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
        if (total == 0) return claim_.End();
        if (fog.isFog)
            Add(fog, scene, 1 - total);
        else
            fog = {false, scene.color, scene.mode, scene.start, scene.end, scene.density};
        fog_ = {fog.isFog, fog.color, fog.mode, fog.start, fog.end, fog.density};
        claim_.Set(parts, fog_);
    }

    void OnDestroy(ClipNode& node, const CutSceneFrame&, Object*) override {
        std::vector<LevelState> ends;
        for (const ClipNode::Input& input : node.inputs)
            if (auto* clip = dynamic_cast<FogControlBehaviour*>(input.behaviour.get()))
                ends.push_back(clip->levelState);
        const bool stays = claim_ && !Contains(ends, LevelState::Revert);
        claim_.End();
        // after a map change there is nothing to restore: the next map has its own fog
        if (scene_ != &Scenes::active()) return;
        RenderSettings& air = RenderSettings::active();
        if (stays) air.fogParts() = fog_;
        // Switches the fog on or off as the clips' level states demand, in reverse order, so that the first clip
        // decides.
        for (size_t i = ends.size(); i-- > 0;)
            if (ends[i] == LevelState::Active || ends[i] == LevelState::Inactive)
                air.fog = ends[i] == LevelState::Active;
    }

private:
    static void Add(FogProperties& sum, const FogProperties& fog, float weight) {
        sum.color = sum.color + fog.color * weight;
        sum.start += fog.start * weight;
        sum.end += fog.end * weight;
        sum.density += fog.density * weight;
    }

    const Scene* scene_ = &Scenes::active();
    FogClaim claim_;
    FogClaim::Values fog_;
};

}  // namespace

std::shared_ptr<ClipBehaviour> FogControlTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    return std::make_shared<FogControlMixerBehaviour>();
}

}  // namespace client
