/*
 * Moves the bound transform to the weighted average of its clips' targets. Each clip resolves its
 * target once, when its behaviour is created, and the track's mixer then reads the targets'
 * current poses from its inputs in each frame. A new PoseSum collects them, so no sum is carried
 * over to the next frame.
 */
#include "client/cutscene/tracks/objects/PositionFollow.h"

#include "client/cutscene/TimelineUtility.h"

namespace client {
namespace {

// Sums weighted positions and rotations. A rotation's sign is adapted to the sum, as q and -q are the same rotation.
struct PoseSum {
    Vec3 position;
    // The sum starts at zero, not at the identity, which would count as an extra rotation. The
    // first dot product is therefore 0, and the first rotation keeps its sign.
    Quat rotation{0, 0, 0, 0};
    float weight = 0;

    void Add(const Vec3& place, const Quat& turn, float share) {
        // Without the sign, q and -q with shares of 0.5 each would add up to zero instead of q.
        const float sign = Dot(rotation, turn) < 0 ? -1.0f : 1.0f;
        rotation = TimelineUtility::AddQuaternions(rotation, TimelineUtility::ScaleQuaternion(turn, sign * share));
        position += place * share;
        weight += share;
    }
};

class PositionFollowMixerBehaviour : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object* bound) override {
        if (auto* follower = PartOf<Transform>(bound)) FollowProcessFrame(node, *follower);
    }

private:
    static void FollowProcessFrame(const ClipNode& node, Transform& follower) {
        PoseSum sum;
        for (const ClipNode::Input& input : node.inputs) {
            auto* clip = dynamic_cast<PositionFollowBehaviour*>(input.behaviour.get());
            if (const Transform* target = clip && input.weight > 0 ? clip->target.get() : nullptr)
                sum.Add(target->position(), TimelineUtility::NormalizeQuaternion(target->rotation()), input.weight);
        }
        // If no weighted clip has a target, the follower isn't touched.
        if (sum.weight <= 0) return;
        // This must follow the loop, as it needs the total. Weights of 0.3 and 0.2 leave a share
        // of 0.5 for the follower's own pose.
        sum.Add(follower.position(), follower.rotation(), 1 - sum.weight);
        follower.SetPosition(sum.position);
        // Opposite rotations may cancel each other out. The rotation then stays unchanged.
        constexpr float least = 0.001f;
        if (TimelineUtility::QuaternionMagnitude(sum.rotation) > least)
            follower.SetRotation(TimelineUtility::NormalizeQuaternion(sum.rotation));
    }
};

}  // namespace

std::shared_ptr<ClipBehaviour> PositionFollowClip::CreateBehaviour(CutSceneGraph& graph) {
    auto behaviour = std::make_shared<PositionFollowBehaviour>();
    behaviour->target = target.Resolve(graph.director());
    return behaviour;
}

std::shared_ptr<ClipBehaviour> PositionFollowTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    return std::make_shared<PositionFollowMixerBehaviour>();
}

}  // namespace client
