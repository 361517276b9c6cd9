// The receivers of console commands, in the order in which they are tried. Each is a table of commands and their
// functions.
#pragma once

#include "client/debug/console/BriskDebugTCP.h"

namespace client {

class CommandReceiver : public IBriskDebugCommandReceiver {
public:
    using Command = std::function<void(BriskDebugTCP& console, const DebugArguments& args)>;
    using Words = std::vector<std::pair<std::string_view, Command>>;

    bool OnReceiveOnMessage(BriskDebugTCP& owner, const std::string& msg, const DebugArguments& args,
                            bool remote) override;
    const Words& words() const { return words_; }

protected:
    explicit CommandReceiver(Words words) : words_(std::move(words)) {}

private:
    Words words_;
};

#define COMMAND_RECEIVER(Name)                  \
    class Name final : public CommandReceiver { \
    public:                                     \
        Name();                                 \
    }
COMMAND_RECEIVER(BuiltInCommandReceiver);             // commands for the console itself: panels, remote control
COMMAND_RECEIVER(BriskDebugInternalCommandReceiver);  // commands for the configuration
COMMAND_RECEIVER(BriskDebugNetworkCommandReceiver);
COMMAND_RECEIVER(BriskDebugPhoneCommandReceiver);
COMMAND_RECEIVER(BriskDebugKilnCommandReceiver);          // commands for the engine
COMMAND_RECEIVER(BriskDebugEntitySystemCommandReceiver);  // commands for the local player and all other entities
COMMAND_RECEIVER(BriskDebugFileSystemCommandReceiver);
COMMAND_RECEIVER(BriskDebugGUICommandReceiver);
COMMAND_RECEIVER(BriskDebugLogMessageCommandReceiver);
#undef COMMAND_RECEIVER

// The command "reflect LINE", which inspects live objects; see reflection/Debugger.h.
std::unique_ptr<IBriskDebugCommandReceiver> MakeReflectionReceiver();

std::vector<std::unique_ptr<IBriskDebugCommandReceiver>> MakeCommandReceivers();

}  // namespace client
