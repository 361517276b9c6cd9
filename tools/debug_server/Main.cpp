// debug_server KEY_FILE [PORT]: waits for the game's debug console and sends it the lines that are typed here.
// debug_server KEY_FILE ADDRESS_FILE: for a game that runs in the same terminal. Chooses a free port, writes its address to
// the file, and doesn't show the game's log, which the game itself writes to the terminal.
// "/push FILE NAME" stores a file in the game's cache folder, "/help" shows more.
#include <fstream>
#include <iostream>

#include "engine/core/StandardStreams.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"
#include "tools/debugging/DebugServer.h"

using namespace engine;

static void Carry(tools::DebugServer& server, const std::string& line) {
    const std::vector<std::string> words = Split(line, ' ');
    if (words.front() == "/help") {
        fmt::print(
            "player.attr            a command of the console\n"
            "$print(1 + 1)          a line of script\n"
            "reflect scene[0]       looks into living objects; \"reflect help\" tells how\n"
            "/push FILE NAME        stores a file in the game's cache folder\n");
    } else if (words.front() == "/push" && words.size() == 3) {
        server.Push(words[2], AsText(ReadFile(words[1])));
    } else if (!line.empty()) {
        server.Send(line);
    }
}

int main(int count, char** arguments) {
    OutliveReaders();
    if (count < 2) {
        PrintError("Usage: debug_server KEY_FILE [PORT | ADDRESS_FILE]\n");
        return 2;
    }
    try {
        const std::string place = count > 2 ? arguments[2] : "0";
        const std::optional<int> port = ParseNumber<int>(place);
        const std::string key(Trim(ReadTextFile(arguments[1])));
        tools::DebugServer server(uint16_t(port.value_or(0)), key, [&](const std::string& line) {
            if (!port && line.starts_with('[') && !line.starts_with("[echo]")) return;
            std::puts(line.c_str());  // fmt::print would throw if nobody reads the output, and so end the connection
            std::fflush(stdout);
        });
        if (!port) WriteAtomically(place, fmt::format("127.0.0.1:{}\n", server.port()));
        std::printf("debug server on port %d\n", server.port());
        std::fflush(stdout);
        for (std::string line; std::getline(std::cin, line);) try {
                Carry(server, line);
            } catch (const std::exception& e) {
                PrintError(fmt::format("{}\n", e.what()));
            }
    } catch (const std::exception& e) {
        PrintError(fmt::format("debug_server: {}\n", e.what()));
        return 1;
    }
}
