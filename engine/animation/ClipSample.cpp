// The part of ClipPose that runs on all cores: it reads clips, and writes only into this object's buffers.
#include "engine/animation/ClipPose.h"

namespace engine {

constexpr float full = 0.999f;  // from this weight on, nothing of the layers below is left

namespace {

// A weighted sum of poses. Its rotation isn't normalized before the sum is complete.
struct PoseSum {
    Vec3 position, scale;
    Quat rotation{0, 0, 0, 0};
    float weight = 0;

    // Called for each bone of each clip: a real function call would take as long as the work itself.
    [[gnu::always_inline]] void Add(const Vec3& place, const Vec3& size, const Quat& turn, float share) {
        position += place * share;
        scale += size * share;
        // q and -q are the same rotation: adds whichever is closer to the sum
        const float side = weight > 0 && Dot(rotation, turn) < 0 ? -share : share;
        rotation = {rotation.x + turn.x * side, rotation.y + turn.y * side, rotation.z + turn.z * side,
                    rotation.w + turn.w * side};
        weight += share;
    }
};

Vec3 At(const std::vector<Vec3>& values, const KeyPlace& at) {
    return values[at.from] + (values[at.to] - values[at.from]) * at.share;
}
// Blends between the two keys. The result isn't normalized.
Quat At(const std::vector<Quat>& values, const KeyPlace& at) {
    const Quat &a = values[at.from], &b = values[at.to];
    const float rest = 1 - at.share, share = at.share;
    return {a.x * rest + b.x * share, a.y * rest + b.y * share, a.z * rest + b.z * share, a.w * rest + b.w * share};
}

// Finds the keys for this time, one pair for each group of `rhythms`. The result is valid until the thread's next call.
std::vector<KeyPlace>& KeysAt(const AnimationClip& clip, const KeyRhythms& rhythms, float time) {
    static thread_local std::vector<KeyPlace> keys;
    keys.clear();
    for (const auto& [bone, channel] : rhythms.all)
        keys.push_back(FindKeys(*clip.bones()[size_t(bone)].Times(channel), time));
    return keys;
}

}  // namespace

void ClipPose::Sample() {
    pose_ = rest_;
    for (size_t begin = 0; begin < parts_.size();) {
        size_t end = begin;
        while (end < parts_.size() && parts_[end].layer == parts_[begin].layer) ++end;
        if (end - begin == 1 && parts_[begin].weight >= full)
            SampleFull(parts_[begin]);
        else
            SampleLayer(std::span(parts_).subspan(begin, end - begin));
        begin = end;
    }
    if (anchored_) PlaceJoints();
}

bool ClipPose::Moves(int layer, int bone) const {
    return bone >= 0 && (layer >= int(moves_.size()) || moves_[size_t(layer)][size_t(bone)]);
}

// Samples a single clip that covers everything below it, without blending: the most frequent case.
void ClipPose::SampleFull(const Part& part) {
    const AnimationClip& clip = *part.binding->clip.held();
    const KeyPlace* keys = KeysAt(clip, *part.binding->rhythms, part.time).data();
    for (size_t i = 0; i < part.binding->bones.size(); ++i) {
        const int bone = part.binding->bones[i];
        if (!Moves(part.layer, bone)) continue;
        const BoneMotion& motion = clip.bones()[i];
        const auto& [position, rotation, scale] = part.binding->rhythms->ofChannel[i];
        BonePose& pose = pose_[size_t(bone)];
        if (position >= 0) pose.position = At(motion.position.values, keys[position]);
        if (rotation >= 0) pose.rotation = At(motion.rotation.values, keys[rotation]).normalized();
        if (scale >= 0) pose.scale = At(motion.scale.values, keys[scale]);
    }
}

void ClipPose::SampleLayer(std::span<const Part> parts) {
    static thread_local std::vector<PoseSum> buffer;
    buffer.assign(bones_.size(), {});
    const std::span<PoseSum> sums = buffer;
    for (const Part& part : parts) {
        const AnimationClip& clip = *part.binding->clip.held();
        const KeyPlace* keys = KeysAt(clip, *part.binding->rhythms, part.time).data();
        for (size_t i = 0; i < part.binding->bones.size(); ++i) {
            const int bone = part.binding->bones[i];
            if (!Moves(part.layer, bone)) continue;
            const BoneMotion& motion = clip.bones()[i];
            const auto& [position, rotation, scale] = part.binding->rhythms->ofChannel[i];
            const BonePose& below = pose_[size_t(bone)];
            sums[size_t(bone)].Add(position < 0 ? below.position : At(motion.position.values, keys[position]),
                                   scale < 0 ? below.scale : At(motion.scale.values, keys[scale]),
                                   rotation < 0 ? below.rotation : At(motion.rotation.values, keys[rotation]),
                                   part.weight);
        }
    }
    for (size_t i = 0; i < sums.size(); ++i) {
        PoseSum& sum = sums[i];
        if (sum.weight <= 0) continue;
        if (sum.weight < full) sum.Add(pose_[i].position, pose_[i].scale, pose_[i].rotation, 1 - sum.weight);
        const float whole = 1 / sum.weight;
        if (moved_[i][0]) pose_[i].position = sum.position * whole;
        if (moved_[i][1]) pose_[i].rotation = sum.rotation.normalized();
        if (moved_[i][2]) pose_[i].scale = sum.scale * whole;
    }
}

void ClipPose::PlaceJoints() {
    for (size_t i = 1; i < joints_.size(); ++i) {
        const Joint& joint = joints_[i];
        const Matrix4& parent = joint.parent < 0 ? Matrix4::identity : places_[size_t(joint.parent)];
        if (joint.bone >= 0) {
            const BonePose& pose = pose_[size_t(joint.bone)];
            places_[i] = parent.Child(pose.position, pose.rotation, pose.scale);
        } else if (const Transform* between = joint.transform.get()) {
            places_[i] = parent.Child(between->localPosition(), between->localRotation(), between->localScale());
        }
    }
}

}  // namespace engine
