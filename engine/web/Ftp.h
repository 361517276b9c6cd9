// Files on an FTP server. Each call blocks until its transfer has ended: for workers and tools.
//
//     Ftp server{"ftp.example", user, password};
//     for (const std::string& name : server.List("maps")) server.Download("maps/" + name, folder / name);
//
// Encrypted where the server offers it. What goes wrong throws FileError.
#pragma once

#include "engine/files/Files.h"

namespace engine {

struct Ftp {
    std::string host;                      // with ":port" for another than the usual one
    std::string user = {}, password = {};  // no user: a guest

    // The file is the old one until the new one is whole.
    void Download(std::string_view path, const fs::path& file) const;
    void Upload(const fs::path& file, std::string_view path) const;
    std::vector<std::string> List(std::string_view folder) const;
};

}  // namespace engine
