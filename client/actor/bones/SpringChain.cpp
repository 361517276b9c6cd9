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

// ---- reading the transforms

static int ParentOf(std::span<const SpringPoint> points, size_t index) {
    const int parent = points[index].m_ParentIndex;
    return parent >= 0 && size_t(parent) < index ? parent : -1;
}
void SpringChain::Repair(std::span<SpringPoint> points) {
    for (size_t i = 0; i < points.size(); ++i) points[i].m_ParentIndex = ParentOf(points, i);
}

void SpringChain::Read(std::span<const SpringPoint> points) {
    roots_.clear();
    targets_.resize(points.size());
    bones_.resize(points.size());
    turned_.resize(points.size());
    for (size_t i = 0; i < points.size(); ++i) {
        const Transform* transform = points[i].m_Transform.get();
        Bone& bone = bones_[i];
        bone = {.isLoose = !transform};
        if (transform) {
            bone.local = {transform->localPosition(), transform->localScale(), transform->localRotation()};
            bone.turns = transform->childCount() <= 1;
        }
        const int parent = ParentOf(points, i);
        bone.follows = transform && parent >= 0 && points[size_t(parent)].m_Transform.get() == transform->parent();
        turned_[i] = bone.local.rotation;
        targets_[i] = {.bone = points[i].m_Transform,
                       .localPosition = bone.local.position,
                       .follows = bone.follows,
                       .strays = parent >= 0 && !(bone.follows && bones_[size_t(parent)].turns)};
        if (parent < 0 || (transform && !bone.follows)) roots_.push_back({i, points[i].m_Transform, bone.local, {}});
    }
    ReadRoots();
}

void SpringChain::ReadRoots() {
    for (Root& root : roots_) {
        const Transform* bone = root.bone.get();
        const Transform* parent = bone ? bone->parent() : nullptr;
        root.place = !parent ? root.local
                             : Place{parent->TransformPoint(root.local.position),
                                     parent->lossyScale() * root.local.scale, parent->rotation() * root.local.rotation};
    }
}

// ---- simulation, without access to transforms. `world`: the bones in the animated pose, in world space.

void SpringChain::Swing(std::span<SpringPoint> points, Forces forces) {
    static thread_local std::vector<Swinging> world;
    world.resize(points.size());
    Begin(points, world);
    if (forces.steps == 0) {
        Follow(points, world, forces.objectMove);
        KeepShape(points, world, forces);
    }
    for (int i = 0; i < forces.steps; ++i) {
        Move(points, world, forces);
        KeepShape(points, world, forces);
        forces.objectMove = {};
    }
    Turn(points, world);
}

void SpringChain::Begin(std::span<const SpringPoint> points, std::span<Swinging> world) const {
    for (const Root& root : roots_) static_cast<Place&>(world[root.index]) = root.place;
    for (size_t i = 0; i < points.size(); ++i) {
        const Bone& bone = bones_[i];
        Swinging& each = world[i];
        each.turn = Quat::identity;
        if (points[i].m_ParentIndex < 0) continue;
        const Swinging& parent = world[size_t(points[i].m_ParentIndex)];
        if (bone.follows || bone.isLoose) {
            const Vec3& local = bone.isLoose ? points[i].m_EndOffset : bone.local.position;
            each.position = parent.position + parent.rotation * (parent.scale * local);
            each.scale = parent.scale * bone.local.scale;
            each.rotation = parent.rotation * bone.local.rotation;
        }
        each.offset = each.position - parent.position;
        each.length = each.offset.length();
    }
}

// Moves the points along with the object, in frames in which no step is due.
void SpringChain::Follow(std::span<SpringPoint> points, std::span<const Swinging> world, const Vec3& move) {
    for (size_t i = 0; i < points.size(); ++i) {
        SpringPoint& point = points[i];
        point.m_PrevPosition = point.m_ParentIndex < 0 ? point.m_Position : point.m_PrevPosition + move;
        point.m_Position = point.m_ParentIndex < 0 ? world[i].position : point.m_Position + move;
    }
}

