#include "client/assets/patch/LocalVersionTable.h"

#include <boost/json.hpp>

#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/files/FileHelper.h"
#include "engine/core/Attempt.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Removing.h"
#include "engine/json/Json.h"

namespace client {
namespace {

void WriteJsonCopy(const std::string& path, const LocalVersionTable& table) {
    if (!UpdateDefines::IsSaveAsJson) return;
    boost::json::object copy;
    for (auto& [name, info] : table) copy[name] = boost::json::value_from(info);
    Attempt(path, [&] { WriteAtomically(path, WriteJson(copy, JsonStyle::Indented)); });
}

}  // namespace

void ReadLocalVersionTable(ByteView bytes, std::string name, LocalVersionTable& table) {
    BinaryReader in(bytes, std::move(name));
    for (int32_t count = in.Read<int32_t>(); count > 0; --count) {
        std::string file(in.ReadText());
        WritableBundlePath(file);  // throws if the path is outside the bundle folder
        int32_t version = in.Read<int32_t>();
        table.Add(std::move(file), {version, in.Read<int32_t>()});
    }
}

bool LoadLocalVersionFile(const std::string& path, LocalVersionTable& table) {
    table = {};
    if (!fs::exists(path)) return true;
    try {
        ReadLocalVersionTable(ReadFile(path), path, table);
    } catch (const std::exception& e) {
        LogException(e, "local version table");
        return false;
    }
    WriteJsonCopy(path + ".LoadLocalVersionFile.json", table);
    return true;
}

void SaveLocalVersionFile(const std::string& path, const LocalVersionTable& table) {
    MakeWayFor(path);
    FileHelper::SaveFileAssetInfoDict(path, FileMode::Create, table);
    WriteJsonCopy(path + ".SaveLocalVersionFile.json", table);
}

}  // namespace client
