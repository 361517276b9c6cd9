// Lets copies of some templates circle around a point of a stage, in evenly spaced groups.
//
//     root.CreateRotObject(3, 1.5f, 90);         // three groups, 120 degrees apart
//     root.VisibleObject(1, 0, false);           // hides the first object of the second group
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class UIActorStageRotationFowllow : public Component {
public:
    float m_speed = 200;  // degrees per second
    float m_dis = 1;      // initial distance from the root in metres; from the first update on, the object is 1 m away
    float angle = 0;

    void SetPosition(float anl, float dis, float speed);
    void SetDefaultPos();
    void OnUpdate();

    BOOST_DESCRIBE_CLASS(UIActorStageRotationFowllow, (Component), (m_speed, m_dis, angle), (), ())

private:
    Vec3 m_dir;  // from the root to this object, in world space
};

class UIActorStageRotationRoot : public Component {
public:
    std::vector<Ref<SceneObject>> prefabs;  // the templates; each group contains one copy of every template

    // Creates `count` groups, or reuses the existing ones. Surplus groups are deactivated.
    void CreateRotObject(int count, float dis, float speed);
    void VisibleObject(int key, int prefabIdx, bool vis);

    void Update() override;

    BOOST_DESCRIBE_CLASS(UIActorStageRotationRoot, (Component), (prefabs, CreateRotObject, VisibleObject), (), ())

private:
    using Group = std::vector<Ref<UIActorStageRotationFowllow>>;
    Group MakeGroup();

    std::vector<Group> groups_;
};

}  // namespace client
