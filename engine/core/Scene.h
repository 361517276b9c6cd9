// Scenes and how they come and go.
//
//     Scenes::Load("Loading");                                   // replaces, at the head of the next frame
//     co_await Scenes::Load("map_12", LoadMode::Added);          // or wait for it
//     Scenes::loaded.Add([](Scene& scene, LoadMode) { ... });
//
// Objects of the old scenes are destroyed before new ones come to life; those marked with KeepAcrossScenes stay. An
// unknown scene ends as a failed operation with a log line, never as none.
#pragma once

#include "engine/core/Siblings.h"
#include "engine/core/Signal.h"

namespace engine {

class SceneObject;

enum class LoadMode { Replacing = 0, Added = 1 };

class Scene {
public:
    const std::string& name() const { return name_; }
    int buildIndex() const { return buildIndex_; }  // its place in the list of built-in scenes, -1 for others
    bool isLoaded() const { return loaded_; }
    const std::vector<SceneObject*>& roots() const;

    Scene(std::string name, int buildIndex) : name_(std::move(name)), buildIndex_(buildIndex) {}

private:
    friend class Scenes;
    friend class SceneObject;
    friend class Transform;
    friend class TreeBuilder;
    friend class World;
    std::string name_;
    int buildIndex_;
    bool loaded_ = false;
    Siblings<SceneObject> roots_;  // owned; destroyed through the world
};

// What makes a scene's objects. Sources of small scenes answer with a plain function.
struct SceneBuilder {
    SceneBuilder(std::nullptr_t = nullptr) {}
    template <std::invocable Build>
    SceneBuilder(Build all) : build(std::move(all)) {}
    explicit operator bool() const { return bool(build); }

    // Called once a frame until it answers 1, while the old scenes still live: makes objects that don't live yet, a few
    // at a time, and tells how much of the work is done. May be empty.
    std::function<float(Scene&)> prepare;
    // Makes the rest and lets it live.
    std::function<void()> build;
};

// A load or unload under way. Waitable.
class SceneOperation {
public:
    bool isDone() const { return done_; }
    bool failed() const { return failed_; }
    float progress() const { return done_ ? 1 : progress_; }
    const std::string& sceneName() const { return sceneName_; }

private:
    friend class Scenes;
    std::string sceneName_;
    LoadMode mode_ = LoadMode::Replacing;
    std::unique_ptr<Scene> scene_;  // until it is loaded
    SceneBuilder builder_;
    bool unload_ = false, done_ = false, failed_ = false;
    float progress_ = 0;
};

class Scenes {
public:
    // Where scenes come from: answers what makes the objects of scene `name`, or none when it doesn't know the scene.
    // The newest source is asked first.
    using Builder = SceneBuilder;
    using Source = std::function<Builder(const std::string& name)>;
    static int AddSource(Source source);
    static void RemoveSource(int id);
    // The built-in scenes in build order.
    static std::vector<std::string> builtIn;

    static std::shared_ptr<SceneOperation> Load(const std::string& name, LoadMode mode = LoadMode::Replacing);
    static std::shared_ptr<SceneOperation> Unload(const std::string& name);

    static Scene& active();
    static bool SetActive(Scene& scene);                      // new objects go there
    static const std::vector<std::unique_ptr<Scene>>& all();  // in load order
    static Scene* Find(std::string_view name);
    // The one that is being prepared, with objects that don't live yet. Mostly none.
    static const Scene* arriving();
    // Holds what survives scene loads.
    static Scene& persistent();

    static Signal<void(Scene& scene, LoadMode mode)> loaded;
    static Signal<void(const std::string& name)> unloaded;
    static Signal<void(Scene* old, Scene* now)> activeChanged;

private:
    friend class World;
    static void CarryOut();  // what was asked for, at the head of a frame
    static void Reset();
    static bool Prepare(SceneOperation& operation);  // whether it can be run
    static void Run(SceneOperation& operation);
    static void Remove(Scene& scene);
    static void Clear(const Scene& scene);
    static std::unique_ptr<Scene> Make(const std::string& name);
    static Scene& Add(std::unique_ptr<Scene> scene);
};

}  // namespace engine
