// Bones that swing behind what they hang on. Each has a point, parents before children; a loose end may lie behind a
// last bone.
//
//     SpringChain chain;
//     chain.Read(points);                                                        // where clips left the bones
//     chain.Swing(points, {.steps = 2, .objectMove = moved, .force = wind});     // only numbers: any thread
//     chain.Write(points);
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"
#include "engine/math/Curve.h"

namespace client {

// Fields as content stores them.
struct SpringPoint {
    Ref<Transform> m_Transform;  // none: a loose end
    int m_ParentIndex = -1;      // -1 for a chain's root, which only follows its bone
    float m_Damping = 0, m_Elasticity = 0, m_Stiffness = 0, m_Inert = 0, m_Friction = 0, m_Radius = 0;
    float m_BoneLength = 0;  // all the way from the root
    bool m_isCollide = false;
    Vec3 m_Position, m_PrevPosition;
    Vec3 m_EndOffset;  // from the last bone, in its space
    Vec3 m_InitLocalPosition;
    Quat m_InitLocalRotation;
    BOOST_DESCRIBE_CLASS(SpringPoint, (),
                         (m_Transform, m_ParentIndex, m_Damping, m_Elasticity, m_Stiffness, m_Inert, m_Friction,
                          m_Radius, m_BoneLength, m_Position, m_PrevPosition, m_EndOffset, m_InitLocalPosition,
                          m_InitLocalRotation),
                         (), ())
};

// What points can't enter, or can't leave: a ball, a capsule, or all below a plane. In the world.
struct SpringObstacle {
    Vec3 from, to;
    float radius = 0;
    bool inside = false;           // keeps them in
    std::optional<Vec3> normal{};  // of a plane through `from`
    // True when it moved the position.
    bool Push(Vec3& position, float pointRadius) const;
};

class SpringChain {
public:
    struct Forces {
        int steps = 1;  // 0: the points only come along
        Vec3 objectMove;
        Vec3 force;
        float weight = 1, scale = 1;
        std::span<const SpringObstacle> obstacles{};
    };

    void Read(std::span<const SpringPoint> points);
    // For chains that no clip moves: only their roots are looked at, all else is as it was read before.
    void ReadRoots();
    const Quat& rootRotation() const { return roots_[0].place.rotation; }  // as it was read
    void Swing(std::span<SpringPoint> points, Forces forces);
    void Write(std::span<const SpringPoint> points) const;

    // The bones back to where they were when the chain was made.
    static void Restore(std::span<const SpringPoint> points);
    // The points onto the bones, at rest.
    static void Rest(std::span<SpringPoint> points);
    // Points whose parent doesn't stand before them, as in a damaged model, become roots.
    static void Repair(std::span<SpringPoint> points);
    // What is left of gravity when the chain rests as it was made.
    static Vec3 GravityOn(const Quat& root, const Vec3& gravity, const Vec3& localGravity);
    // How many steps the time has room for, at most three; it keeps the remainder.
    static int TakeSteps(float& time, float seconds, float stepsPerSecond);

private:
    struct Place {
        Vec3 position, scale;
        Quat rotation;
    };
    // What chains remember is small and written by one thread alone, since it travels between those that read bones,
    // swing them and write them. All else lies with the thread that swings.
    struct Root {  // the first of a chain, or one whose bone doesn't hang directly below its parent's
        size_t index;
        Ref<Transform> bone;
        Place local, place;
    };
    struct Target {
        Ref<Transform> bone;
        Vec3 localPosition;
        bool follows;  // directly below its parent's
        bool strays;   // its parent doesn't take it to its place by turning towards it
    };
    struct Bone {
        Place local;
        bool isLoose;  // an end without a bone
        bool follows;
        bool turns;  // towards its only child
    };
    struct Swinging : Place {  // in the world
        Vec3 offset;           // from its parent's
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
    std::vector<Quat> turned_;  // the new rotations: local, but in the world for those with a parent they don't follow
};

// Makes the points of chains.
class SpringChainBuilder {
public:
    float endLength = 0;  // of loose ends, in lengths of the last bone; else they lie at this offset in the world
    Vec3 endOffset;
    std::function<bool(const Transform& bone)> joins = [](const Transform&) { return true; };

    std::vector<SpringPoint> points;
    float totalLength = 0;

    // With all below it.
    void AddTree(Transform& bone) { AddTree(&bone, -1, 0); }
    void AddPath(Transform& root, std::span<const Ref<Transform>> bones);
    // One value for all, or by the curve over the length of the chain.
    void Spread(float SpringPoint::* member, float value, const AnimationCurve& curve, float most = 1);

private:
    void AddTree(Transform* bone, int parent, float length);
    int Add(Transform* bone, int parent, float& length);
};

}  // namespace client
