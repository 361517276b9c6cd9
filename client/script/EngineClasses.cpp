#include "client/script/EngineClasses.h"

#include "engine/animation/Animator.h"
#include "engine/core/Errors.h"
#include "engine/core/SavedEvent.h"
#include "engine/core/TransformClaim.h"
#include "engine/lua/ScriptClass.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/text/AnyText.h"

namespace client {
namespace {

using namespace engine;
using script::AddMember;
using script::ClassBinding;

const Type& Named(const std::string& name) {
    const Type* type = Type::Find(name);
    if (!type) throw KeyNotFound(fmt::format("there is no class \"{}\"", name));
    return *type;
}

// Adds functions and properties that the class descriptions don't cover.
void AddObject(ClassBinding& binding) {
    AddMember<SceneObject>(binding, "name", +[](const SceneObject& object) { return object.name(); });
    AddMember<SceneObject>(
        binding, "SetName", +[](SceneObject& object, const std::string& name) { object.SetName(name); });
    AddMember<SceneObject>(binding, "transform", &SceneObject::transform);
    AddMember<SceneObject>(binding, "activeSelf", &SceneObject::activeSelf);
    AddMember<SceneObject>(binding, "SetLayer", &SceneObject::SetLayer);
    AddMember<SceneObject>(binding, "KeepAcrossScenes", &SceneObject::KeepAcrossScenes);
    AddMember<SceneObject>(
        binding, "GetComponent",
        +[](const SceneObject& object, const std::string& type) { return object.GetComponent(Named(type)); });
    AddMember<SceneObject>(
        binding, "AddComponent",
        +[](SceneObject& object, const std::string& type) { return &object.AddComponent(Named(type)); });
    // Sets the text of whichever text component the object has. Returns false if it has none.
    AddMember<SceneObject>(
        binding, "SetText", +[](const SceneObject& object, const std::string& text) {
            AnyText* found = object.GetComponent<AnyText>();
            if (found) found->SetText(text);
            return found != nullptr;
        });
    AddMember<SceneObject>(binding, "Destroy", +[](SceneObject& object, float seconds) { Destroy(object, seconds); });
    AddMember<SceneObject>(
        binding, "Create",
        +[](const std::string& name, Transform* parent) { return &SceneObject::Create(name, parent); });
    AddMember<SceneObject>(binding, "Find", +[](const std::string& path) { return SceneObject::Find(path); });
    AddMember<SceneObject>(binding, "FindWithTag", &SceneObject::FindWithTag);
}

void AddComponent(ClassBinding& binding) {
    AddMember<Component>(binding, "sceneObject", &Component::sceneObject);
    AddMember<Component>(binding, "transform", &Component::transform);
    AddMember<Component>(binding, "enabled", &Component::enabled);
}

void AddTransform(ClassBinding& binding) {
    AddMember<Transform>(binding, "position", &Transform::position);
    AddMember<Transform>(binding, "SetPosition", &Transform::SetPosition);
    AddMember<Transform>(binding, "eulerAngles", &Transform::eulerAngles);
    AddMember<Transform>(binding, "SetEulerAngles", &Transform::SetEulerAngles);
    AddMember<Transform>(binding, "localPosition", &Transform::localPosition);
    AddMember<Transform>(binding, "SetLocalPosition", &Transform::SetLocalPosition);
    AddMember<Transform>(binding, "localEulerAngles", &Transform::localEulerAngles);
    AddMember<Transform>(binding, "SetLocalEulerAngles", &Transform::SetLocalEulerAngles);
    AddMember<Transform>(binding, "localScale", &ScaleClaim::Own);
    AddMember<Transform>(binding, "SetLocalScale", &Transform::SetLocalScale);
    AddMember<Transform>(binding, "forward", &Transform::forward);
    AddMember<Transform>(binding, "LookAt", +[](Transform& transform, const Vec3& point) { transform.LookAt(point); });
    AddMember<Transform>(binding, "parent", &Transform::parent);
    AddMember<Transform>(
        binding, "SetParent", +[](Transform& transform, Transform* parent, bool keepPlace) {
            transform.SetParent(parent, keepPlace ? Placement::World : Placement::Local);
        });
    AddMember<Transform>(binding, "childCount", &Transform::childCount);
    AddMember<Transform>(binding, "Child", &Transform::Child);
    AddMember<Transform>(
        binding, "Find", +[](const Transform& transform, const std::string& path) { return transform.Find(path); });
    AddMember<Transform>(binding, "SetSiblingIndex", &Transform::SetSiblingIndex);
}

void AddAnimator(ClassBinding& binding) {
    AddMember<Animator>(
        binding, "SetFloat",
        +[](Animator& animator, const std::string& name, float value) { animator.SetFloat(name, value); });
    AddMember<Animator>(
        binding, "SetBool",
        +[](Animator& animator, const std::string& name, bool value) { animator.SetBool(name, value); });
    AddMember<Animator>(
        binding, "SetTrigger", +[](Animator& animator, const std::string& name) { animator.SetTrigger(name); });
    AddMember<Animator>(binding, "Play", +[](Animator& animator, const std::string& state) { animator.Play(state); });
}

template <class Event>
Event& Needed(Event* event) {
    if (event) return *event;
    throw MissingObject("an event of a control is wanted here, not nil");
}

// Lets scripts listen to the events of controls: button.onClick:AddListener(function() ... end)
template <class... A>
void BindEvent(const char* name) {
    using Event = ControlEvent<A...>;
    using Listener = typename Event::Listener;
    BindClass<Event>(name, [](ClassBinding& binding) {
        AddMember<Event>(
            binding, "AddListener", +[](Event* event, const Listener& listener) { Needed(event).AddUnique(listener); });
        AddMember<Event>(
            binding, "RemoveListener", +[](Event* event, const Listener& listener) { Needed(event).Remove(listener); });
        AddMember<Event>(binding, "RemoveAllListeners", +[](Event* event) { Needed(event).RemoveAllListeners(); });
        AddMember<Event>(binding, "Invoke", +[](Event* event, A... arguments) { Needed(event).Fire(arguments...); });
    });
}

// Lets scripts listen to events that templates can connect: coolDown.onCoolDownEnd:AddListener(function() ... end)
void AddSavedEvent(ClassBinding& binding) {
    using Listener = Signal<void()>::Listener;
    AddMember<SavedEvent>(
        binding, "AddListener",
        +[](SavedEvent* event, const Listener& listener) { Needed(event).listeners.AddUnique(listener); });
    AddMember<SavedEvent>(
        binding, "RemoveListener",
        +[](SavedEvent* event, const Listener& listener) { Needed(event).listeners.Remove(listener); });
    AddMember<SavedEvent>(binding, "RemoveAllListeners", +[](SavedEvent* event) { Needed(event).listeners.Clear(); });
    AddMember<SavedEvent>(binding, "Invoke", +[](SavedEvent* event) { Needed(event).Invoke(); });
}

}  // namespace

void BindEngineClasses() {
    BindEvent<>("ControlEvent");
    BindEvent<bool>("ControlEventOfBool");
    BindEvent<int>("ControlEventOfInt");
    BindEvent<float>("ControlEventOfFloat");
    BindEvent<const std::string&>("ControlEventOfText");
    BindEvent<Vec2>("ControlEventOfPlace");
    BindClass<SavedEvent>("SavedEvent", AddSavedEvent);
    BindClass<Component>("Component", AddComponent);
    BindClass<Transform>("Transform", AddTransform);
    BindClass<SceneObject>("SceneObject", AddObject);
    BindClass<Animator>("Animator", AddAnimator);
}

}  // namespace client
