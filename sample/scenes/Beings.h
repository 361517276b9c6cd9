// Creates creatures without a map or a server, and effects without bundles, for scenes that demonstrate them.
//
//     Beings::Prepare();
//     Creature& slime = Beings::Make(1);
//     Beings::AddEffect(12, "sparks", [](SceneObject& made) { made.AddComponent<ParticleSystemController>(); });
//     slime.buffs().AddClientBuff(Beings::AddBuff([](buffconfig& row) { row.headeff = 12; }));
#pragma once

#include "engine/core/SceneObject.h"

namespace client {
class Creature;
class GameEffectMgr;
struct buffconfig;
}  // namespace client

namespace sample {

struct Beings {
    // Calls `begin` in the first frame of the scene: pools and managers can't find each other earlier.
    static void WhenReady(std::function<void()> begin);

    // Registers the creature types and creates empty data tables.
    static void Prepare();
    static client::Creature& Make(int64_t handle, int body = 0);
    // Adds a row to the buff table and returns its id.
    static int AddBuff(const std::function<void(client::buffconfig& row)>& fill);

    // Creates the pools and the game's effect manager, which copies templates by name.
    static client::GameEffectMgr& PrepareEffects();
    static void AddTemplate(const char* pool, const std::string& name, engine::SceneObject& made);
    static void AddEffect(int id, const std::string& name, const std::function<void(engine::SceneObject& made)>& fill);
};

}  // namespace sample
