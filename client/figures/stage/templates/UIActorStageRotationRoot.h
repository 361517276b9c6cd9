// Lets copies of some things circle around a point of a stage, in groups that are spread evenly.
//
//     root.CreateRotObject(3, 1.5f, 90);         // three groups, a third of the circle apart
//     root.VisibleObject(1, 0, false);           // the first thing of the second group rests
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class UIActorStageRotationFowllow : public Component {
public:
    float m_speed = 200;  // degrees a second
    float m_dis = 1;      // where it is put; its way is always 1 m from the root
    float angle = 0;

    void SetPosition(float anl, float dis, float speed);
    void SetDefaultPos();
    void OnUpdate();

    BOOST_DESCRIBE_CLASS(UIActorStageRotationFowllow, (Component), (m_speed, m_dis, angle), (), ())

private:
    Vec3 m_dir;  // from the root, in the world
};

class UIActorStageRotationRoot : public Component {
public:
    std::vector<Ref<SceneObject>> prefabs;  // one copy of each makes a group

    // Groups that are too many rest until they are wanted again.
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
