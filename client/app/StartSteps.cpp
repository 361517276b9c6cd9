/*
 * Keeps a table from names to start-up steps, filled by the owners and called by start-up. Run and
 * Wait look a step up at the moment of the call, so it has to be provided before its place is
 * reached. Names without a step are collected until ReportMissing.
 */
#include "client/app/StartSteps.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {
namespace {

// One of the two is set, depending on the Provide call; a non-empty sequence decides how the step
// is started.
struct Step {
    std::function<void()> call;
    std::function<Sequence()> sequence;
};

// A local static is created on first use, so steps can be provided even during static
// initialisation.
std::map<std::string, Step>& steps() {
    static std::map<std::string, Step> steps;
    return steps;
}

std::vector<std::string>& missing() {
    static std::vector<std::string> missing;
    return missing;
}

}  // namespace

void StartSteps::Provide(const std::string& name, std::function<void()> step) {
    steps()[name] = {std::move(step), nullptr};
}

void StartSteps::ProvideSequence(const std::string& name, std::function<Sequence()> step) {
    steps()[name] = {nullptr, std::move(step)};
}

void StartSteps::Remove(const std::string& name) {
    steps().erase(name);
}

void StartSteps::Run(const std::string& name) {
    auto found = steps().find(name);
    if (found == steps().end()) return NoteMissing(name);
    if (found->second.sequence)
        RunSequence(found->second.sequence());
    else
        found->second.call();
}

// The name is taken by value because a coroutine may outlive the caller's string. Plain and
// missing steps go through Run.
Sequence StartSteps::Wait(std::string name) {
    auto found = steps().find(name);
    if (found != steps().end() && found->second.sequence)
        co_await found->second.sequence();
    else
        Run(name);
}

Component* StartSteps::AddComponent(SceneObject& object, const std::string& type) {
    if (const Type* found = Type::Find(type)) return &object.AddComponent(*found);
    NoteMissing(type);
    return nullptr;
}

void StartSteps::NoteMissing(const std::string& name) {
    // A name is noted once, even if its place is reached repeatedly.
    if (!Contains(missing(), name)) missing().push_back(name);
}

void StartSteps::ReportMissing() {
    if (missing().empty()) return;
    LogInfo("start-up went without {} steps that nothing provides yet: {}", missing().size(),
            fmt::join(std::exchange(missing(), {}), ", "));
}

}  // namespace client
