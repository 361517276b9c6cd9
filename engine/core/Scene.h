// Scenes, and how they are loaded and unloaded.
//
//     Scenes::Load("Loading");                                   // replaces all scenes at the start of the next frame
//     co_await Scenes::Load("map_12", LoadMode::Added);          // or wait for it
//     Scenes::loaded.Add([](Scene& scene, LoadMode) { ... });
//
// Objects of the old scenes are destroyed before new ones come to life; those marked with KeepAcrossScenes stay.
// Loading an unknown scene logs an error and returns an operation that fails, never null.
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
    Siblings<SceneObject> roots_;  // the root objects, which the scene owns until the world destroys them
};

// Creates the objects of a scene. For a small scene a plain function is enough.
struct SceneBuilder {
    SceneBuilder(std::nullptr_t = nullptr) {}
    template <std::invocable Build>
    SceneBuilder(Build all) : build(std::move(all)) {}
    explicit operator bool() const { return bool(build); }

    // Called once per frame, while the old scenes still live, until it returns 1: creates objects that aren't alive
    // yet, a few at a time, and returns how much of the work is done. May be empty.
    std::function<float(Scene&)> prepare;
    // Creates the objects that `prepare` hasn't created, and brings all objects of the scene to life.
    std::function<void()> build;
};

// A load or unload in progress. Sequences can wait for it.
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
    std::unique_ptr<Scene> scene_;  // the new scene while it is being prepared, otherwise null
    SceneBuilder builder_;
    bool unload_ = false, done_ = false, failed_ = false;
    float progress_ = 0;
};

class Scenes {
public:
    // A source returns the builder for the scene `name`, or an empty one if it doesn't know the scene. The newest
    // source is asked first.
    using Builder = SceneBuilder;
    using Source = std::function<Builder(const std::string& name)>;
    static int AddSource(Source source);
    static void RemoveSource(int id);
    // Names of the scenes that are built into the program. A scene's index in this list is its `buildIndex`.
    static std::vector<std::string> builtIn;

    static std::shared_ptr<SceneOperation> Load(const std::string& name, LoadMode mode = LoadMode::Replacing);
    static std::shared_ptr<SceneOperation> Unload(const std::string& name);

    static Scene& active();
    static bool SetActive(Scene& scene);                      // makes it the scene in which new objects are created
    static const std::vector<std::unique_ptr<Scene>>& all();  // in load order
    static Scene* Find(std::string_view name);
    // Returns the scene that is being prepared, whose objects aren't alive yet; mostly null.
    static const Scene* arriving();
    // The scene of the objects that survive scene loads.
    static Scene& persistent();

    static Signal<void(Scene& scene, LoadMode mode)> loaded;
    static Signal<void(const std::string& name)> unloaded;
    static Signal<void(Scene* old, Scene* now)> activeChanged;

private:
    friend class World;
    static void CarryOut();  // carries out the requested loads and unloads, at the start of a frame
    static void Reset();
    // continues preparing the scene for one frame; returns whether `Run` can bring it to life now
    static bool Prepare(SceneOperation& operation);
    static void Run(SceneOperation& operation);
    static void Remove(Scene& scene);
    static void Clear(const Scene& scene);
    static std::unique_ptr<Scene> Make(const std::string& name);
    static Scene& Add(std::unique_ptr<Scene> scene);
};

}  // namespace engine