// Moves each point by its previous speed, reduced by damping and friction, and by the external force.
void SpringChain::Move(std::span<SpringPoint> points, std::span<const Swinging> world, const Forces& forces) {
    for (size_t i = 0; i < points.size(); ++i) {
        SpringPoint& point = points[i];
        if (point.m_ParentIndex < 0) {
            point.m_PrevPosition = std::exchange(point.m_Position, world[i].position);
            continue;
        }
        const Vec3 speed = point.m_Position - point.m_PrevPosition, along = forces.objectMove * point.m_Inert;
        const float friction = std::exchange(point.m_isCollide, false) ? point.m_Friction : 0;
        point.m_PrevPosition = point.m_Position + along;
        point.m_Position += speed * (1 - std::min(point.m_Damping + friction, 1.0f)) + forces.force + along;
    }
}

// Limits how far points move: applies elasticity, stiffness and obstacles, and restores the lengths of the bones.
void SpringChain::KeepShape(std::span<SpringPoint> points, std::span<const Swinging> world, const Forces& forces) {
    for (size_t i = 0; i < points.size(); ++i) {
        SpringPoint& point = points[i];
        if (point.m_ParentIndex < 0) continue;
        const Vec3& parent = points[size_t(point.m_ParentIndex)].m_Position;
        const Vec3 rest = parent + world[i].offset;
        const float length = world[i].length;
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

// Rotates each bone towards the point of its only child, together with all bones below it, and computes the new
// rotations of the transforms from that.
void SpringChain::Turn(std::span<const SpringPoint> points, std::span<Swinging> world) {
    for (size_t i = 0; i < points.size(); ++i) {
        const int parentIndex = points[i].m_ParentIndex;
        if (parentIndex < 0) continue;
        Swinging& parent = world[size_t(parentIndex)];
        if (bones_[size_t(parentIndex)].turns) {
            const Vec3 now = points[i].m_Position - points[size_t(parentIndex)].m_Position;
            parent.turn = Quat::FromTo(parent.turn * world[i].offset, now) * parent.turn;
        }
        world[i].turn = parent.turn;
    }
    for (size_t i = 0; i < points.size(); ++i) {
        const Bone& bone = bones_[i];
        const Quat before = std::exchange(world[i].rotation, world[i].turn * world[i].rotation);
        const int parent = points[i].m_ParentIndex;
        if (parent >= 0 && !bone.follows)
            turned_[i] = world[i].rotation;
        else if (bone.turns) {
            const Quat above =
                bone.follows ? world[size_t(parent)].rotation.inverse() : bone.local.rotation * before.inverse();
            turned_[i] = (above * world[i].rotation).normalized();
        }
    }
}

// ---- writing the transforms

void SpringChain::Write(std::span<const SpringPoint> points) const {
    for (size_t i = 0; i < turned_.size(); i += 4) __builtin_prefetch(&turned_[i]);
    for (const Target& each : targets_)
        if (const Transform* bone = each.bone.get()) bone->Prefetch();
    for (size_t i = 0; i < targets_.size(); ++i) {
        const Target& target = targets_[i];
        Transform* transform = target.bone.get();
        if (!transform) continue;
        if (target.strays && !target.follows)
            transform->SetRotation(turned_[i]);
        else
            transform->SetLocal(target.localPosition, turned_[i], transform->localScale());
        if (target.strays) transform->SetPosition(points[i].m_Position);
    }
}

// ---- resetting the bones, gravity and time steps

void SpringChain::Restore(std::span<const SpringPoint> points) {
    for (const SpringPoint& each : points)
        if (Transform* bone = each.m_Transform.get())
            bone->SetLocal(each.m_InitLocalPosition, each.m_InitLocalRotation, bone->localScale());
}

void SpringChain::Rest(std::span<SpringPoint> points) {
    Repair(points);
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

// ---- SpringChainBuilder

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

void SpringChainBuilder::Spread(float SpringPoint::* member, float value, const AnimationCurve& curve, float most) {
    for (SpringPoint& each : points) {
        const bool curved = totalLength > 0 && !curve.keys.empty();
        each.*member = std::clamp(value * (curved ? curve.Evaluate(each.m_BoneLength / totalLength) : 1), 0.0f, most);
    }
}

}  // namespace client
