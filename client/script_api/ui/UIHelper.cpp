#include "client/script_api/ui/UIHelper.h"

#include "client/gui/lists/EnhancedScrollerCellViewLua.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/script_api/Facade.h"
#include "client/script_api/ui/UIFinders.h"
#include "client/script_api/ui/ViewTable.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/animation/Animation.h"
#include "engine/ui/TweenAnimation.h"
#include "engine/ui/controls/InputField.h"

namespace client {

void UIHelper::Bind() {
    BindFacade<UIHelper, UIHelperComponents, UIHelperTexts, UIHelperScreen, UIHelperServices, ViewTable>(AddFinders);
}

// ---- windows and children

CSGUIWindowLua* UIHelper::GetWindowLua(const SceneObject& root, int searchMode) {
    const Transform* parent = root.transform().parent();
    if (searchMode == -1) return parent ? parent->GetComponent<CSGUIWindowLua>() : nullptr;
    return searchMode == 1 ? root.GetComponentInChildren<CSGUIWindowLua>() : root.GetComponent<CSGUIWindowLua>();
}
CSGUIWindowBase* UIHelper::GetWindowBase(const SceneObject& root) {
    auto* own = root.GetComponent<CSGUIWindowBase>();  // found even if its object is inactive
    return own ? own : root.GetComponentInChildren<CSGUIWindowBase>();
}

// Destroys all children. They are detached at once, since they are only destroyed at the end of the frame.
void UIHelper::DestoryAllChildren(SceneObject& root) {
    for (const Ref<Transform>& child : GetAllChildren(root.transform())) {
        if (!child) continue;
        child->SetParent(nullptr);
        Destroy(child->sceneObject());
    }
}
std::vector<Ref<Transform>> UIHelper::GetAllChildren(const Transform& parent) {
    return {parent.children().begin(), parent.children().end()};
}

// ---- text input and selection

void UIHelper::SetInputFieldSelected(InputField* field) {
    if (field) field->Select();
}
void UIHelper::SetInputFieldCharacterLimit(InputField* field, int num) {
    if (field) field->characterLimit = num;
}
void UIHelper::SetInputFieldFocus(const SceneObject& root) {
    auto* field = root.GetComponent<InputField>();
    if (!field) throw MissingObject(root.name() + " has no input field");
    field->ActivateInputField();
}
void UIHelper::SetFocusOn(SceneObject* object) {
    if (EventSystem* events = EventSystem::current()) events->SetSelected(object);
}
SceneObject* UIHelper::GetFocusOn() {
    EventSystem* events = EventSystem::current();
    return events ? events->selected() : nullptr;
}
std::string UIHelper::GetEventSystemInfo() {
    const EventSystem* events = EventSystem::current();
    if (!events) return "";
    const SceneObject* selected = GetFocusOn();
    return fmt::format("{}, selected: {}", events->Describe(), selected ? selected->name() : "nothing");
}

void UIHelper::SetUITransitionEnable(const SceneObject& root, bool enable, int action) {
    enum { Enter = 1, Leave = 2 };
    std::vector<Ref<UITransition>> all;
    for (UITransition* each : root.GetComponentsInChildren<UITransition>()) all.emplace_back(each);
    for (const Ref<UITransition>& each : all) {
        LogWarning("--{}", each ? "False" : "True");
        if (!each) continue;
        each->SetEnabled(enable);
        if (!enable)
            each->StopTransition();
        else if (action == Enter)
            each->EntryTransition();
        else if (action == Leave)
            each->ExitTransition();
    }
}

bool UIHelper::CallDragClick(const SceneObject& root) {
    auto* listeners = root.GetComponent<CSGUIDragListeners>();
    if (listeners) listeners->OnClick.Fire();
    return listeners != nullptr;
}
bool UIHelper::CallEnhancedScrollerCellViewLuaCellFunc(const SceneObject& root, const std::string& funcName) {
    auto* cell = root.GetComponent<EnhancedScrollerClickCellViewLua>();
    if (cell) cell->CallCellFunction(funcName);
    return cell != nullptr;
}

// ---- animations

void UIHelper::FindAnimatorAndActive(const SceneObject& root, const std::string& state) {
    if (auto* animator = root.GetComponentInChildren<Animator>()) animator->Play(state);
}
void UIHelper::FindAnimationAndActive(const SceneObject& root, const std::string& clip) {
    if (auto* animation = root.GetComponentInChildren<Animation>()) animation->Play(clip);
}
void UIHelper::FindAnimationAndStop(const SceneObject& root) {
    if (auto* animation = root.GetComponentInChildren<Animation>()) animation->Stop();
}
void UIHelper::SetAnimatorInteger(const SceneObject& root, const std::string& name, int value) {
    if (auto* animator = root.GetComponent<Animator>()) animator->SetInteger(name, value);
}
void UIHelper::PlayDoTweenAnimation(const SceneObject& root) {
    if (auto* tween = root.GetComponent<TweenAnimation>()) tween->Restart();
}

}  // namespace client
