// Scenes in bundles:
//
//     {"render": {"fog": true}, "objects": [{"name": "Ground"}, {"template": "@props.ab:Tree", "position": [3, 0, 5]}]}
//
// The objects are TreeReader.h's. The other members belong to the rooms that added them:
//
//     SceneFile::AddPart<RenderSettings>("render", &RenderSettings::Of);
//
// A scene is read over many frames, each of which gives it as much time as `Application::backgroundLoadingPriority`
// says, and comes to life in one.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Scene.h"
#include "engine/core/Type.h"
#include "engine/jobs/ThreadPool.h"

namespace engine {

class Component;

class SceneFile {
public:
    // `of` answers what describes the scene; its saved fields are then read. `placed` runs when all objects are there,
    // before they live.
    template <class T>
    static void AddPart(std::string member, T& (*of)(const Scene&), void (*placed)(Scene&) = nullptr) {
        AddPart({std::move(member), &TypeOf<T>(), [of](const Scene& scene) -> void* { return &of(scene); }, placed});
    }
    // What other threads can do for components of this class before they live. The scene waits for them; none: nothing
    // to do.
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
    // None: nobody reads such a member.
    static const Part* FindPart(std::string_view member);
    using Preparation = std::function<JobHandle(Component&)>;

private:
    static void AddPart(Part part);
    static void AddPreparation(const Type& type, Preparation begin);
};

}  // namespace engine
