// Creatures without a map or a server, and effects that are made in code, for scenes that show what both can do.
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
    // Once the scene stands: pools and managers find each other only then.
    static void WhenReady(std::function<void()> begin);

    // Their kinds and empty tables.
    static void Prepare();
    static client::Creature& Make(int64_t handle, int body = 0);
    // Answers its number.
    static int AddBuff(const std::function<void(client::buffconfig& row)>& fill);

    // Pools and the game's effect manager, which makes copies of templates by their names.
    static client::GameEffectMgr& PrepareEffects();
    static void AddTemplate(const char* pool, const std::string& name, engine::SceneObject& made);
    static void AddEffect(int id, const std::string& name, const std::function<void(engine::SceneObject& made)>& fill);
};

}  // namespace sample
