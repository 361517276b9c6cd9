#include "engine/core/SceneObject.h"

#include "engine/core/ClaimsByObject.h"
#include "engine/core/Errors.h"
#include "engine/core/MainThread.h"
#include "engine/core/Naming.h"
#include "engine/core/TransformClaim.h"
#include "engine/core/TreeBuilder.h"
#include "engine/core/World.h"

namespace engine {

SceneObject::SceneObject(std::string name, Scene* scene, const Type& transform) : scene_(scene) {
    SetName(std::move(name));
    components_.push_back(MakeComponent(transform));
    transform_ = static_cast<Transform*>(components_[0].get());
    ++World::current().objectCount_;
}

std::unique_ptr<Component> SceneObject::MakeComponent(const Type& type) {
    if (!type.make || !type.Is(TypeOf<Component>()))
        throw BadArgument(fmt::format("{} can't be added to an object", type.fullName));
    std::unique_ptr<Component> made(static_cast<Component*>(type.Upcast(type.make(), TypeOf<Component>())));
    made->sceneObject_ = this;
    made->type_ = &type;
    made->serial_ = World::current().nextSerial_++;
    return made;
}

SceneObject::~SceneObject() {
    if (World::exists()) --World::current().objectCount_;
}

SceneObject& SceneObject::Create(std::string name, Transform* parent) {
    AssertMainThread();
    if (parent) parent->sceneObject().CheckAlive();
    Scene* scene = parent ? parent->sceneObject().scene() : &Scenes::active();
    auto* object = new SceneObject(std::move(name), scene, TypeOf<Transform>());
    if (parent) {
        object->transform_->parent_ = parent;
        parent->children_.Add(*object->transform_);
        object->template_ = parent->sceneObject().template_;
    } else {
        scene->roots_.Add(*object);
    }
    object->RefreshActive();
    return *object;
}

void SceneObject::CheckAlive() const {
    if (!alive()) throw MissingObject(fmt::format("\"{}\" was changed after it was destroyed", name()));
}

void SceneObject::SetTag(const std::string& tag) {
    Tags::Check(tag);
    tag_ = tag;
}

// Never destroyed: a claim may end while static objects are destroyed.
static auto& claimedLayers() {
    static auto* claims =
        new SetterClaims(&SceneObject::SetLayer, +[](SceneObject& copy, int layer) { copy.SetLayer(layer); });
    return *claims;
}
static auto& claimedActivity() {
    static auto* claims = new SetterClaims(&SceneObject::SetActive, &TreeBuilder::SetActive);
    return *claims;
}
static void CheckLayer(int layer) {
    if (layer < 0 || layer >= Layers::count) throw OutOfRange(fmt::format("layer {} is not between 0 and 31", layer));
}
void ClaimLayer(Claim<int>& claim, SceneObject& object, int layer) {
    CheckLayer(layer);
    claimedLayers().Set(claim, object, layer, object.layer());
}
void ClaimSwitch(Claim<bool>& claim, SceneObject& object, bool active) {
    claimedActivity().Set(claim, object, active, object.activeSelf());
}
std::vector<CopyWithoutClaims>& WaysToCopyUnclaimed() {
    static auto* ways = new std::vector<CopyWithoutClaims>;
    return *ways;
}
std::vector<std::function<void(const Transform&)>>& TransformClaimLists() {
    static auto* lists = new std::vector<std::function<void(const Transform&)>>;
    return *lists;
}
void DropClaims(SceneObject& object) {
    for (const auto& drop : TransformClaimLists()) drop(object.transform());
    claimedLayers().Drop(object);
    claimedActivity().Drop(object);
}

void SceneObject::SetLayer(int layer) {
    CheckLayer(layer);
    if (claimedLayers().Keeps(*this, layer)) return;
    layerChanges_ += layer_ != layer;
    layer_ = layer;
}

void SceneObject::SetActive(bool active) {
    if (claimedActivity().Keeps(*this, active) || activeSelf_ == active) return;
    activeSelf_ = active;
    RefreshActive();
}

// Sets the flags of the whole tree before any hook runs, so that each hook sees the final state of all objects.
void SceneObject::RefreshActive() {
    auto shouldBe = [](const SceneObject& object) {
        const Transform* parent = object.transform_->parent();
        return object.activeSelf_ && !object.template_ && (!parent || parent->sceneObject().activeInHierarchy_);
    };
    if (shouldBe(*this) == activeInHierarchy_) return;  // nothing changes below either
    // emptied lists that nested calls reuse, to save allocations
    static std::vector<std::vector<Ref<Component>>> spares;
    std::vector<Ref<Component>> changed;
    if (!spares.empty()) {
        changed = std::move(spares.back());
        spares.pop_back();
    }
    ForEachInTree([&](SceneObject& object) {
        const bool active = shouldBe(object);
        if (active == object.activeInHierarchy_) return;
        object.activeInHierarchy_ = active;
        for (const std::unique_ptr<Component>& component : object.components_) changed.push_back(component.get());
    });
    for (const Ref<Component>& component : changed) {
        if (component) World::current().Refresh(*component);
        if (component && !component->sceneObject_->activeInHierarchy_) component->StopAllSequences();
    }
    changed.clear();
    spares.push_back(std::move(changed));
}

void SceneObject::KeepAcrossScenes() {
    if (transform_->parent()) {
        LogWarning("\"{}\" has a parent; only roots survive scene loads, with their children", name());
        return;
    }
    if (scene_ == &Scenes::persistent() || !scene_) return;
    scene_->roots_.Remove(*this);
    Scenes::persistent().roots_.Add(*this);
    ForEachInTree([](SceneObject& object) { object.scene_ = &Scenes::persistent(); });
}

Component& SceneObject::AddComponent(const Type& type, const std::function<void(Component&)>& fill) {
    AssertMainThread();
    CheckAlive();
    World& world = World::current();
    std::unique_ptr<Component> made = MakeComponent(type);
    Component& component = *made;
    const bool isTransform = type.Is(TypeOf<Transform>());
    isTransform ? ReplaceTransform(std::move(made)) : components_.push_back(std::move(made));
    if (fill) {
        // no hook runs until `fill` has returned, since `fill` may disable or destroy the component
        World::Filling filling(component);
        fill(component);
    }
    if (!component.alive()) return component;
    if (!template_ && !isTransform)
        for (HookList& hooks : world.hooks_) hooks.Place(component);
    world.Refresh(component);
    return component;
}

Component* SceneObject::GetComponent(const Type& type) const {
    for (const std::unique_ptr<Component>& component : components_)
        if (component->type().Is(type)) return component.get();
    return nullptr;
}

void SceneObject::ReplaceTransform(std::unique_ptr<Component> fresh) {
    // the new transform must be of a derived class, so that it can do all that the present one does
    const Type& present = *transform_->type_;
    if (fresh->type_ == &present || !fresh->type_->Is(present))
        throw InvalidOperation(
            fmt::format("the transform of \"{}\" can't be replaced: it is already a {}", name(), present.shortName));
    auto& next = static_cast<Transform&>(*fresh);
    next.TakeOver(*transform_);
    // Refs to the old transform lead to the new one from now on: windows list their parts by transform, and a part may
    // get its UI transform later.
    TreeBuilder::Inherit(next, *transform_);
    transform_ = &next;
    World::current().Kill(*components_[0]);
    components_.insert(components_.begin(), std::move(fresh));
}

std::vector<SceneObject*> SceneObject::Tree() const {
    std::vector<SceneObject*> tree;
    ForEachInTree([&](SceneObject& object) { tree.push_back(&object); });
    return tree;
}

static bool VisitActive(SceneObject& object, const std::function<bool(SceneObject&)>& visit) {
    if (!object.activeInHierarchy()) return false;
    if (visit(object)) return true;
    for (Transform* child : object.transform().children())
        if (VisitActive(child->sceneObject(), visit)) return true;
    return false;
}

// Visits the roots of all scenes, those of the active scene first, until `visit` returns true.
static void ForEachRoot(const std::function<bool(SceneObject&)>& visit) {
    const auto visitScene = [&](const Scene& scene) {
        return std::any_of(scene.roots().begin(), scene.roots().end(), [&](SceneObject* root) { return visit(*root); });
    };
    if (visitScene(Scenes::active())) return;
    for (const std::unique_ptr<Scene>& scene : Scenes::all())
        if (scene.get() != &Scenes::active() && visitScene(*scene)) return;
    visitScene(Scenes::persistent());
}

void SceneObject::ForEachActive(const std::function<bool(SceneObject&)>& visit) {
    ForEachRoot([&](SceneObject& root) { return VisitActive(root, visit); });
}

SceneObject* SceneObject::Find(std::string_view path) {
    bool fromRoot = path.starts_with('/');
    if (fromRoot) path.remove_prefix(1);
    size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    SceneObject* found = nullptr;
    const auto isFound = [&](SceneObject& object) {
        if (object.name() != first) return false;
        Transform* at = &object.transform();
        if (slash != std::string_view::npos) at = at->Find(path.substr(slash + 1));
        if (!at || !at->sceneObject().activeInHierarchy()) return false;
        found = &at->sceneObject();
        return true;
    };
    if (fromRoot)
        ForEachRoot(isFound);
    else
        ForEachActive(isFound);
    return found;
}

SceneObject* SceneObject::FindWithTag(const std::string& tag) {
    Tags::Check(tag);
    SceneObject* found = nullptr;
    ForEachActive([&](SceneObject& object) { return object.tag() == tag && (found = &object); });
    return found;
}

std::vector<SceneObject*> SceneObject::FindAllWithTag(const std::string& tag) {
    Tags::Check(tag);
    std::vector<SceneObject*> all;
    ForEachActive([&](SceneObject& object) {
        if (object.tag() == tag) all.push_back(&object);
        return false;
    });
    return all;
}

}  // namespace engine
