// Creates the prizes and the pointer of a wheel while it is being designed.
#include "client/gui/controls/CircleRoulette.h"
#include "engine/core/Instantiate.h"

namespace client {

static RectTransform& NewPart(const char* name, Transform& parent) {
    RectTransform& part = SceneObject::Create(name, &parent).AddComponent<RectTransform>();
    part.SetLocalPosition({});
    return part;
}
static void DestroyChildren(Transform& parent) {
    for (int i = parent.childCount() - 1; i >= 0; --i) DestroyImmediate(parent.Child(i).sceneObject());
}

void CircleRoulette::RunCircle() {
    if (!ParentRoot) return;
    if (Transform* group = ParentRoot->Find("RouletteGroup")) {
        m_RouleetGroup = &group->sceneObject();
        GenerateRouletteList(*group);
    } else {
        ClearRouletteList();
        GenerateRouletteGroup();
    }
    GeneratePointerGroup();
}

void CircleRoulette::ClearRouletteList() {
    DestroyChildren(*ParentRoot);
    std::erase_if(GoList, [](const Ref<SceneObject>& each) { return !each; });
}

void CircleRoulette::GenerateRouletteGroup() {
    RectTransform& group = NewPart("RouletteGroup", *ParentRoot);
    m_RouleetGroup = &group.sceneObject();
    GenerateRouletteList(group);
}

void CircleRoulette::GenerateRouletteList(Transform& pRoot) {
    DestroyChildren(pRoot);
    for (int i = 1; i <= GenChildCount && ChildPrefab; ++i) {
        SceneObject& prize = Instantiate(*ChildPrefab, {.parent = &pRoot});
        prize.SetName(std::to_string(i));
        prize.transform().SetLocalPosition({});
        prize.SetActive(true);
    }
    m_RouleetGroupTransform = &pRoot;
    InitializeCircle();
}

// Spreads the prizes evenly, in whole degrees. Inactive ones are skipped.
void CircleRoulette::InitializeCircle() {
    if (!m_RouleetGroup) return;
    std::vector<Transform*> shown;
    for (Transform* child : m_RouleetGroup->transform().children())
        if (child->sceneObject().activeSelf()) shown.push_back(child);
    for (size_t i = 0; i < shown.size(); ++i) {
        RectTransform& prize = RectTransform::Of(shown[i]->sceneObject());
        prize.SetPivot({0.5f, 0});
        const int angle = TotalAngle / int(shown.size()) * int(i);
        prize.SetLocalEulerAngles({0, 0, float(IsClockWise ? -angle : angle)});
    }
}

void CircleRoulette::GeneratePointerGroup() {
    if (!ParentRoot) return;
    Transform* found = ParentRoot->Find("PointerGroup");
    if (!found) {
        RectTransform& made = NewPart("PointerGroup", *ParentRoot);
        made.SetPivot({0.5f, 0});
        found = &made;
    }
    m_Pointer = &found->sceneObject();
}

}  // namespace client
