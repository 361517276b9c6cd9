// Runs the sample's servers in one program. Usage: world CONTENT PEOPLE GAME_PORT CONTENT_PORT [SCENE]. Listens on other
// ports if these are 0 or taken. Ends when its input is closed.
#include <iostream>

#include "client/assets/patch/AssetBundleInfo.h"
#include "engine/core/StandardStreams.h"
#include "engine/files/Files.h"
#include "engine/platform/FolderOwner.h"
#include "sample/server/ContentServer.h"
#include "sample/world/GameWorld.h"

using namespace engine;

// Returns the port, or 0 if another program listens on it.
static uint16_t PortIfFree(const char* word) {
    const auto port = uint16_t(std::stoi(word));
    try {
        sample::Listener(port, [](sample::Connection&) {});
        return port;
    } catch (const std::exception&) {
        return 0;
    }
}

int main(int count, char** words) {
    OutliveReaders();
    if (count < 5) return PrintError("Usage: sample_world CONTENT PEOPLE GAME_PORT CONTENT_PORT [SCENE]\n"), 2;
    try {
        const fs::path content = fs::absolute(words[1]);
        RunAsOwnerOf(content.parent_path());  // as the client does, so that a later server can write the same files
        sample::ContentServer files(PortIfFree(words[4]));
        files.keepsRequests = false;
        auto list = client::AssetBundleInfoList::Read(ReadFile(content / "assetbundleServerInfo.bytes"), "file list");
        for (const client::AssetBundleInfo& info : list.entries())
            files.Offer(
                {info.filePath, info.version, info.group, std::string(AsText(ReadFile(content / info.filePath)))});
        sample::GameWorld world(words[2], PortIfFree(words[3]));
        world.Keep(content.parent_path());
        if (count > 5) world.SetHomeFor(words[5]);
        fmt::print("ready: game {} content {}\n", world.port(), files.port());
        std::fflush(stdout);
        std::string line;
        while (std::getline(std::cin, line)) {
        }
        return 0;
    } catch (const std::exception& e) {
        PrintError(fmt::format("The sample's server can't run: {}\n", e.what()));
        return 1;
    }
}
