#include "client/entity/commands/ParentCommand.h"

namespace client {

void ParentCommand::AddChildCommnad(CommandPtr child) {
    Command* added = m_ChildCommands.emplace_back(std::move(child)).get();
    InUse use(*added);
    added->OnAwake();
}

eCommandState ParentCommand::OnChildCommandUpdate() {
    eCommandState answer = eCommandState::eSuccess;
    for (size_t i = 0; i < m_ChildCommands.size(); ++i) {  // a child may stop this command and clear the list
        const eCommandState state = m_ChildCommands[i]->Update();
        if (state == eCommandState::eFail) return state;
        if (state == eCommandState::eRunning) answer = state;
    }
    return answer;
}

void ParentCommand::OnCommandStop(Command* stopByCommand) {
    InUse use(*this);
    for (const CommandPtr& child : std::exchange(m_ChildCommands, {})) child->OnCommandStop(stopByCommand);
    Command::OnCommandStop(stopByCommand);
}

void ParentCommand::OnCommandComplete() {
    InUse use(*this);
    for (const CommandPtr& child : std::exchange(m_ChildCommands, {})) child->OnCommandComplete();
    Command::OnCommandComplete();
}

void ParentCommand::Reset() {
    m_ChildCommands.clear();
    Command::Reset();
}

}  // namespace client
