#include "client/figures/stage/templates/UIActorStageRotationRoot.h"

#include "engine/core/Instantiate.h"
#include "engine/core/Time.h"

namespace client {

void UIActorStageRotationFowllow::SetPosition(float anl, float dis, float speed) {
    m_speed = speed;
    m_dis = dis;
    angle = anl;
    SetDefaultPos();
}
void UIActorStageRotationFowllow::SetDefaultPos() {
    transform().SetLocalPosition(Quat::Euler(0, angle, 0) * Vec3::forward * m_dis);
    m_dir = transform().position() - transform().parent()->position();
}

void UIActorStageRotationFowllow::OnUpdate() {
    const Transform& root = *transform().parent();
    transform().SetPosition(root.position() + m_dir.normalized());
    transform().RotateAround(root.position(), root.up(), m_speed * Time::delta());
    m_dir = transform().position() - root.position();
}

void UIActorStageRotationRoot::CreateRotObject(int count, float dis, float speed) {
    const int step = count > 0 ? 360 / count : 0;
    while (std::ssize(groups_) < count) groups_.push_back(MakeGroup());
    for (int key = 0; key < std::ssize(groups_); ++key)
        for (const Ref<UIActorStageRotationFowllow>& each : groups_[size_t(key)]) {
            if (!each) continue;
            each->sceneObject().SetActive(key < count);
            if (key < count) each->SetPosition(float(step * key), dis, speed);
        }
}

UIActorStageRotationRoot::Group UIActorStageRotationRoot::MakeGroup() {
    Group group;
    for (const Ref<SceneObject>& prefab : prefabs) {
        group.emplace_back();
        if (!prefab) continue;
        SceneObject& copy = Instantiate(*prefab, {.parent = &transform(), .keep = Placement::World});
        group.back() = &copy.GetOrAddComponent<UIActorStageRotationFowllow>();
    }
    return group;
}

void UIActorStageRotationRoot::VisibleObject(int key, int prefabIdx, bool vis) {
    if (key < 0 || key >= std::ssize(groups_)) return;
    const Group& group = groups_[size_t(key)];
    if (prefabIdx >= 0 && prefabIdx < std::ssize(group) && group[size_t(prefabIdx)])
        group[size_t(prefabIdx)]->sceneObject().SetActive(vis);
}

void UIActorStageRotationRoot::Update() {
    for (const Group& group : groups_)
        for (const Ref<UIActorStageRotationFowllow>& each : group)
            if (each) each->OnUpdate();
}

}  // namespace client
