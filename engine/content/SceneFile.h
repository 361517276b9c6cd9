// Scenes in bundles, which are stored as text:
//
//     {"render": {"fog": true}, "objects": [{"name": "Ground"}, {"template": "@props.ab:Tree", "position": [3, 0, 5]}]}
//
// TreeReader.h describes the objects. The other members belong to the modules that added them:
//
//     SceneFile::AddPart<RenderSettings>("render", &RenderSettings::Of);
//
// A scene is read over many frames, in each for as long as `Application::backgroundLoadingPriority` allows, and comes
// to life in a single one.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Scene.h"
#include "engine/core/Type.h"
#include "engine/jobs/ThreadPool.h"

namespace engine {

class Component;

class SceneFile {
public:
    // Adds a member to the text format of scenes. `of` returns the object whose saved fields are read from this member.
    // `placed` runs when all objects of the scene exist, before they come to life.
    template <class T>
    static void AddPart(std::string member, T& (*of)(const Scene&), void (*placed)(Scene&) = nullptr) {
        AddPart({std::move(member), &TypeOf<T>(), [of](const Scene& scene) -> void* { return &of(scene); }, placed});
    }
    // Adds work that other threads can do for components of this class before they come to life. The scene waits for
    // the returned job; null means that there is nothing to do.
    template <class T>
    static void AddPreparation(JobHandle (*begin)(T&)) {
        AddPreparation(TypeOf<T>(), [begin](Component& component) { return begin(static_cast<T&>(component)); });
    }
    // Lets Scenes::Load find the scenes of open bundles.
    static void ServeFromBundles();

    struct Part {
        std::string member;
        const Type* type;
        std::function<void*(const Scene&)> of;
        void (*placed)(Scene&);
    };
    // Returns the part that reads this member of a scene's text, or null if no module has added one.
    static const Part* FindPart(std::string_view member);
    using Preparation = std::function<JobHandle(Component&)>;

private:
    static void AddPart(Part part);
    static void AddPreparation(const Type& type, Preparation begin);
};

}  // namespace engine
