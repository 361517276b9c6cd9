#include "engine/sequencer/AnimationTrack.h"

#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipEvents.h"
#include "engine/animation/ClipPose.h"
#include "engine/sequencer/Director.h"

namespace engine {
namespace {

// One clip of the track. It only records which part of its animation this frame shows; the mixer blends the poses.
struct Motion : ClipBehaviour {
    Strong<AnimationClip> clip;
    // seconds in the animation: at the clip's start, in the last frame, in this frame
    double begin = 0, last = 0, now = 0;
    float weight = 0;
    bool shown = false;  // true if the clip is active in this frame

    void OnCreate(ClipNode& node, const CutSceneFrame&, Object*) override { begin = node.time; }
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object*) override {
        now = std::max(node.time - frame.step * frame.speed, begin);
    }
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object*) override {
        // After a jump in time, only the events of the last `frame.step` seconds are sent, not those of the skipped
        // part.
        const double before = node.time - frame.step * frame.speed;
        last = now >= before - 1e-6 && now <= node.time ? now : before;
        now = node.time;
        weight = frame.weight;
        shown = true;
    }
    float Moment() const {
        return clip->loop && clip->length > 0 ? Repeat(float(now), clip->length)
                                              : std::clamp(float(now), 0.0f, clip->length);
    }
};

class MotionMixer : public ClipBehaviour {
public:
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object* bound) override {
        std::vector<std::shared_ptr<Motion>> shown, ended;
        for (const ClipNode::Input& input : node.inputs) {
            auto motion = std::dynamic_pointer_cast<Motion>(input.behaviour);
            if (motion && std::exchange(motion->shown, false) && motion->clip)
                (input.weight > 0 ? shown : ended).push_back(motion);
        }
        Transform* root = PartOf<Transform>(bound);
        if (!root || (shown.empty() && ended.empty())) return;
        // Animations of the object itself or of a parent that begin in this frame would otherwise replace the track's pose.
        for (Transform* each = root; each; each = each->parent()) {
            if (Animator* animator = each->GetComponent<Animator>()) animator->PoseIfNew();
            if (Animation* animation = each->GetComponent<Animation>()) animation->PoseIfNew();
        }
        Ref<Transform> before;  // the track's previous object, if it is now bound to another one
        if (root_.get() != root) {
            pose_.emplace().Begin(*root);
            before = std::exchange(root_, root);
        }
        pose_->TakeRest();
        // A clip that ends leaves its last pose behind, unless another clip goes on.
        for (const auto& motion : shown.empty() ? ended : shown)
            pose_->Add(*motion->clip, motion->Moment(), motion->weight);
        pose_->Sample();
        pose_->Write();
        // Notifications and events are sent last, since a receiver may end the cut-scene.
        if (before) SendClipEnd(before->sceneObject(), this);
        for (const auto* motions : {&ended, &shown})
            for (const auto& motion : *motions) SendEvents(*motion);
    }
    void OnDestroy(ClipNode&, const CutSceneFrame&, Object*) override {
        over_ = true;
        if (root_) SendClipEnd(root_->sceneObject(), this);
    }

private:
    bool GoesOn() const { return !over_ && root_ && root_->sceneObject().activeInHierarchy(); }
    void SendEvents(const Motion& motion) const {
        if (!motion.clip || motion.clip->length <= 0) return;
        const double length = motion.clip->length;
        for (const AnimationEvent& event : EventsBetween(*motion.clip, motion.last / length, motion.now / length))
            if (GoesOn()) SendEvent(root_->sceneObject(), event, [this] { return GoesOn(); }, this);
    }

    Ref<Transform> root_;
    std::optional<ClipPose> pose_;
    bool over_ = false;
};

}  // namespace

std::shared_ptr<ClipBehaviour> AnimationTrackClip::CreateBehaviour(CutSceneGraph&) {
    auto motion = std::make_shared<Motion>();
    motion->clip = clip;
    return motion;
}

std::shared_ptr<ClipBehaviour> AnimationTrack::CreateTrackMixer(CutSceneGraph&, SceneObject&, int) {
    return std::make_shared<MotionMixer>();
}

}  // namespace engine
