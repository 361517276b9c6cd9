// A command that runs child commands, which end and stop together with it.
#pragma once

#include "client/entity/commands/Command.h"

namespace client {

class ParentCommand : public Command {
public:
    using Command::Command;

    void OnCommandStop(Command* stopByCommand) override;
    void OnCommandComplete() override;
    void Reset() override;

protected:
    // Adds a child and starts it at once.
    void AddChildCommnad(CommandPtr child);
    bool hasChildren() const { return !m_ChildCommands.empty(); }
    // Updates the children. Returns the first failure at once, otherwise eRunning while any of them is running.
    eCommandState OnChildCommandUpdate();

private:
    std::vector<CommandPtr> m_ChildCommands;
};

}  // namespace client
