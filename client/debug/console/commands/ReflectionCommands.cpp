// The command "reflect LINE" of the remote console. The variable "scene" contains the roots of all loaded scenes.
#include "client/debug/SceneRoots.h"
#include "client/debug/console/Receivers.h"
#include "client/debug/reflection/Debugger.h"

namespace client {
namespace {

class ReflectionReceiver final : public IBriskDebugCommandReceiver {
public:
    ReflectionReceiver() { debugger_.RegisterCommands(); }

    bool OnReceiveOnMessage(BriskDebugTCP& owner, const std::string& msg, const DebugArguments& args, bool) override {
        if (args.word() != "reflect") return false;
        debugger_.echoAction = [&owner](const std::string& text) { owner.Echo(text); };
        debugger_.context().SetVariable("scene", Roots());
        debugger_.Parse(msg.size() > 8 ? msg.substr(8) : "");
        return true;
    }

private:
    static ReflectionDebugger::TreeNode Roots() {
        Variant::List roots;
        for (SceneObject* root : SceneRoots()) roots.emplace_back(root);
        auto node = ReflectionDebugger::ReflectTreeObject::CreateTemp(roots, "scene");
        node->name = node->path = "scene";
        return node;
    }

    ReflectionDebugger::Debugger debugger_;
};

}  // namespace

std::unique_ptr<IBriskDebugCommandReceiver> MakeReflectionReceiver() {
    return std::make_unique<ReflectionReceiver>();
}

}  // namespace client
