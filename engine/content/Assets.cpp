#include "engine/content/Assets.h"

#include "engine/content/Archive.h"
#include "engine/content/Template.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"

namespace engine {
namespace {

std::vector<Strong<Asset>>& left() {
    static auto* left = new std::vector<Strong<Asset>>;
    return *left;
}

// Follows references from what lives.
class Marker {
public:
    explicit Marker(const std::vector<Strong<Asset>*>& stored) {
        for (const Strong<Asset>* asset : stored)
            if ((*asset)->strongCount() > 1) Mark(*asset->get());  // the other one is the store's own
        auto markScene = [this](const Scene& scene) {
            for (SceneObject* root : scene.roots()) MarkTree(*root);
        };
        for (const std::unique_ptr<Scene>& scene : Scenes::all()) markScene(*scene);
        markScene(Scenes::persistent());
        if (const Scene* arriving = Scenes::arriving()) markScene(*arriving);
    }
    bool IsMarked(const Asset& asset) const { return marked_.contains(&asset); }

private:
    void Mark(Asset& asset) {
        if (!marked_.insert(&asset).second) return;
        if (auto* model = dynamic_cast<Template*>(&asset))
            MarkTree(model->root());
        else if (const Type* type = Type::Find(typeid(asset)))
            Follow(*type, dynamic_cast<void*>(&asset));
    }
    void MarkTree(const SceneObject& root) {
        root.ForEachInTree([this](SceneObject& object) {
            for (const std::unique_ptr<Component>& component : object.components())
                Follow(component->type(), dynamic_cast<void*>(component.get()));
        });
    }
    void Follow(const Type& type, void* value) {
        type.ForEachReference(
            value,
            [](void* self, const Type& reference, void* place) { static_cast<Marker*>(self)->Visit(reference, place); },
            this, true);
    }
    void Visit(const Type& type, void* reference) {
        type.kind == Type::Kind::Any ? Visit(*static_cast<Variant*>(reference)) : Visit(type.access->object(reference));
    }
    void Visit(const Variant& value) {
        if (auto* ref = std::get_if<Ref<Object>>(&value.value())) Visit(ref->get());
        if (value.isList() && lists_.insert(&value.list()).second)
            for (const Variant& each : value.list()) Visit(each);
    }
    void Visit(Object* object) {
        if (auto* asset = dynamic_cast<Asset*>(object)) return Mark(*asset);
        // Part of a template: the whole of it is in use.
        auto* component = dynamic_cast<Component*>(object);
        auto* part = component ? &component->sceneObject() : dynamic_cast<SceneObject*>(object);
        if (part && part->isTemplate())
            if (Template* whole = Template::Of(*part)) Mark(*whole);
    }

    std::unordered_set<const Asset*> marked_;
    std::unordered_set<const Variant::List*> lists_;
};

}  // namespace

void Assets::Keep(Strong<Asset> asset) {
    left().push_back(std::move(asset));
}

Assets::Unloading Assets::UnloadUnreferenced() {
    Unloading gone;
    for (bool again = true; again;) {  // what went may have been the last to hold others
        again = false;
        std::vector<Strong<Asset>*> stored;
        for (Bundle* bundle : Bundle::All())
            for (Strong<Asset>& asset : bundle->loaded_)
                if (asset) stored.push_back(&asset);
        std::erase_if(left(), [](const Strong<Asset>& asset) { return !asset; });
        for (Strong<Asset>& asset : left()) stored.push_back(&asset);
        Marker marker(stored);
        std::vector<Strong<Asset>> going;
        for (Strong<Asset>* asset : stored)
            if (!marker.IsMarked(**asset)) going.push_back(std::move(*asset));
        gone.count += going.size();
        again = !going.empty();
    }
    for (Bundle* bundle : Bundle::All()) bundle->archive_->Know(bundle->loaded_);
    return gone;
}

}  // namespace engine
