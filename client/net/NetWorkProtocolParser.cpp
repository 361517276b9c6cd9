#include "client/net/NetWorkProtocolParser.h"

#include "client/files/GamePath.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace client {

void NetWorkProtocolParser::Load(const std::string& fileName) {
    fs::path path = fs::path(GamePath::writablePath) / fileName;
    if (!fs::exists(path)) {
        LogError("no protocol description {}: all messages count as undescribed", path.string());
        return;
    }
    Use(NetWorkProtocolInfo::CreateNetWorkProtocolInfo(ReadFile(path)));
    LogInfo("Proto read Done");
}

}  // namespace client
