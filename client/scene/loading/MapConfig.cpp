#include "client/scene/loading/MapConfig.h"

#include "client/files/RawFile.h"
#include "engine/core/Log.h"

namespace client {

MapConfig MapConfig::Read(Bytes bytes, const std::string& fileName) {
    RawFile file;
    file.ReadFromBytes(std::move(bytes), fileName);
    if (const int version = file.ReadInt(); version != FileVersion)
        throw FormatError(fmt::format("File version not match {} {} {}", version, FileVersion, fileName));
    MapConfig config;
    for (std::string* text :
         {&config.id, &config.name, &config.assetBundleName, &config.navConfig, &config.navConfigAssetBundleName})
        *text = file.ReadString();
    for (int reserved = 0; reserved < 4; ++reserved) file.ReadInt();
    for (int reserved = 0; reserved < 2; ++reserved) file.ReadString();
    if (!file.EndOfFile()) LogError("RawFile error {}", fileName);
    return config;
}

Bytes MapConfig::Write() const {
    RawFile file;
    file.StartWrite(256);
    file.WriteInt(FileVersion);
    for (const std::string* text : {&id, &name, &assetBundleName, &navConfig, &navConfigAssetBundleName})
        file.WriteString(*text);
    for (int reserved = 0; reserved < 4; ++reserved) file.WriteInt(0);
    for (int reserved = 0; reserved < 2; ++reserved) file.WriteString("");
    return file.written();
}

}  // namespace client
