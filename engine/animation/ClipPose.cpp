#include "engine/animation/ClipPose.h"

#include "engine/core/TransformClaim.h"

namespace engine {

// Returns the bone's local pose with its unclaimed scale. While a claim overrides the scale, as when a cut-scene hides
// a window, clips change only the unclaimed value.
static BonePose Read(const Transform& bone) {
    return {bone.localPosition(), ScaleClaim::Own(bone), bone.localRotation()};
}
static void Place(Transform& bone, const BonePose& pose) {
    const bool isClaimed = ScaleClaim::Keeps(bone, pose.scale);
    bone.SetLocal(pose.position, pose.rotation, isClaimed ? bone.localScale() : pose.scale);
}

// Copies only the channels (position, rotation, scale) whose bit is set in `which`.
static void Take(BonePose& to, const BonePose& from, std::bitset<3> which) {
    if (which[0]) to.position = from.position;
    if (which[1]) to.rotation = from.rotation;
    if (which[2]) to.scale = from.scale;
}

static std::bitset<3> Differences(const BonePose& a, const BonePose& b) {
    std::bitset<3> differ;
    differ[0] = a.position != b.position;
    differ[1] = a.rotation != b.rotation;
    differ[2] = a.scale != b.scale;
    return differ;
}

void ClipPose::Begin(Transform& root, std::vector<Mask> masks) {
    // Returns the bones to their rest pose first, since their current pose becomes the new rest pose below.
    for (size_t i = 0; i < bones_.size(); ++i) {
        if (!bones_[i]) continue;
        BonePose pose = Read(*bones_[i]);
        Take(pose, rest_[i], moved_[i]);
        Place(*bones_[i], pose);
    }
    bones_.clear();
    paths_.clear();
    joints_.clear();
    pose_.clear();
    rest_.clear();
    moved_.clear();
    fields_.clear();
    bindings_.clear();
    parts_.clear();
    ++beginnings_;
    root_ = &root;
    masks_ = std::move(masks);
    moves_.assign(masks_.size(), {});
}

void ClipPose::TakeRest() {
    for (size_t i = 0; i < bones_.size(); ++i) {
        if (!bones_[i]) continue;
        const BonePose now = Read(*bones_[i]);
        Take(rest_[i], now, Differences(now, pose_[i]));
    }
}

// ---- finding the bones that a clip moves

ClipPose::Binding& ClipPose::BindingOf(AnimationClip& clip) {
    Binding& binding = bindings_[&clip];
    if (binding.clip && binding.version == clip.version()) return binding;
    binding = {&clip, {}, {}, nullptr, clip.version()};
    for (const BoneMotion& motion : clip.bones()) {
        binding.bones.push_back(BoneAt(motion.path, binding.bones.size()));
        Note(binding.bones.back(), motion);
    }
    for (const FieldMotion& motion : clip.fields()) binding.fields.push_back(FieldAt(motion));
    return binding;
}

// Returns the bone's index. Clips of one skeleton mostly name its bones in the same order, so the caller passes the
// index that it expects as `guess`.
int ClipPose::BoneAt(const std::string& path, size_t guess) {
    if (guess < paths_.size() && paths_[guess] == path) return int(guess);
    Transform* bone = path.empty() ? root_.get() : root_->Find(path);
    if (!bone) return -1;
    auto known = std::find(bones_.begin(), bones_.end(), Ref<Transform>(bone));
    if (known != bones_.end()) return int(known - bones_.begin());
    bones_.push_back(bone);
    paths_.push_back(path);
    rest_.push_back(Read(*bone));
    pose_.push_back(rest_.back());
    moved_.emplace_back();
    joints_.clear();
    for (size_t layer = 0; layer < masks_.size(); ++layer)
        moves_[layer].push_back(masks_[layer].empty() ||
                                std::any_of(masks_[layer].begin(), masks_[layer].end(), [&](const std::string& top) {
                                    return path == top || path.starts_with(top + "/");
                                }));
    return int(bones_.size()) - 1;
}

// Remembers which channels of the bone the clip animates. When a channel is animated for the first time, its current
// value becomes its rest pose.
void ClipPose::Note(int bone, const BoneMotion& motion) {
    if (bone < 0 || !bones_[size_t(bone)]) return;
    std::bitset<3>& moved = moved_[size_t(bone)];
    std::bitset<3> fresh;
    for (size_t channel = 0; channel < 3; ++channel) fresh[channel] = !moved[channel] && motion.Times(int(channel));
    Take(rest_[size_t(bone)], Read(*bones_[size_t(bone)]), fresh);
    moved |= fresh;
}

// ---- posing the bones in each frame

void ClipPose::Add(AnimationClip& clip, float time, float weight, int layer) {
    if (!(weight > 0)) return;
    Binding& binding = BindingOf(clip);
    binding.rhythms = &clip.rhythms();
    if (parts_.empty()) TakeAnchor();
    parts_.push_back({&binding, time, weight, layer});
}

// Reads the world matrix from which all others are computed. It belongs to a transform that no clip moves: the root, or
// its parent if the root is a bone itself.
void ClipPose::TakeAnchor() {
    if (joints_.empty()) {
        const bool rootMoves = std::find(bones_.begin(), bones_.end(), root_) != bones_.end();
        joints_.push_back({rootMoves ? root_->parent() : root_.get()});
        for (size_t i = 0; i < bones_.size(); ++i)
            if (bones_[i]) joints_[size_t(JointOf(*bones_[i]))].bone = int(i);
        for (const Joint& joint : joints_)
            if (joint.bone >= 0 && joint.parent >= 0) ++joints_[size_t(joint.parent)].boneChildren;
        places_.resize(joints_.size());
    }
    places_[0] = PlaceOf(joints_[0]);
    anchored_ = true;
}

int ClipPose::JointOf(Transform& transform) {
    for (size_t i = 0; i < joints_.size(); ++i)
        if (joints_[i].transform.get() == &transform) return int(i);
    const int parent = transform.parent() ? JointOf(*transform.parent()) : -1;
    joints_.push_back({&transform, parent});
    return int(joints_.size()) - 1;
}

const Matrix4& ClipPose::PlaceOf(const Joint& joint) {
    return joint.transform ? joint.transform->localToWorld() : Matrix4::identity;
}

void ClipPose::Write() {
    std::vector<Part> parts = std::move(parts_);
    parts_.clear();
    WriteBones();
    if (!fields_.empty()) WriteFields(parts);
    if (!parts_.empty()) return;  // writing a field has run code that began a new pose
    parts.clear();
    parts_ = std::move(parts);  // the next frame reuses the memory
}

// Returns whether the bone is still where the computed matrices expect it. If other code has moved it, takes over the
// bone's new pose. Called for each bone in each frame, and mostly nothing has changed: comparing bytes is fastest.
bool ClipPose::LeaveUnmoved(size_t bone, const Transform& transform) {
    const std::bitset<3> moved = moved_[bone];
    BonePose& pose = pose_[bone];
    const auto isSame = [](const auto& a, const auto& b) { return std::memcmp(&a, &b, sizeof(a)) == 0; };
    if ((moved[0] || isSame(transform.localPosition(), pose.position)) &&
        (moved[1] || isSame(transform.localRotation(), pose.rotation)) &&
        (moved[2] ? !ScaleClaim::Keeps(transform, pose.scale) : isSame(transform.localScale(), pose.scale)))
        return true;
    Take(pose, Read(transform), ~moved);
    Take(rest_[bone], pose, ~moved);
    return false;
}

void ClipPose::WriteBones() {
    if (!anchored_ || joints_.empty()) {
        TakeAnchor();
        PlaceJoints();
    }
    anchored_ = false;
    // The computed matrix of a joint is valid unless other code has moved or reparented the joint or one of its
    // ancestors.
    auto holds = [&](size_t joint) {
        return std::memcmp(&PlaceOf(joints_[joint]), &places_[joint], sizeof(Matrix4)) == 0;
    };
    bool known = holds(0);
    for (size_t i = 1; i < joints_.size(); ++i) {
        // loads transforms into the CPU cache this many steps ahead, since most of the time is spent waiting for memory
        constexpr size_t ahead = 6;
        if (i + ahead < joints_.size())
            if (const Transform* soon = joints_[i + ahead].transform.get()) soon->Prefetch();
        const Joint& joint = joints_[i];
        Transform* transform = joint.transform.get();
        if (!transform) continue;
        known = known &&
                transform->parent() == (joint.parent < 0 ? nullptr : joints_[size_t(joint.parent)].transform.get());
        if (joint.bone < 0) {
            known = known && holds(i);
            continue;
        }
        const BonePose& pose = pose_[size_t(joint.bone)];
        known = LeaveUnmoved(size_t(joint.bone), *transform) && known;
        if (known)
            transform->SetPosed(pose.position, pose.rotation, pose.scale, places_[i],
                                transform->children().size() != joint.boneChildren);
        else
            Place(*transform, pose);
    }
    if (!known) joints_.clear();
}

}  // namespace engine
