// The disguised names that files have in the installed package: a table tells them, a hash makes them.
//
//     FileNameTranslator::Translate("ui/login.ab");      // the name itself when the table doesn't have it
#pragma once

#include "client/Common.h"

namespace client {

class FileNameTranslator {
public:
    static inline bool isMakeMD5Hash = true;
    static inline std::string fileLookupName = "lookupName.bytes";
    static inline std::string encoderKey;

    static std::string MD5Hash(const std::string& file);
    static std::string MD5HashWithBundleId(const std::string& file);
    static std::string GenMD5(const std::string& key, const std::string& file);
    static std::string GenMD5(const std::string& file) { return GenMD5(encoderKey, file); }
    static std::string MD5Security(const std::string& text);
    static std::string GetEncryptionKey();

    // Reads the table of names through the active processor.
    static void Initialize();
    // The name itself when the table doesn't have it.
    static std::string Translate(const std::string& input);
    static bool TryTranslate(const std::string& input, std::string& value);

private:
    static std::unordered_map<std::string, std::string>& s_FileLookup();
};

}  // namespace client
