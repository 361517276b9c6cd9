// A command that others run inside: they begin, end and stop with it.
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
    // It begins at once.
    void AddChildCommnad(CommandPtr child);
    bool hasChildren() const { return !m_ChildCommands.empty(); }
    // The first failure ends the pass; running while one of them runs.
    eCommandState OnChildCommandUpdate();

private:
    std::vector<CommandPtr> m_ChildCommands;
};

}  // namespace client
