// An object in a scene: a name, a place in the hierarchy, and the components that give it behaviour.
//
//     SceneObject& lamp = SceneObject::Create("Lamp", &room.transform());
//     lamp.AddComponent<Light>([](Light& light) { light.range = 5; });   // filled before its first hook
//     if (Door* door = lamp.GetComponentInParent<Door>()) door->Open();
//     Destroy(lamp, 2.0f);
//
// The scene owns the object, the object owns its components and children. The searches return pointers that are valid
// for the length of a call; to keep an object, use a Ref.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Type.h"

namespace engine {

class Scene;
template <class T>
class Siblings;

class SceneObject final : public Object {
public:
    // Creates an active object as the last child of `parent`, or as a root of the active scene.
    static SceneObject& Create(std::string name, Transform* parent = nullptr);

    Transform& transform() const { return *transform_; }

    const std::string& tag() const { return tag_; }
    void SetTag(const std::string& tag);
    int layer() const { return layer_; }
    void SetLayer(int layer);
    static uint32_t layerChanges() { return layerChanges_; }  // increases whenever the layer of any object changes

    bool activeSelf() const { return activeSelf_; }
    bool activeInHierarchy() const { return activeInHierarchy_; }
    void SetActive(bool active);

    Scene* scene() const { return scene_; }  // null for a template
    bool isTemplate() const { return template_; }
    // Keeps the object and its children when scenes are replaced. Works for root objects only.
    void KeepAcrossScenes();

    // Adds a component, and throws if its type isn't registered. Adding a kind of transform, such as a UI rectangle,
    // replaces the current one; placement, parent and children stay.
    template <class T>
    T& AddComponent() {
        return static_cast<T&>(AddComponent(TypeOf<T>(), nullptr));
    }
    template <class T, class Fill>
    T& AddComponent(Fill fill) {
        return static_cast<T&>(AddComponent(TypeOf<T>(), [&](Component& added) { fill(static_cast<T&>(added)); }));
    }
    Component& AddComponent(const Type& type, const std::function<void(Component&)>& fill = nullptr);

    // Searches by class, base class or interface: on one object in the order of its components, in parents and
    // descendants beginning with the object itself.
    template <class T>
    T* GetComponent() const;
    // for types that are known only by name: GetComponent(*Type::Find("Light"))
    Component* GetComponent(const Type& type) const;
    template <class T>
    T& GetOrAddComponent() {
        T* found = GetComponent<T>();
        return found ? *found : AddComponent<T>();
    }
    template <class T>
    std::vector<T*> GetComponents() const;
    template <class T>
    T* GetComponentInParent(bool withInactive = false) const;
    template <class T>
    T* GetComponentInChildren(bool withInactive = false) const;
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool withInactive = false) const;
    // The transform comes first.
    const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

    // Visits the object and its descendants, depth first, parents first. Visitors must not change the hierarchy.
    template <class F>
    void ForEachInTree(F visit) const;
    std::vector<SceneObject*> Tree() const;

    // Searches the active objects of all scenes, the active scene first. "a/b" is a path; a leading "/" starts at a
    // root.
    static SceneObject* Find(std::string_view nameOrPath);
    static SceneObject* FindWithTag(const std::string& tag);
    static std::vector<SceneObject*> FindAllWithTag(const std::string& tag);
    template <class T>
    static T* FindComponent();
    template <class T>
    static std::vector<T*> FindComponents();

    ~SceneObject() override;

    BOOST_DESCRIBE_CLASS(SceneObject, (), (SetActive), (), ())

private:
    friend class Transform;
    friend class World;
    friend class Scene;
    friend class Scenes;
    friend class TreeBuilder;
    friend Siblings<SceneObject>;

    SceneObject(std::string name, Scene* scene, const Type& transform);
    std::unique_ptr<Component> MakeComponent(const Type& type);
    static void ForEachActive(const std::function<bool(SceneObject&)>& visit);  // stops when `visit` returns true
    void RefreshActive();
    void CheckAlive() const;  // throws if the object is destroyed: nobody would own what is added to it
    void ReplaceTransform(std::unique_ptr<Component> fresh);

    Transform* transform_ = nullptr;
    std::vector<std::unique_ptr<Component>> components_;
    std::string tag_ = "Untagged";
    Scene* scene_ = nullptr;
    int layer_ = 0;
    uint32_t siblingPlace_ = 0;  // index among the roots of its scene
    static inline uint32_t layerChanges_ = 0;
    bool activeSelf_ = true, activeInHierarchy_ = false, template_ = false;
};

// Destroys an object, a component or an asset at the end of the frame, or after `seconds` of game time.
void Destroy(Object& object, float seconds = 0);
// Destroys at once: hooks run and Refs become null inside the call. The memory stays until the frame ends.
void DestroyImmediate(Object& object);

}  // namespace engine

#include "engine/core/SceneObject.inl"
