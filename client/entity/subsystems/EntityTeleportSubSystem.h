// Executes the teleports that the server orders: immediately, or with the animation of a skill. Scripts may change each
// teleport or handle it themselves.
//
//     manager.SubSystem<EntityTeleportSubSystem>()->HandleEntityTeleport(handle, {.x = 3200, .z = 1200});
#pragma once

#include "client/entity/subsystems/ISubSystem.h"

namespace client {

class EntityTeleportSubSystem : public SubSystemBase {
public:
    // How the creature is teleported. Values that aren't listed here mean a teleport to a teleport point, too.
    enum TeleportType : uint8_t { byAction = 0, byKick = 2, byPointAndResetCamera = 3 };

    struct Teleport {
        int actionID = 0;  // depending on `type`, the id of a skill action or of a teleport point; below 1: none
        int x = 0, z = 0;  // in centimetres
        uint16_t endDir = 0;
        uint8_t type = byAction;
    };
    // A function of the scripts that is called before each teleport and may change it. Returns {action id, type} or
    // {action id, x, z, end direction, type}, or nothing if the scripts handle the teleport themselves.
    using Override = std::function<std::optional<std::vector<int>>(int64_t handle, int actionID, int x, int z,
                                                                   int endDir, int type)>;
    static inline Override entityTeleportCallback;

    void HandleEntityTeleport(int64_t entityHandle, Teleport teleport);

    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override {}
    void OnEnterEntityWorld(Creature& creature) override {}
    void OnKillAllEntities() override {}

private:
    // Lets the scripts change `teleport`. Returns true if they handle it themselves.
    static bool TeleportLuaOverride(int64_t handle, Teleport& teleport);
    // Carry out a teleport. Return false if the tables don't contain the action.
    static bool TeleportByAction(Creature& creature, const Teleport& teleport);
    static bool TeleportByTeleportPoint(Creature& creature, const Teleport& teleport);
};

}  // namespace client
