// Start-up calls nearly every subsystem, each at a fixed place. The places are names; the owners fill them:
//
//     StartSteps::Provide("Cache::Initialize", Cache::Initialize);  // with the owner's types
//     StartSteps::Run("Cache::Initialize");                         // start-up, at its place
//     co_await StartSteps::Wait("ShaderManager::LoadShader");
//
// What nobody has provided is skipped; the log names it all in one line when loading ends.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class StartSteps {
public:
    // Replaces what was there.
    static void Provide(const std::string& name, std::function<void()> step);
    static void ProvideSequence(const std::string& name, std::function<Sequence()> step);
    static void Remove(const std::string& name);

    static void Run(const std::string& name);
    static Sequence Wait(std::string name);
    // A component by its type's name, none when there is no such type.
    static Component* AddComponent(SceneObject& object, const std::string& type);

    static void ReportMissing();

private:
    static void NoteMissing(const std::string& name);
};

}  // namespace client
