#include "client/net/NetWorkProtocolParser.h"

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Log.h"

namespace client {

void NetWorkProtocolParser::Load(const std::string& fileName) {
    if (!DataLoader::loadFromBundle &&
        !std::filesystem::exists(std::filesystem::path(GamePath::writablePath) / fileName)) {
        LogError("no protocol description {}: all messages count as undescribed", fileName);
        return;
    }
    Use(NetWorkProtocolInfo::CreateNetWorkProtocolInfo(DataLoader::ReadData(GamePath::writablePath, fileName)));
    LogInfo("ProtocolXMLFileMD5 MD5 <{}>", _info->protocolXMLFileMD5);  // in every player's log, for support
    LogInfo("Proto read Done");
}

}  // namespace client
