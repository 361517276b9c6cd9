// Clips that set the bound transform, once or in each frame. The value remains after the clip.
//
//     {"TransformCommonTrack": {"name": "Gate", "clips": [{"duration": 0.3, "asset":
//         {"SetTransformLocalRotationClip": {"template": {"angle": [0, 90, 0]}}}}]}}
#pragma once

#include "client/Common.h"
#include "engine/sequencer/Director.h"

namespace client {

class SetTransformBehaviour : public ClipBehaviour {
public:
    bool isExecuteOnEveryFrame = false;

    void OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) override {
        m_Transform = PartOf<Transform>(bound);
        if (m_Transform) Write(*m_Transform);
    }
    // `bound` becomes null when a creature despawns. Its pooled object may then belong to another creature and must not
    // be changed.
    void EachFrame(ClipNode&, const CutSceneFrame&, Object* bound) override {
        if (isExecuteOnEveryFrame && bound && m_Transform) Write(*m_Transform);
    }
    BOOST_DESCRIBE_CLASS(SetTransformBehaviour, (ClipBehaviour), (isExecuteOnEveryFrame), (), ())

protected:
    virtual void Write(Transform& transform) const = 0;
    Ref<Transform> m_Transform;
};

class SetTransformLocalPositionBehaviour : public SetTransformBehaviour {
public:
    Vec3 position;
    void Write(Transform& transform) const override { transform.SetLocalPosition(position); }
    BOOST_DESCRIBE_CLASS(SetTransformLocalPositionBehaviour, (SetTransformBehaviour), (position), (), ())
};

class SetTransformLocalRotationBehaviour : public SetTransformBehaviour {
public:
    Vec3 angle;  // degrees
    void Write(Transform& transform) const override { transform.SetLocalEulerAngles(angle); }
    BOOST_DESCRIBE_CLASS(SetTransformLocalRotationBehaviour, (SetTransformBehaviour), (angle), (), ())
};

class SetTransformLocalScaleBehaviour : public SetTransformBehaviour {
public:
    Vec3 scale;
    void Write(Transform& transform) const override { transform.SetLocalScale(scale); }
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override {
        m_Transform = PartOf<Transform>(bound);  // the binding may have changed
        SetTransformBehaviour::EachFrame(node, frame, bound);
    }
    BOOST_DESCRIBE_CLASS(SetTransformLocalScaleBehaviour, (SetTransformBehaviour), (scale), (), ())
};

class SetTransformPositionBehaviour : public SetTransformBehaviour {
public:
    Vec3 position;
    void Write(Transform& transform) const override { transform.SetPosition(position); }
    BOOST_DESCRIBE_CLASS(SetTransformPositionBehaviour, (SetTransformBehaviour), (position), (), ())
};

class SetTransformRotationBehaviour : public SetTransformBehaviour {
public:
    Vec3 angle;  // degrees
    void Write(Transform& transform) const override { transform.SetEulerAngles(angle); }
    BOOST_DESCRIBE_CLASS(SetTransformRotationBehaviour, (SetTransformBehaviour), (angle), (), ())
};

// Moves the bound transform to a new parent and keeps its local position, rotation and scale. If the parent isn't
// found, the transform becomes a root.
class SetTransformParentBehaviour : public ClipBehaviour {
public:
    ExposedReference<Transform> parent;
    void OnEnter(ClipNode& node, const CutSceneFrame&, Object* bound) override {
        if (auto* transform = PartOf<Transform>(bound))
            transform->SetParent(parent.Resolve(node.director.get()), Placement::Local);
    }
    BOOST_DESCRIBE_CLASS(SetTransformParentBehaviour, (ClipBehaviour), (parent), (), ())
};

}  // namespace client
