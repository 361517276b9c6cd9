// Files on the studio's FTP server, for tools. Each call blocks until its transfer has ended.
#pragma once

#include "client/Common.h"

namespace client {

class FTP {
public:
    using LogCallback = std::function<void(const std::string& message)>;
    static inline std::string strFTPIP, strFTPUser, strFTPPSW;  // the host and who asks; set by the tool
    static inline LogCallback logCallback;                      // hears of failures

    // 0, or -1 on failure; the file is then the old one.
    static int Download(const std::string& filePath, const std::string& SaveFileName, const std::string& ftpPath,
                        const std::string& parFileName);
    // To `uploadName`, or under the file's own name to the folder `filePath`.
    static bool Upload(const std::string& filePath, const std::string& filename, const std::string& uploadName);
    // What in a folder begins with "@"; none on failure.
    static std::optional<std::vector<std::string>> ListFiles(const std::string& filePath);

    // Make the folder of a file, or a folder, where it is missing. Whether it is there then.
    static bool CheckFileSavePath(const std::string& path);
    static bool CheckDirection(const std::string& path);
};

}  // namespace client
