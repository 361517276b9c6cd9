// Game content in a scratch folder: bundles shipped with the program, downloaded bundles, and the services that manage
// them.
//
//     AssetWorld world;
//     world.Ship({"ui/login.ab", 1, 0, "old"});
//     world.StartPatching(server.address() + "/files");
//     ASSERT_TRUE(world.RunUntil([&] { return done; }));
#pragma once

#include <unistd.h>

#include "client/assets/AssetTypes.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/assets/patch/WWWLoader.h"
#include "client/assets/patch/WWWRequest.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Checksum.h"
#include "engine/files/Files.h"
#include "sample/server/ContentServer.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

class AssetWorld : public TestWorld {
    ScratchFolder scratch_;
    std::vector<AssetBundleInfo> shipped_;

    // Writes a shipped file, but only if its content has changed: a second start may find a disk that can't be written.
    void Provide(const std::string& name, const Bytes& bytes) const {
        const fs::path file = folder / "shipped" / name;
        if (!fs::exists(file) || ReadFile(file) != bytes) WriteAtomically(file, bytes);
    }

public:
    // Uses a scratch folder of its own unless `where` is given.
    explicit AssetWorld(const fs::path& where = {}) : folder(where.empty() ? scratch_.path() : where) {
        RegisterAssetTypes();
        GamePath::writablePath = (folder / "user").string();
        GamePath::writableAssetBundlePath = (folder / "user/bundles").string();
        GamePath::streamingAssetsAssetBundlePath = (folder / "shipped").string();
        GamePath::streamingAssetsAssetBundleUrl = "file://" + GamePath::streamingAssetsAssetBundlePath;
        GamePath::cachePath = GamePath::writablePath;
        AppDataModel::Reset();
        WWWLoader::downloadTimeCheckInterval = 0;
        KilnWebRequestFileDownloader::stallTimeout = 30;

        SceneObject& loaders = SceneObject::Create("[Runtime]Loaders");
        updates = &loaders.AddComponent<UpdateManager>();
        downloads = &loaders.AddComponent<WWWLoader>();
        requests = &loaders.AddComponent<WWWRequest>();
        WWWLoader::parseDownloadURL = [this](const AssetBundleInfo& info) { return updates->MakeDownloadURL(info); };
        WWWLoader::onFileDownloadSuccessCallback = [this](const AssetBundleInfo& info) {
            updates->UpdateLocalFileVersion(info);
        };
    }

    const fs::path folder;
    UpdateManager* updates;
    WWWLoader* downloads;
    WWWRequest* requests;

    // Adds the file to those that are shipped with the program.
    void Ship(const sample::ContentServer::File& file) {
        Provide(file.path, ToBytes(file.bytes));
        shipped_.push_back(Describe(file));
    }
    static AssetBundleInfo Describe(const sample::ContentServer::File& file) {
        AssetBundleInfo info;
        info.filePath = file.path;
        info.version = file.version;
        info.crc = Crc32(AsBytes(file.bytes));
        info.fileSize = int64_t(file.bytes.size());
        info.group = file.group;
        return info;
    }

    void ShipList() const { Provide(UpdateDefines::server_filename, AssetBundleInfoList("shipped", shipped_).Write()); }

    void StartPatching(const std::string& contentAddress) {
        ShipList();
        SequenceHandle start = updates->StartSequence(updates->Initialize());
        EXPECT_TRUE(RunUntil([&] { return start.isDone(); }));
        updates->SetCDNBaseURL(contentAddress);
    }
    // Downloads the server's file list and returns its version, or -1 on failure.
    int FetchList(const std::string& address, const std::string& md5 = "") {
        std::optional<int> version;
        updates->DownloadFileListManifest(address, md5, [&](const std::string&, int top) { version = top; });
        EXPECT_TRUE(RunUntil([&] { return version.has_value(); }));
        return version.value_or(-2);
    }

    // Runs frames at about real time, because servers and disks need real time.
    template <class Condition>
    bool RunUntil(Condition condition, double seconds = 20) {
        for (double end = Time::realTime() + seconds; !condition(); usleep(500)) {
            if (Time::realTime() > end) return false;
            Frame(0.01f);
        }
        return true;
    }

    std::string Downloaded(const std::string& path) const {
        fs::path file = folder / "user/bundles" / path;
        return fs::exists(file) ? ReadTextFile(file) : "";
    }
};

}  // namespace client
