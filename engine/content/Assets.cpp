#include "engine/content/Assets.h"

#include "engine/content/Archive.h"
#include "engine/content/Template.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

std::vector<Strong<Asset>>& left() {
    static auto* left = new std::vector<Strong<Asset>>;
    return *left;
}

constexpr double whole = std::numeric_limits<double>::infinity();

// Finds the assets in use, by following the references from everything that is alive, as far as there is time.
class Marker {
public:
    static inline std::vector<Marker*> all;

    explicit Marker(const std::vector<Strong<Asset>*>& stored) {
        all.push_back(this);
        MarkHeld(stored);
        const auto takeScene = [this](const Scene& scene) {
            for (SceneObject* root : scene.roots()) TakeTree(*root);
        };
        for (const std::unique_ptr<Scene>& scene : Scenes::all()) takeScene(*scene);
        takeScene(Scenes::persistent());
        if (const Scene* arriving = Scenes::arriving()) takeScene(*arriving);
    }
    ~Marker() { std::erase(all, this); }
    Marker(const Marker&) = delete;

    void Mark(Asset& asset) {
        if (!marked_.insert(asset.instanceId()).second) return;
        if (auto* model = dynamic_cast<Template*>(&asset))
            TakeTree(model->root());
        else
            pending_.emplace_back(&asset);
    }
    // Follows references until the real time reaches `moment`. Returns false if there are more to follow.
    bool FollowUntil(double moment) {
        // forgets the visited lists: since the last frame, new ones may have been created at their addresses
        lists_.clear();
        constexpr size_t some = 16;  // number of objects between two checks of the time
        for (size_t done = 1; !pending_.empty(); ++done) {
            Object* next = pending_.back().get();
            pending_.pop_back();
            if (auto* object = dynamic_cast<SceneObject*>(next))
                for (const std::unique_ptr<Component>& component : object->components())
                    Follow(component->type(), *component);
            else if (const Type* type = next ? Type::Find(typeid(*next)) : nullptr)
                Follow(*type, *next);
            if (done % some == 0 && Time::realTime() >= moment) return pending_.empty();
        }
        return true;
    }
    // Also marks the assets that a Strong has begun to hold during the search, with all that they refer to.
    void CatchUp(const std::vector<Strong<Asset>*>& stored) {
        MarkHeld(stored);
        FollowUntil(whole);
    }
    // Returns whether the asset is in use. One that was created after the search began always counts as needed: objects
    // that aren't visited again may refer to it.
    bool IsNeeded(const Asset& asset) const {
        return asset.instanceId() > begun_ || marked_.contains(asset.instanceId());
    }

private:
    void MarkHeld(const std::vector<Strong<Asset>*>& stored) {
        for (const Strong<Asset>* asset : stored)
            if ((*asset)->strongCount() > 1) Mark(*asset->get());  // the store itself holds one reference
    }
    void TakeTree(const SceneObject& root) {
        root.ForEachInTree([this](SceneObject& object) { pending_.emplace_back(&object); });
    }
    void Follow(const Type& type, Object& object) {
        type.ForEachReference(
            dynamic_cast<void*>(&object),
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
        // A reference to a part of a template keeps the whole template in use.
        auto* component = dynamic_cast<Component*>(object);
        auto* part = component ? &component->sceneObject() : dynamic_cast<SceneObject*>(object);
        if (part && part->isTemplate())
            if (Template* whole = Template::Of(*part)) Mark(*whole);
    }

    const int begun_ = NextInstanceId();
    std::vector<Ref<Object>> pending_;
    std::unordered_set<int> marked_;
    std::unordered_set<const Variant::List*> lists_;
};

}  // namespace

void Assets::Keep(Strong<Asset> asset) {
    left().push_back(std::move(asset));
}

std::vector<Strong<Asset>*> Assets::Stored() {
    std::vector<Strong<Asset>*> stored;
    for (Bundle* bundle : Bundle::All())
        for (Strong<Asset>& asset : bundle->loaded_)
            if (asset) stored.push_back(&asset);
    std::erase_if(left(), [](const Strong<Asset>& asset) { return !asset; });
    for (Strong<Asset>& asset : left()) stored.push_back(&asset);
    return stored;
}

size_t Assets::LetGo(const std::function<bool(const Asset&)>& which) {
    std::vector<Strong<Asset>> going;
    for (Strong<Asset>* asset : Stored())
        if (which(**asset)) going.push_back(std::move(*asset));
    const size_t count = going.size();
    going.clear();
    for (Bundle* bundle : Bundle::All()) bundle->archive_->Know(bundle->loaded_);
    return count;
}

Assets::Unloading Assets::UnloadUnreferenced() {
    Unloading gone;
    // an asset that was freed may have been the last to refer to others, so the search is repeated until nothing is
    // freed
    for (size_t count = 1; count > 0; gone.count += count) {
        Marker marker(Stored());
        marker.FollowUntil(whole);
        count = LetGo([&](const Asset& asset) { return !marker.IsNeeded(asset); });
    }
    return gone;
}

void Assets::NoteAskedFor(Asset& asset) {
    for (Marker* each : Marker::all) each->Mark(asset);
}

Sequence Assets::UnloadInSteps(std::function<double()> secondsOfThisFrame) {
    constexpr int maxRounds = 8;
    std::unordered_set<int> unneeded;  // ids of the assets that weren't needed in the last round
    for (int round = 0; round < maxRounds; ++round) {
        Marker marker(Stored());
        while (!marker.FollowUntil(Time::realTime() + secondsOfThisFrame())) co_await NextFrame();
        marker.CatchUp(Stored());
        std::unordered_set<int> now;
        LetGo([&](const Asset& asset) {
            const int id = asset.instanceId();
            if (marker.IsNeeded(asset)) return false;
            return unneeded.contains(id) || !now.insert(id).second;
        });
        if (now.empty() && unneeded.empty()) break;
        unneeded = std::move(now);
    }
}

}  // namespace engine
