// Runs a creature's commands, one in each layer: what it does, and how it moves beside that.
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
    // Those that run go back to their pools. Nobody is told.
    void OnRecycle() override;

    // In the place of the one in its layer. Whether it may take that place its issuer decides.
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
    int lives_ = 0;  // that have ended
};

}  // namespace client
