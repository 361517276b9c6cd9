#include "engine/core/Scene.h"

#include "engine/core/Errors.h"
#include "engine/core/World.h"

namespace engine {
namespace {

struct State {
    std::vector<std::unique_ptr<Scene>> scenes;
    std::vector<std::unique_ptr<Scene>> removed;  // listeners may still hold them; freed with the world
    Scene persistent{"[Persistent]", -1};
    Scene* active = nullptr;
    std::vector<std::pair<int, Scenes::Source>> sources;
    int nextSource = 1;
    std::deque<std::shared_ptr<SceneOperation>> asked;
};

State& state() {
    static State* state = new State;
    return *state;
}

Scenes::Builder FindBuilder(const std::string& name) {
    for (size_t i = state().sources.size(); i-- > 0;)
        if (Scenes::Builder builder = state().sources[i].second(name)) return builder;
    return nullptr;
}

}  // namespace

const std::vector<SceneObject*>& Scene::roots() const {
    return roots_.all();
}

std::vector<std::string> Scenes::builtIn;
Signal<void(Scene&, LoadMode)> Scenes::loaded;
Signal<void(const std::string&)> Scenes::unloaded;
Signal<void(Scene*, Scene*)> Scenes::activeChanged;

int Scenes::AddSource(Source source) {
    state().sources.emplace_back(state().nextSource, std::move(source));
    return state().nextSource++;
}

void Scenes::RemoveSource(int id) {
    std::erase_if(state().sources, [&](auto& source) { return source.first == id; });
}

std::shared_ptr<SceneOperation> Scenes::Load(const std::string& name, LoadMode mode) {
    auto operation = std::make_shared<SceneOperation>();
    operation->sceneName_ = name;
    operation->mode_ = mode;
    state().asked.push_back(operation);
    return operation;
}

std::shared_ptr<SceneOperation> Scenes::Unload(const std::string& name) {
    auto operation = Load(name, LoadMode::Added);
    operation->unload_ = true;
    return operation;
}

Scene& Scenes::active() {
    if (!state().active) state().active = &Add(Make(""));
    return *state().active;
}

bool Scenes::SetActive(Scene& scene) {
    if (!scene.isLoaded()) return false;
    if (state().active == &scene) return true;
    Scene* old = std::exchange(state().active, &scene);
    activeChanged.Fire(old, &scene);
    return true;
}

const std::vector<std::unique_ptr<Scene>>& Scenes::all() {
    return state().scenes;
}

Scene* Scenes::Find(std::string_view name) {
    for (const std::unique_ptr<Scene>& scene : state().scenes)
        if (scene->name() == name) return scene.get();
    return nullptr;
}

Scene& Scenes::persistent() {
    return state().persistent;
}

std::unique_ptr<Scene> Scenes::Make(const std::string& name) {
    auto place = std::find(builtIn.begin(), builtIn.end(), name);
    return std::make_unique<Scene>(name, place == builtIn.end() ? -1 : int(place - builtIn.begin()));
}

Scene& Scenes::Add(std::unique_ptr<Scene> made) {
    Scene& scene = *state().scenes.emplace_back(std::move(made));
    scene.loaded_ = true;
    return scene;
}

const Scene* Scenes::arriving() {
    return state().asked.empty() ? nullptr : state().asked.front()->scene_.get();
}

// Carries out requests one after the other: while a scene is being prepared, later ones wait.
void Scenes::CarryOut() {
    for (size_t left = state().asked.size(); left > 0 && !state().asked.empty(); --left) {
        const std::shared_ptr<SceneOperation> operation = state().asked.front();
        try {
            if (!operation->unload_ && !Prepare(*operation)) return;
            state().asked.pop_front();
            Run(*operation);
        } catch (const std::exception& e) {
            operation->failed_ = true;
            if (!state().asked.empty() && state().asked.front() == operation) state().asked.pop_front();
            LogException(e, fmt::format("scene \"{}\"", operation->sceneName_));
        }
        operation->builder_ = nullptr;  // its objects must be freed before their scene
        operation->scene_.reset();
        operation->done_ = true;
    }
}

bool Scenes::Prepare(SceneOperation& operation) {
    if (!operation.scene_) {
        operation.builder_ = FindBuilder(operation.sceneName_);
        if (!operation.builder_) throw KeyNotFound("no such scene");
        operation.scene_ = Make(operation.sceneName_);
    }
    if (!operation.builder_.prepare) return true;
    const float done = operation.builder_.prepare(*operation.scene_);
    operation.progress_ = 0.9f * done;  // bringing the objects to life counts as the last tenth
    return done >= 1;
}

void Scenes::Run(SceneOperation& operation) {
    if (operation.unload_) {
        Scene* scene = Find(operation.sceneName_);
        if (!scene) throw KeyNotFound("it isn't loaded");
        Remove(*scene);
        return;
    }
    // Removes only as many scenes as there are now: objects that listeners create meanwhile go into a new scene, which
    // stays.
    if (operation.mode_ == LoadMode::Replacing)
        for (size_t left = state().scenes.size(); left > 0; --left) Remove(*state().scenes.front());
    Scene& scene = Add(std::move(operation.scene_));
    Scene* previous = state().active;
    if (operation.mode_ == LoadMode::Replacing || !previous) SetActive(scene);
    {
        // New objects are created in the active scene, so the new scene is the active one while its objects are
        // created.
        Scene* outer = std::exchange(state().active, &scene);
        World::Assembly assembly;
        try {
            operation.builder_.build();
        } catch (...) {
            state().active = outer;
            throw;
        }
        state().active = outer;
    }
    loaded.Fire(scene, operation.mode_);
}

// Destroys all objects of a scene, including those that destroy hooks create meanwhile. Objects that come back again
// and again (two may recreate each other) are destroyed without their hooks.
void Scenes::Clear(const Scene& scene) {
    World& world = World::current();
    for (size_t left = scene.roots_.count() + 1000; scene.roots_.count() > 0; left -= left > 0) {
        SceneObject& root = *scene.roots().back();
        if (left == 0) {
            LogError("\"{}\" is created again whenever it is destroyed", root.name());
            world.Silence(root);
        }
        world.Kill(root);
    }
}

void Scenes::Remove(Scene& scene) {
    Clear(scene);
    scene.loaded_ = false;
    auto place =
        std::find_if(state().scenes.begin(), state().scenes.end(), [&](auto& each) { return each.get() == &scene; });
    state().removed.push_back(std::move(*place));
    state().scenes.erase(place);
    const bool wasActive = state().active == &scene;
    if (wasActive) state().active = state().scenes.empty() ? nullptr : state().scenes.front().get();
    unloaded.Fire(scene.name());
    if (wasActive && state().active) activeChanged.Fire(&scene, state().active);
}

void Scenes::Reset() {
    while (!state().scenes.empty()) Remove(*state().scenes.front());
    Clear(persistent());
    for (auto& operation : state().asked) {
        operation->builder_ = nullptr;
        operation->scene_.reset();
        operation->done_ = operation->failed_ = true;
    }
    state().asked.clear();
    state().removed.clear();
    state().active = nullptr;
}

}  // namespace engine
