// Transfers files to and from the studio's FTP server, for tools. Each call blocks until the transfer has ended.
#pragma once

#include "client/Common.h"

namespace client {

class FTP {
public:
    using LogCallback = std::function<void(const std::string& message)>;
    static inline std::string strFTPIP, strFTPUser, strFTPPSW;  // the server and the login; set by the tool
    static inline LogCallback logCallback;                      // called with the text of each failure

    // Downloads a file. Returns 0, or -1 on failure. An existing file is replaced only on success.
    static int Download(const std::string& filePath, const std::string& SaveFileName, const std::string& ftpPath,
                        const std::string& parFileName);
    // Uploads the local file `filename` to the server path `uploadName`. If that is empty, the file keeps its name and
    // goes to the server folder `filePath`.
    static bool Upload(const std::string& filePath, const std::string& filename, const std::string& uploadName);
    // Returns the names in a server folder that begin with "@", or nullopt on failure.
    static std::optional<std::vector<std::string>> ListFiles(const std::string& filePath);

    // Create the folder of a file, or the folder itself, if it is missing. Return whether it exists afterwards.
    static bool CheckFileSavePath(const std::string& path);
    static bool CheckDirection(const std::string& path);
};

}  // namespace client
