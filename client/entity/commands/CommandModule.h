// Runs a creature's commands. There is one command for each layer: 0 for the main action, 1 for movement.
#pragma once

#include "client/entity/commands/Command.h"
#include "client/entity/modules/IEntityModule.h"

namespace client {

class CommandModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    explicit CommandModule(Creature&) {}
    EntityModuleType typeID() const override { return EntityModuleType::CommandModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::commandModule; }
    void OnUpdate() override;
    // Returns the running commands to their pools without calling their hooks.
    void OnRecycle() override;

    // Replaces the command of the same layer. The caller checks before whether that is allowed.
    void RunCommand(CommandPtr command);
    bool StopCommand(int layer, Command* stopByCommand);

    Command* CurrentMainCommand() const { return m_CommandLayers[0].get(); }
    Command* RunningMoveCommand() const { return m_CommandLayers[1].get(); }
    bool OnCommandEvent(eCommandEvent event, int paramID);
    void SendCommandMessage(eCommandType type, eCommandMessage message, int id, int param);
    void OnRemoveBuff(int buffID);

private:
    void ForEachCommand(const std::function<void(Command&)>& call);

    std::array<CommandPtr, 2> m_CommandLayers;
    int lives_ = 0;  // counts how often the creature went back to its pool
};

}  // namespace client
