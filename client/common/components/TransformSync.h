// Nodes that follow the transform of other nodes.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

// Copies the position of a node plus an offset and, optionally, its rotation or only its heading.
class TransformSync : public Component {
public:
    enum class SyncRotationMode { All = 0, Y = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(SyncRotationMode, All, Y)
    enum class UpdateMode { None = 0, Update = 1, LateUpdate = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(UpdateMode, None, Update, LateUpdate)

    bool syncRotation = true;
    UpdateMode m_UpdateMode = UpdateMode::LateUpdate;
    SyncRotationMode syncRotationMode = SyncRotationMode::All;
    bool m_SafeMode = true;  // disable itself when the source or the target is gone
    bool resetPositionWhenLostTarget = false;
    Ref<Transform> m_Target;  // the node that moves; if null, the component's own
    Ref<Transform> m_Source, runtimeSource;
    Vec3 offset;

    virtual void UpdateTransform(Transform* sourceTransform);

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(TransformSync, (Component),
                         (syncRotation, m_UpdateMode, syncRotationMode, m_SafeMode, resetPositionWhenLostTarget,
                          m_Target, m_Source, offset),
                         (), ())
};

// Copies position and rotation without an offset.
class TransformSyncOther : public Component {
public:
    bool m_SafeMode = true;
    Ref<Transform> m_Target;  // the node that moves; if null, the component's own
    Ref<Transform> m_Source;
    void Awake() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(TransformSyncOther, (Component), (m_SafeMode, m_Target, m_Source), (), ())
};

// Moves a node to another parent in Awake.
class TransformReparent : public Component {
public:
    Ref<Transform> m_Parent;
    Ref<Transform> m_Target;  // the node that gets the new parent; if null, the component's own
    bool worldPositionStays = true;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(TransformReparent, (Component), (m_Parent, m_Target, worldPositionStays), (), ())
};

}  // namespace client
