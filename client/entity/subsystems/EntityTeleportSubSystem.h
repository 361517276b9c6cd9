// The server moves entities from one place to another: with a skill's behaviour that shows it, or at once. Scripts may
// change each teleport, or take it over.
//
//     manager.SubSystem<EntityTeleportSubSystem>()->HandleEntityTeleport(handle, {.x = 3200, .z = 1200});
#pragma once

#include "client/entity/subsystems/ISubSystem.h"

namespace client {

class EntityTeleportSubSystem : public SubSystemBase {
public:
    enum TeleportType : uint8_t { byAction = 0, byKick = 2, byPointAndResetCamera = 3 };  // others: by teleport point

    struct Teleport {
        int actionID = 0;  // of a skill's action or a teleport point; below 1: none
        int x = 0, z = 0;  // centimetres
        uint16_t endDir = 0;
        uint8_t type = byAction;
    };
    // Answers the id of the action, and perhaps (type) or (x, z, end direction, type); nothing when it does it itself.
    using Override = std::function<std::optional<std::vector<int>>(int64_t handle, int actionID, int x, int z,
                                                                   int endDir, int type)>;
    static inline Override entityTeleportCallback;

    void HandleEntityTeleport(int64_t entityHandle, Teleport teleport);

    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override {}
    void OnEnterEntityWorld(Creature& creature) override {}
    void OnKillAllEntities() override {}

private:
    // True when it is the scripts' now.
    static bool TeleportLuaOverride(int64_t handle, Teleport& teleport);
    // False when they know nothing of the action.
    static bool TeleportByAction(Creature& creature, const Teleport& teleport);
    static bool TeleportByTeleportPoint(Creature& creature, const Teleport& teleport);
};

}  // namespace client
