// Data from a debug server, from raw bytes to commands and their arguments. The first byte selects the input: 0 is a
// byte stream as received from the network, any other value a command with the rest as its arguments. Files are written
// to a temporary folder, and there is no web access.
#include "client/Client.h"
#include "client/debug/console/Receivers.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/World.h"
#include "engine/files/Files.h"

using namespace client;
using namespace client::DebugUtils;

namespace {

struct DebuggedClient {
    ScratchFolder folder;
    World world;
    BriskDebugTCP* console;
    std::vector<std::string> words;

    DebuggedClient() {
        Log::echo = false;
        GamePath::writablePath = folder.path().string();
        GamePath::cachePath = (folder / "cache").string();
        fs::create_directories(GamePath::cachePath);
        setenv("all_proxy", "http://127.0.0.1:9", 1);
        InstallClient();
        console = &SceneObject::Create("console").AddComponent<BriskDebugTCP>();
        for (const auto& receiver : MakeCommandReceivers())
            if (const auto* table = dynamic_cast<const CommandReceiver*>(receiver.get()))
                for (const auto& [word, command] : table->words())
                    if (!Leaves(std::string(word))) words.emplace_back(word);
        words.emplace_back("reflect");
    }
    static bool Leaves(const std::string& word) {
        return word.starts_with("http.") || word.starts_with("ping") || word.starts_with("debugfile.get");
    }
    void Say(const std::string& line) {
        if (Leaves(line)) return;
        try {
            console->OnMessage(line, true);
        } catch (const std::exception&) {  // the error is reported to the sender
        }
    }
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static DebuggedClient device;
    if (size == 0) return 0;
    const ByteView rest(data + 1, size - 1);
    if (data[0] != 0) {
        device.Say(device.words[data[0] % device.words.size()] + " " + std::string(AsText(rest)));
        device.world.Frame(0.02f);
        return 0;
    }
    PacketReader reader;
    const auto take = [&](DebugUtils::PacketHolder packet) {
        if (packet->type == PacketType::String) return device.Say(packet->stringData());
        if (packet->type == PacketType::File) try {
                const fs::path stored = packet->WriteFile(GamePath::cachePath);
                if (!fs::weakly_canonical(stored).string().starts_with(GamePath::cachePath)) __builtin_trap();
            } catch (const std::exception&) {
            }
    };
    const size_t half = rest.size() / 2;
    reader.Read(rest.first(half), take);
    reader.Read(rest.subspan(half), take);
    return 0;
}
