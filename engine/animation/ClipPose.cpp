#include "engine/animation/ClipPose.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"

namespace engine {

constexpr float full = 0.999f;  // a weight that leaves nothing of what lies below

static BonePose Read(const Transform& bone) {
    return {bone.localPosition(), bone.localScale(), bone.localRotation()};
}

static void Write(Transform& bone, const BonePose& pose) {
    bone.SetLocal(pose.position, pose.rotation, pose.scale);
}

static BonePose Blend(const BonePose& from, const BonePose& to, float share) {
    return {Lerp(from.position, to.position, share), Lerp(from.scale, to.scale, share),
            Lerp(from.rotation, to.rotation, share)};
}

void ClipPose::Begin(Transform& root, std::vector<Mask> masks) {
    for (size_t i = 0; i < bones_.size(); ++i)  // a second look must not take a pose for the rest
        if (bones_[i]) engine::Write(*bones_[i], rest_[i]);
    bones_.clear();
    rest_.clear();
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
        const bool own = i < pose_.size() && now.position == pose_[i].position && now.scale == pose_[i].scale &&
                         now.rotation == pose_[i].rotation;
        if (!own) rest_[i] = now;
    }
}

// ---- what a clip moves

const ClipPose::Binding& ClipPose::BindingOf(AnimationClip& clip) {
    auto [place, isNew] = bindings_.try_emplace(&clip);
    Binding& binding = place->second;
    if (!isNew) return binding;
    binding.clip = &clip;
    for (BoneMotion& motion : clip.bones) {
        binding.bones.push_back(BoneAt(motion.path));
        for (Quat& key : motion.rotation.values) key = key.normalized();  // whoever samples relies on it
    }
    for (const FieldMotion& motion : clip.fields) binding.fields.push_back(FieldAt(motion));
    return binding;
}

int ClipPose::BoneAt(const std::string& path) {
    Transform* bone = path.empty() ? root_.get() : root_->Find(path);
    if (!bone) return -1;
    auto known = std::find(bones_.begin(), bones_.end(), Ref<Transform>(bone));
    if (known != bones_.end()) return int(known - bones_.begin());
    bones_.push_back(bone);
    rest_.push_back(Read(*bone));
    for (size_t layer = 0; layer < masks_.size(); ++layer)
        moves_[layer].push_back(masks_[layer].empty() ||
                                std::any_of(masks_[layer].begin(), masks_[layer].end(), [&](const std::string& top) {
                                    return path == top || path.starts_with(top + "/");
                                }));
    return int(bones_.size()) - 1;
}

int ClipPose::FieldAt(const FieldMotion& motion) {
    const std::array name{motion.path, motion.component, motion.field};
    auto known =
        std::find_if(fields_.begin(), fields_.end(), [&](const FieldTarget& each) { return each.name == name; });
    if (known != fields_.end()) return int(known - fields_.begin());
    fields_.push_back(FindField(motion));
    fields_.back().name = name;
    return int(fields_.size()) - 1;
}

ClipPose::FieldTarget ClipPose::FindField(const FieldMotion& motion) const {
    FieldTarget target;
    Transform* at = motion.path.empty() ? root_.get() : root_->Find(motion.path);
    if (!at) return target;
    target.object = &at->sceneObject();
    if (motion.component.empty()) {
        target.write = [object = target.object](float value) { object->SetActive(value > 0.5f); };
        return target;
    }
    const Type* type = Type::Find(motion.component);
    for (const auto& component : at->sceneObject().components())
        if (type && component->type().Is(*type)) target.component = component.get();
    if (!target.component) return target;
    if (auto* animator = dynamic_cast<Animator*>(target.component.get())) {
        target.write = [animator, hash = Animator::StringToHash(motion.field)](float value) {
            animator->SetFloat(hash, value);
        };
        return target;
    }
    // "color.r": the field, then what is in it.
    size_t dot = motion.field.find('.');
    const Field* field = target.component->type().FindField(std::string_view(motion.field).substr(0, dot));
    const Field* inner = field && dot != std::string::npos
                             ? field->type->FindField(std::string_view(motion.field).substr(dot + 1))
                             : nullptr;
    if (!field || (dot != std::string::npos && !inner)) {
        LogWarning("a clip moves \"{}\" of {}, which has no such field", motion.field, target.component->Describe());
        target.component = nullptr;
        return target;
    }
    void* object = dynamic_cast<void*>(target.component.get());
    target.write = [=](float value) {
        if (inner)
            inner->Set(field->At(object), value);
        else if (field->type->kind == Type::Kind::Bool)
            field->Set(object, value > 0.5f);
        else
            field->Set(object, value);
    };
    return target;
}

