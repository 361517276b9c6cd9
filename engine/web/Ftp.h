// Files on an FTP server. Each call blocks until its transfer has ended, so use it on worker threads and in tools.
//
//     Ftp server{"ftp.example", user, password};
//     for (const std::string& name : server.List("maps")) server.Download("maps/" + name, folder / name);
//
// Transfers are encrypted if the server offers it. Failures throw FileError.
#pragma once

#include "engine/files/Files.h"

namespace engine {

struct Ftp {
    std::string host;                      // with ":port" if it isn't the default one
    std::string user = {}, password = {};  // without a user: anonymous

    // Downloads the file at `path` into `file`, which keeps its old content until the new one is complete.
    void Download(std::string_view path, const fs::path& file) const;
    void Upload(const fs::path& file, std::string_view path) const;
    std::vector<std::string> List(std::string_view folder) const;
};

}  // namespace engine
