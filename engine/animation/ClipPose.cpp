#include "engine/animation/ClipPose.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"

namespace engine {

static BonePose Read(const Transform& bone) { return {bone.localPosition(), bone.localScale(), bone.localRotation()}; }

static void Write(Transform& bone, const BonePose& pose) {
    bone.SetLocalPosition(pose.position);
    bone.SetLocalRotation(pose.rotation);
    bone.SetLocalScale(pose.scale);
}

static BonePose Blend(const BonePose& from, const BonePose& to, float share) {
    return {Lerp(from.position, to.position, share), Lerp(from.scale, to.scale, share), Lerp(from.rotation, to.rotation, share)};
}

void ClipPose::Begin(Transform& root, std::vector<Mask> masks) {
    for (Bone& bone : bones_)  // a second look must not take a pose for the rest
        if (bone.transform) engine::Write(*bone.transform, bone.rest);
    bones_.clear();
    bindings_.clear();
    parts_.clear();
    ++beginnings_;
    root_ = &root;
    masks_ = std::move(masks);
    moves_.assign(masks_.size(), {});
}

void ClipPose::TakeRest() {
    for (size_t i = 0; i < bones_.size(); ++i) {
        if (!bones_[i].transform) continue;
        const BonePose now = Read(*bones_[i].transform);
        const bool own = i < pose_.size() && now.position == pose_[i].position && now.scale == pose_[i].scale &&
                         now.rotation == pose_[i].rotation.normalized();
        if (!own) bones_[i].rest = now;
    }
}

// ---- what a clip moves

const ClipPose::Binding& ClipPose::BindingOf(AnimationClip& clip) {
    auto [place, isNew] = bindings_.try_emplace(&clip);
    Binding& binding = place->second;
    if (!isNew) return binding;
    binding.clip = &clip;
    for (const BoneMotion& motion : clip.bones) binding.bones.push_back(BoneAt(motion.path));
    for (const FieldMotion& motion : clip.fields) binding.fields.push_back(FindField(motion));
    return binding;
}

int ClipPose::BoneAt(const std::string& path) {
    Transform* bone = path.empty() ? root_.get() : root_->Find(path);
    if (!bone) return -1;
    auto known = std::find_if(bones_.begin(), bones_.end(), [&](const Bone& each) { return each.transform.get() == bone; });
    if (known != bones_.end()) return int(known - bones_.begin());
    bones_.push_back({bone, Read(*bone)});
    for (size_t layer = 0; layer < masks_.size(); ++layer)
        moves_[layer].push_back(masks_[layer].empty() || std::any_of(masks_[layer].begin(), masks_[layer].end(), [&](const std::string& top) {
            return path == top || path.starts_with(top + "/");
        }));
    return int(bones_.size()) - 1;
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
        target.write = [animator, hash = Animator::StringToHash(motion.field)](float value) { animator->SetFloat(hash, value); };
        return target;
    }
    // "color.r": the field, then what is in it.
    size_t dot = motion.field.find('.');
    const Field* field = target.component->type().FindField(std::string_view(motion.field).substr(0, dot));
    const Field* inner = field && dot != std::string::npos ? field->type->FindField(std::string_view(motion.field).substr(dot + 1)) : nullptr;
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
    pose_.resize(bones_.size());
    for (size_t i = 0; i < bones_.size(); ++i) pose_[i] = bones_[i].rest;
    for (size_t begin = 0; begin < parts_.size();) {
        size_t end = begin;
        while (end < parts_.size() && parts_[end].layer == parts_[begin].layer) ++end;
        SampleLayer(std::span(parts_).subspan(begin, end - begin));
        begin = end;
    }
}

void ClipPose::SampleLayer(std::span<const Part> parts) {
    const int layer = parts.front().layer;
    const std::vector<bool>* moves = layer < int(moves_.size()) ? &moves_[size_t(layer)] : nullptr;
    below_ = pose_;
    weights_.assign(bones_.size(), 0);
    for (const Part& part : parts) {
        for (size_t i = 0; i < part.binding->bones.size(); ++i) {
            const int index = part.binding->bones[i];
            if (index < 0 || (moves && !(*moves)[size_t(index)])) continue;
            const BoneMotion& motion = part.binding->clip.held()->bones[i];
            BonePose target = below_[size_t(index)];
            if (!motion.position.empty()) target.position = motion.position.Sample(part.time);
            if (!motion.rotation.empty()) target.rotation = motion.rotation.Sample(part.time);
            if (!motion.scale.empty()) target.scale = motion.scale.Sample(part.time);
            BonePose& pose = pose_[size_t(index)];
            float& weight = weights_[size_t(index)];
            weight += part.weight;
            // A running mean of what came so far.
            pose = weight == part.weight ? target : Blend(pose, target, part.weight / weight);
        }
    }
    for (size_t i = 0; i < bones_.size(); ++i)
        if (weights_[i] > 0 && weights_[i] < 0.999f) pose_[i] = Blend(below_[i], pose_[i], weights_[i]);
}

void ClipPose::Write() {
    const std::vector<Part> parts = std::exchange(parts_, {});
    for (size_t i = 0; i < pose_.size() && i < bones_.size(); ++i)
        if (Transform* bone = bones_[i].transform.get()) engine::Write(*bone, pose_[i]);
    const int beginnings = beginnings_;
    for (const Part& part : parts) {
        if (part.weight < 0.5f) continue;  // fields don't blend: the stronger clip writes them
        for (size_t i = 0; i < part.binding->fields.size(); ++i) {
            const FieldMotion& motion = part.binding->clip.held()->fields[i];
            const FieldTarget& target = part.binding->fields[i];
            if (target.write && target.object && (motion.component.empty() || target.component)) target.write(motion.curve.Evaluate(part.time));
            if (beginnings != beginnings_) return;  // switched off and on again by what was written
        }
    }
}

}  // namespace engine
