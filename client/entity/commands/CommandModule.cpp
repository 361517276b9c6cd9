#include "client/entity/commands/CommandModule.h"

#include "engine/core/Log.h"

namespace client {
namespace {

eCommandState UpdateSafely(Command& command) {
    try {
        return command.Update();
    } catch (const std::exception& e) {
        LogException(e, fmt::format("command of kind {} ends", int(command.CommandType())));
        return eCommandState::eFail;
    }
}

}  // namespace

void CommandModule::OnUpdate() {
    for (CommandPtr& layer : m_CommandLayers) {
        Command* command = layer.get();
        if (!command) continue;
        Command::InUse use(*command);
        const eCommandState state = UpdateSafely(*command);
        if (layer.get() != command) continue;  // the command was stopped or replaced during its own update
        if (state == eCommandState::eFail || state == eCommandState::eSuccess)
            std::exchange(layer, {})->OnCommandComplete();
    }
}

void CommandModule::OnRecycle() {
    ++lives_;
    for (CommandPtr& layer : m_CommandLayers) layer = nullptr;
}

void CommandModule::RunCommand(CommandPtr command) {
    const size_t layer = size_t(command->CommandLayer());
    if (layer >= m_CommandLayers.size()) return;
    // Callbacks at the end of the old command may start another one or despawn the creature.
    const int life = lives_;
    for (int i = 0; i < 8 && StopCommand(int(layer), command.get()); ++i) {
    }
    if (lives_ != life) return;
    Command* running = (m_CommandLayers[layer] = std::move(command)).get();
    Command::InUse use(*running);
    running->OnAwake();
}

bool CommandModule::StopCommand(int layer, Command* stopByCommand) {
    if (size_t(layer) >= m_CommandLayers.size() || !m_CommandLayers[size_t(layer)]) return false;
    std::exchange(m_CommandLayers[size_t(layer)], {})->OnCommandStop(stopByCommand);
    return true;
}

void CommandModule::ForEachCommand(const std::function<void(Command&)>& call) {
    for (CommandPtr& layer : m_CommandLayers) {
        if (!layer) continue;
        Command::InUse use(*layer);
        call(*layer);
    }
}

bool CommandModule::OnCommandEvent(eCommandEvent event, int paramID) {
    Command* main = CurrentMainCommand();
    if (!main) return false;
    Command::InUse use(*main);
    return main->OnCommandEvent(event, paramID);
}
void CommandModule::SendCommandMessage(eCommandType type, eCommandMessage message, int id, int param) {
    ForEachCommand([&](Command& command) { command.SendMessage(message, type, id, param); });
}
void CommandModule::OnRemoveBuff(int buffID) {
    ForEachCommand([&](Command& command) { command.OnRemoveBuff(buffID); });
}

}  // namespace client
