// Simulates chains of swinging bones. Each bone has a point, with parents before their children. A chain may have an
// additional end point behind its last bone.
//
//     SpringChain chain;
//     chain.Read(points);                                                        // reads the animated pose
//     chain.Swing(points, {.steps = 2, .objectMove = moved, .force = wind});     // accesses no transforms: any thread
//     chain.Write(points);
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"
#include "engine/math/Curve.h"

namespace client {

// One point of a chain. The field names are those of the stored data.
struct SpringPoint {
    Ref<Transform> m_Transform;  // null: an end point without a bone
    int m_ParentIndex = -1;      // -1: root of a chain, which only follows its bone
    float m_Damping = 0, m_Elasticity = 0, m_Stiffness = 0, m_Inert = 0, m_Friction = 0, m_Radius = 0;
    float m_BoneLength = 0;  // distance from the root along the chain
    bool m_isCollide = false;
    Vec3 m_Position, m_PrevPosition;
    Vec3 m_EndOffset;  // for an end point: its offset from the last bone, in that bone's space
    Vec3 m_InitLocalPosition;
    Quat m_InitLocalRotation;
    BOOST_DESCRIBE_CLASS(SpringPoint, (),
                         (m_Transform, m_ParentIndex, m_Damping, m_Elasticity, m_Stiffness, m_Inert, m_Friction,
                          m_Radius, m_BoneLength, m_isCollide, m_Position, m_PrevPosition, m_EndOffset,
                          m_InitLocalPosition, m_InitLocalRotation),
                         (), ())
};

// An obstacle in world space: a sphere, a capsule, or the half-space below a plane. Points can't enter it, or can't
// leave it.
struct SpringObstacle {
    Vec3 from, to;
    float radius = 0;
    bool inside = false;           // keeps points inside the obstacle instead of outside
    std::optional<Vec3> normal{};  // if set, the obstacle is bounded by the plane through `from` with this normal
    // Moves a point out of the obstacle, or back into it if `inside` is set. Returns whether the point was moved.
    bool Push(Vec3& position, float pointRadius) const;
};

class SpringChain {
public:
    struct Forces {
        int steps = 1;  // steps of the simulation in this frame; 0: the points only move along with the object
        Vec3 objectMove;
        Vec3 force;
        float weight = 1, scale = 1;
        std::span<const SpringObstacle> obstacles{};
    };

    void Read(std::span<const SpringPoint> points);
    // Reads only the roots and reuses the rest of the last Read, for chains that aren't animated.
    void ReadRoots();
    // rotation of the first root at the last Read
    const Quat& rootRotation() const { return roots_[0].place.rotation; }
    void Swing(std::span<SpringPoint> points, Forces forces);
    void Write(std::span<const SpringPoint> points) const;

    // Moves the bones back to their initial pose.
    static void Restore(std::span<const SpringPoint> points);
    // Places the points on the bones, without any movement.
    static void Rest(std::span<SpringPoint> points);
    // Turns points whose parent comes after them into roots. This only happens in damaged data.
    static void Repair(std::span<SpringPoint> points);
    // Returns the gravity that remains after subtracting what the initial pose already contains.
    static Vec3 GravityOn(const Quat& root, const Vec3& gravity, const Vec3& localGravity);
    // Returns the number of steps that are due, at most three. `time` keeps the remainder.
    static int TakeSteps(float& time, float seconds, float stepsPerSecond);

private:
    struct Place {
        Vec3 position, scale;
        Quat rotation;
    };
    // Root, Target and Bone are filled by Read and ReadRoots; Swing and Write only read them. They are kept small,
    // because these steps may run on different threads.
    struct Root {  // first bone of a chain, or a bone that isn't a direct child of its predecessor
        size_t index;
        Ref<Transform> bone;
        Place local, place;
    };
    struct Target {
        Ref<Transform> bone;
        Vec3 localPosition;
        bool follows;  // the bone is a direct child of its predecessor
        // the bone must also be moved to its point, because rotating its predecessor doesn't bring it there
        bool strays;
    };
    struct Bone {
        Place local;
        bool isLoose;  // an end point without a bone
        bool follows;
        bool turns;  // rotates towards its only child
    };
    struct Swinging : Place {  // a bone during the simulation, in world space
        Vec3 offset;           // offset from the parent's position
        float length;
        Quat turn;
    };
    void Begin(std::span<const SpringPoint> points, std::span<Swinging> world) const;
    static void Follow(std::span<SpringPoint> points, std::span<const Swinging> world, const Vec3& move);
    static void Move(std::span<SpringPoint> points, std::span<const Swinging> world, const Forces& forces);
    static void KeepShape(std::span<SpringPoint> points, std::span<const Swinging> world, const Forces& forces);
    void Turn(std::span<const SpringPoint> points, std::span<Swinging> world);

    std::vector<Root> roots_;
    std::vector<Target> targets_;
    std::vector<Bone> bones_;
    // New rotations: local, or in world space for bones that aren't direct children of their predecessor.
    std::vector<Quat> turned_;
};

// Creates the points of chains.
class SpringChainBuilder {
public:
    // distance of an end point from the last bone, as a multiple of that bone's length; 0: the end point is at
    // `endOffset` from the bone, in world space
    float endLength = 0;
    Vec3 endOffset;
    std::function<bool(const Transform& bone)> joins = [](const Transform&) { return true; };

    std::vector<SpringPoint> points;
    float totalLength = 0;

    // Adds the bone and all bones below it.
    void AddTree(Transform& bone) { AddTree(&bone, -1, 0); }
    void AddPath(Transform& root, std::span<const Ref<Transform>> bones);
    // Sets one value for all points, multiplied by the curve along the chain.
    void Spread(float SpringPoint::* member, float value, const AnimationCurve& curve, float most = 1);

private:
    void AddTree(Transform* bone, int parent, float length);
    int Add(Transform* bone, int parent, float& length);
};

}  // namespace client