// ---- a frame

void ClipPose::Add(AnimationClip& clip, float time, float weight, int layer) {
    if (weight > 0) parts_.push_back({&BindingOf(clip), time, weight, layer});
}

// Reads clips and writes only this object's buffers: safe beside others.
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
}

bool ClipPose::Moves(int layer, int bone) const {
    return bone >= 0 && (layer >= int(moves_.size()) || moves_[size_t(layer)][size_t(bone)]);
}

static void SampleBone(const BoneMotion& motion, float time, BonePose& pose) {
    if (!motion.position.empty()) pose.position = motion.position.Sample(time);
    if (!motion.rotation.empty()) pose.rotation = motion.rotation.Sample(time);
    if (!motion.scale.empty()) pose.scale = motion.scale.Sample(time);
}

// One clip that covers all below it: nothing to blend. Most figures, most of the time.
void ClipPose::SampleFull(const Part& part) {
    const std::vector<BoneMotion>& motions = part.binding->clip.held()->bones;
    for (size_t i = 0; i < part.binding->bones.size(); ++i)
        if (const int bone = part.binding->bones[i]; Moves(part.layer, bone))
            SampleBone(motions[i], part.time, pose_[size_t(bone)]);
}

void ClipPose::SampleLayer(std::span<const Part> parts) {
    below_ = pose_;
    weights_.assign(bones_.size(), 0);
    for (const Part& part : parts) {
        const std::vector<BoneMotion>& motions = part.binding->clip.held()->bones;
        for (size_t i = 0; i < part.binding->bones.size(); ++i) {
            const int bone = part.binding->bones[i];
            if (!Moves(part.layer, bone)) continue;
            BonePose target = below_[size_t(bone)];
            SampleBone(motions[i], part.time, target);
            BonePose& pose = pose_[size_t(bone)];
            float& weight = weights_[size_t(bone)];
            weight += part.weight;
            // A running mean of what came so far.
            pose = weight == part.weight ? target : Blend(pose, target, part.weight / weight);
        }
    }
    for (size_t i = 0; i < bones_.size(); ++i)
        if (weights_[i] > 0 && weights_[i] < full) pose_[i] = Blend(below_[i], pose_[i], weights_[i]);
}

void ClipPose::Write() {
    const std::vector<Part> parts = std::exchange(parts_, {});
    for (size_t i = 0; i < pose_.size() && i < bones_.size(); ++i) {
        constexpr size_t ahead = 6;  // the time goes by waiting for memory
        if (i + ahead < bones_.size())
            if (const Transform* soon = bones_[i + ahead].get()) soon->Prefetch();
        if (Transform* bone = bones_[i].get()) engine::Write(*bone, pose_[i]);
    }
    if (!fields_.empty()) WriteFields(parts);
}

void ClipPose::WriteFields(std::span<const Part> parts) {
    constexpr float half = 0.499f;
    struct Mean {
        float value = 0, weight = 0;
        int layer = 0;
        std::optional<float> below;  // what the layers under this one make of it
        std::optional<float> Result() const { return weight >= half ? value : below; }
    };
    std::vector<Mean> means(fields_.size());
    for (const Part& part : parts)
        for (size_t i = 0; i < part.binding->fields.size(); ++i) {
            Mean& mean = means[size_t(part.binding->fields[i])];
            if (mean.layer != part.layer) mean = {0, 0, part.layer, mean.Result()};
            mean.weight += part.weight;
            mean.value += (part.binding->clip.held()->fields[i].curve.Evaluate(part.time) - mean.value) * part.weight /
                          mean.weight;
        }
    const int beginnings = beginnings_;
    for (size_t i = 0; i < means.size(); ++i) {
        const FieldTarget& target = fields_[i];
        const std::optional<float> value = means[i].Result();
        if (value && target.write && target.object && (target.name[1].empty() || target.component))
            target.write(*value);
        if (beginnings != beginnings_) return;  // switched off and on again by what was written
    }
}

}  // namespace engine
