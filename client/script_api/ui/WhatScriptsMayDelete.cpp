// What scripts may delete on the player's device: only what lies in the client's own folder.
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/script_api/ui/UIHelper.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace client {

static fs::path OwnFolder() {
    const fs::path folder = fs::weakly_canonical(GamePath::writablePath);
    // Its version file says that it is the client's: a wrong setting must not cost somebody his documents.
    if (GamePath::writablePath.empty() || !fs::exists(folder / AppDataModel::version_json))
        throw InvalidOperation(fmt::format("\"{}\" is no folder of the client's own", folder.string()));
    return folder;
}

void UIHelperServices::DeleteDirectory(const std::string& path, bool recursive) {
    const fs::path own = OwnFolder(),
                   target = fs::weakly_canonical(fs::path(path).parent_path()) / fs::path(path).filename();
    const fs::path inside = target.lexically_normal().lexically_relative(own);
    if (inside.empty() || inside == "." || *inside.begin() == "..")
        throw BadArgument(fmt::format("\"{}\" lies outside the client's own folder", path));
    if (fs::is_symlink(target)) throw BadArgument(fmt::format("\"{}\" is a link", path));
    recursive ? void(fs::remove_all(target)) : void(fs::remove(target));
}

void UIHelperServices::DeleteLocalFile() {
    for (const fs::directory_entry& each : fs::directory_iterator(OwnFolder())) {
        const bool isFolder = each.is_directory() && !each.is_symlink();
        std::error_code error;
        fs::remove_all(each.path(), error);  // of a link only the link itself
        if (error)
            LogError("[DeleteLocalFile]{} {}", isFolder ? " Directory.Delete," : "File.Delete,", error.message());
    }
}

}  // namespace client
