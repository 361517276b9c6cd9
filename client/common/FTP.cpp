#include "client/common/FTP.h"

#include "engine/web/Ftp.h"

namespace client {
namespace {

Ftp Server() {
    return {FTP::strFTPIP, FTP::strFTPUser, FTP::strFTPPSW};
}

void Tell(const std::string& message) {
    if (FTP::logCallback) FTP::logCallback(message);
}

std::string In(const std::string& folder, const std::string& name) {
    return folder.empty() ? name : folder + "/" + name;
}

}  // namespace

int FTP::Download(const std::string& filePath, const std::string& SaveFileName, const std::string& ftpPath,
                  const std::string& parFileName) try {
    Server().Download(In(ftpPath, parFileName), In(filePath, SaveFileName));  // also creates the local folder
    return 0;
} catch (const std::exception& e) {
    Tell(e.what());
    return -1;
}

bool FTP::Upload(const std::string& filePath, const std::string& filename, const std::string& uploadName) try {
    const std::string ownName = fs::path(filename).filename().string();
    Server().Upload(filename, uploadName.empty() ? In(filePath, ownName) : uploadName);
    return true;
} catch (const std::exception& e) {
    Tell("Error\u00A0in\u00A0getting\u00A0the\u00A0Upload!" + std::string(e.what()));
    return false;
}

std::optional<std::vector<std::string>> FTP::ListFiles(const std::string& filePath) try {
    std::vector<std::string> found;
    for (const std::string& line : Server().List(filePath)) {
        Tell("[dz-list]" + line);
        if (line.substr(line.rfind('/') + 1).starts_with('@')) found.push_back(line);
    }
    return found;
} catch (const std::exception& e) {
    Tell(e.what());
    return std::nullopt;
}

bool FTP::CheckFileSavePath(const std::string& path) {
    size_t cut = path.rfind('/');
    if (cut == std::string::npos) cut = path.rfind('\\');
    return CheckDirection(path.substr(0, cut));
}

bool FTP::CheckDirection(const std::string& path) {
    std::error_code ignored;
    fs::create_directories(path, ignored);
    return fs::is_directory(path, ignored);
}

}  // namespace client
