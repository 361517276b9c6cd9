/*
 * Keeps the enabled drawers in a list and calls their OnGUI, logging the exception of one so that
 * the others still run.
 */
#include "engine/ui/ImmediateDrawer.h"

#include "engine/core/Log.h"

namespace engine {

static std::vector<Ref<ImmediateDrawer>>& All() {
    static auto* all = new std::vector<Ref<ImmediateDrawer>>;
    return *all;
}

void ImmediateDrawer::OnEnable() {
    All().push_back(this);
}
void ImmediateDrawer::OnDisable() {
    std::erase(All(), Ref<ImmediateDrawer>(this));
}

void ImmediateDrawer::RunAll() {
    // Goes through a copy, because an OnGUI that disables its drawer erases it from the list.
    for (const Ref<ImmediateDrawer>& each : std::vector(All())) try {
            if (each) each->OnGUI();
        } catch (const std::exception& e) {
            LogException(e, each ? "OnGUI of " + each->Describe() : "OnGUI");
        }
}

}  // namespace engine
