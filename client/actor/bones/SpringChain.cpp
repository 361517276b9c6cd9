#include "client/actor/bones/SpringChain.h"

namespace client {

bool SpringObstacle::Push(Vec3& position, float pointRadius) const {
    if (normal) {
        const float height = Dot(position - from, *normal);
        if (inside ? height <= 0 : height >= 0) return false;
        position -= *normal * height;
        return true;
    }
    const Vec3 axis = to - from;
    const float length = axis.sqrLength();
    const Vec3 nearest = length > 0 ? from + axis * Clamp01(Dot(position - from, axis) / length) : from;
    const Vec3 away = position - nearest;
    const float reach = inside ? radius - pointRadius : radius + pointRadius, distance = away.length();
    if (distance <= 0 || (inside ? distance <= reach : distance >= reach)) return false;
    position = nearest + away * (std::max(reach, 0.0f) / distance);
    return true;
}

// ---- a frame

void SpringChain::Read(std::span<const SpringPoint> points) {
    targets_.resize(points.size());
    bones_.resize(points.size());
    turned_.resize(points.size());
    for (size_t i = 0; i < points.size(); ++i) {
        const Transform* transform = points[i].m_Transform.get();
        Bone& bone = bones_[i];
        bone = {.isLoose = !transform};
        if (transform) {
            bone.localPosition = transform->localPosition();
            bone.localScale = transform->localScale();
            bone.localRotation = transform->localRotation();
            bone.turns = transform->childCount() <= 1;
        }
        const int parent = points[i].m_ParentIndex;
        bone.follows = transform && parent >= 0 && points[size_t(parent)].m_Transform.get() == transform->parent();
        turned_[i] = bone.localRotation;
        targets_[i] = {.bone = points[i].m_Transform,
                       .localPosition = bone.localPosition,
                       .follows = bone.follows,
                       .strays = parent >= 0 && !(bone.follows && bones_[size_t(parent)].turns)};
        if (transform && !bone.follows) ReadPlace(transform->parent(), bone);
    }
}

void SpringChain::ReadRoots() {
    for (size_t i = 0; i < targets_.size(); ++i)
        if (const Transform* transform = targets_[i].follows ? nullptr : targets_[i].bone.get())
            ReadPlace(transform->parent(), bones_[i]);
}

void SpringChain::ReadPlace(const Transform* parent, Bone& bone) {
    bone.position = parent ? parent->TransformPoint(bone.localPosition) : bone.localPosition;
    bone.scale = parent ? parent->lossyScale() * bone.localScale : bone.localScale;
    bone.rotation = parent ? parent->rotation() * bone.localRotation : bone.localRotation;
}

void SpringChain::Swing(std::span<SpringPoint> points, Forces forces) {
    Place(points);
    if (forces.steps == 0) {
        Follow(points, forces.objectMove);
        KeepShape(points, forces);
    }
    for (int i = 0; i < forces.steps; ++i) {
        Move(points, forces);
        KeepShape(points, forces);
        forces.objectMove = {};
    }
    Turn(points);
}

// Where the bones are in the world before they swing.
void SpringChain::Place(std::span<const SpringPoint> points) {
    for (size_t i = 0; i < points.size(); ++i) {
        Bone& bone = bones_[i];
        bone.turn = Quat::identity;
        if (points[i].m_ParentIndex < 0) continue;
        const Bone& parent = bones_[size_t(points[i].m_ParentIndex)];
        if (bone.follows || bone.isLoose) {
            const Vec3& local = bone.isLoose ? points[i].m_EndOffset : bone.localPosition;
            bone.position = parent.position + parent.rotation * (parent.scale * local);
            bone.scale = parent.scale * bone.localScale;
            bone.rotation = parent.rotation * bone.localRotation;
        }
        bone.offset = bone.position - parent.position;
    }
}

void SpringChain::Follow(std::span<SpringPoint> points, const Vec3& move) {
    for (size_t i = 0; i < points.size(); ++i) {
        SpringPoint& point = points[i];
        point.m_PrevPosition = point.m_ParentIndex < 0 ? point.m_Position : point.m_PrevPosition + move;
        point.m_Position = point.m_ParentIndex < 0 ? bones_[i].position : point.m_Position + move;
    }
}

void SpringChain::Move(std::span<SpringPoint> points, const Forces& forces) {
    for (size_t i = 0; i < points.size(); ++i) {
        SpringPoint& point = points[i];
        if (point.m_ParentIndex < 0) {
            point.m_PrevPosition = std::exchange(point.m_Position, bones_[i].position);
            continue;
        }
        const Vec3 speed = point.m_Position - point.m_PrevPosition, along = forces.objectMove * point.m_Inert;
        const float friction = std::exchange(point.m_isCollide, false) ? point.m_Friction : 0;
        point.m_PrevPosition = point.m_Position + along;
        point.m_Position += speed * (1 - std::min(point.m_Damping + friction, 1.0f)) + forces.force + along;
    }
}

void SpringChain::KeepShape(std::span<SpringPoint> points, const Forces& forces) {
    for (size_t i = 0; i < points.size(); ++i) {
        SpringPoint& point = points[i];
        if (point.m_ParentIndex < 0) continue;
        const Vec3& parent = points[size_t(point.m_ParentIndex)].m_Position;
        const Vec3 rest = parent + bones_[i].offset;
        const float length = bones_[i].offset.length();
        if (forces.steps > 0) point.m_Position += (rest - point.m_Position) * point.m_Elasticity;
        const float stiffness = 1 + (point.m_Stiffness - 1) * Clamp01(forces.weight);
        if (stiffness > 0) {
            const Vec3 back = rest - point.m_Position;
            const float distance = back.length(), most = length * (1 - stiffness) * 2;
            if (distance > most) point.m_Position += back * ((distance - most) / distance);
        }
        if (forces.steps > 0)
            for (const SpringObstacle& each : forces.obstacles)
                point.m_isCollide |= each.Push(point.m_Position, point.m_Radius * forces.scale);
        const Vec3 offset = point.m_Position - parent;
        const float distance = offset.length();
        if (distance > 0) point.m_Position = parent + offset * (length / distance);
        if (!std::isfinite(distance)) point.m_Position = point.m_PrevPosition = rest;
    }
}

void SpringChain::Turn(std::span<SpringPoint> points) {
    for (size_t i = 0; i < points.size(); ++i) {
        const int parentIndex = points[i].m_ParentIndex;
        if (parentIndex < 0) continue;
        Bone& parent = bones_[size_t(parentIndex)];
        if (parent.turns) {
            const Vec3 now = points[i].m_Position - points[size_t(parentIndex)].m_Position;
            parent.turn = Quat::FromTo(parent.turn * bones_[i].offset, now) * parent.turn;
        }
        bones_[i].turn = parent.turn;
    }
    for (size_t i = 0; i < points.size(); ++i) {
        Bone& bone = bones_[i];
        const Quat before = std::exchange(bone.rotation, bone.turn * bone.rotation);
        const Quat above = bone.follows ? bones_[size_t(points[i].m_ParentIndex)].rotation.inverse()
                                        : bone.localRotation * before.inverse();
        if (bone.turns) turned_[i] = (above * bone.rotation).normalized();
    }
}

void SpringChain::Write(std::span<const SpringPoint> points) const {
    for (size_t i = 0; i < targets_.size(); ++i) {
        const Target& target = targets_[i];
        Transform* transform = target.bone.get();
        if (!transform) continue;
        transform->SetLocal(target.localPosition, turned_[i], transform->localScale());
        if (!target.strays) continue;
        if (!target.follows) transform->SetRotation(bones_[i].rotation);
        transform->SetPosition(points[i].m_Position);
    }
}

// ---- around it

void SpringChain::Restore(std::span<const SpringPoint> points) {
    for (const SpringPoint& each : points)
        if (Transform* bone = each.m_Transform.get())
            bone->SetLocal(each.m_InitLocalPosition, each.m_InitLocalRotation, bone->localScale());
}

void SpringChain::Rest(std::span<SpringPoint> points) {
    for (SpringPoint& point : points) {
        const Transform* bone = point.m_Transform.get();
        const Transform* last =
            point.m_ParentIndex < 0 ? nullptr : points[size_t(point.m_ParentIndex)].m_Transform.get();
        if (bone || last) point.m_Position = bone ? bone->position() : last->TransformPoint(point.m_EndOffset);
        point.m_PrevPosition = point.m_Position;
        point.m_isCollide = false;
    }
}

Vec3 SpringChain::GravityOn(const Quat& root, const Vec3& gravity, const Vec3& localGravity) {
    const Vec3 down = gravity.normalized();
    return gravity - down * std::max(Dot(root * localGravity, down), 0.0f);
}

int SpringChain::TakeSteps(float& time, float seconds, float stepsPerSecond) {
    if (stepsPerSecond <= 0) return 1;
    constexpr int most = 3;
    time += seconds;
    const int steps = int(std::min(time * stepsPerSecond, float(most)));
    time = steps == most ? 0 : time - float(steps) / stepsPerSecond;
    return steps;
}

// ---- making them

void SpringChainBuilder::AddTree(Transform* bone, int parent, float length) {
    const int index = Add(bone, parent, length);
    if (!bone) return;
    const bool hasEnds = endLength > 0 || endOffset.sqrLength() >= 1e-10f;
    for (Transform* child : bone->children()) {
        const bool with = joins(*child);
        if (with || hasEnds) AddTree(with ? child : nullptr, index, length);
    }
    if (bone->children().empty() && hasEnds) AddTree(nullptr, index, length);
}

void SpringChainBuilder::AddPath(Transform& root, std::span<const Ref<Transform>> bones) {
    float length = 0;
    int last = Add(&root, -1, length);
    for (const Ref<Transform>& each : bones)
        if (each) last = Add(each.get(), last, length);
}

int SpringChainBuilder::Add(Transform* bone, int parent, float& length) {
    SpringPoint point;
    point.m_ParentIndex = parent;
    const Transform* last = parent < 0 ? nullptr : points[size_t(parent)].m_Transform.get();
    if (bone) {
        point.m_Transform = bone;
        point.m_Position = bone->position();
        point.m_InitLocalPosition = bone->localPosition();
        point.m_InitLocalRotation = bone->localRotation();
    } else {
        const Vec3 at = last->position();
        if (endLength <= 0)
            point.m_EndOffset = last->InverseTransformPoint(at + endOffset);
        else if (last->parent())
            point.m_EndOffset = last->InverseTransformPoint(at * 2 - last->parent()->position()) * endLength;
        else
            point.m_EndOffset = {endLength, 0, 0};
        point.m_Position = last->TransformPoint(point.m_EndOffset);
    }
    point.m_PrevPosition = point.m_Position;
    if (last) length += Distance(last->position(), point.m_Position);
    point.m_BoneLength = length;
    totalLength = std::max(totalLength, length);
    points.push_back(std::move(point));
    return int(points.size()) - 1;
}

void SpringChainBuilder::Spread(float SpringPoint::*member, float value, const AnimationCurve& curve, float most) {
    for (SpringPoint& each : points) {
        const bool curved = totalLength > 0 && !curve.keys.empty();
        each.*member = std::clamp(value * (curved ? curve.Evaluate(each.m_BoneLength / totalLength) : 1), 0.0f, most);
    }
}

}  // namespace client
