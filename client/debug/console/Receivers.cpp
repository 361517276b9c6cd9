#include "client/debug/console/Receivers.h"

namespace client {

bool CommandReceiver::OnReceiveOnMessage(BriskDebugTCP& owner, const std::string&, const DebugArguments& args, bool) {
    for (const auto& [word, command] : words_)
        if (word == args.word()) return command(owner, args), true;
    return false;
}

std::vector<std::unique_ptr<IBriskDebugCommandReceiver>> MakeCommandReceivers() {
    std::vector<std::unique_ptr<IBriskDebugCommandReceiver>> receivers;
    receivers.push_back(std::make_unique<BuiltInCommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugInternalCommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugNetworkCommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugPhoneCommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugKilnCommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugEntitySystemCommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugFileSystemCommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugGUICommandReceiver>());
    receivers.push_back(std::make_unique<BriskDebugLogMessageCommandReceiver>());
    receivers.push_back(MakeReflectionReceiver());
    return receivers;
}

}  // namespace client
