// Maps file names to the obfuscated names in the installed package, by a table or by a hash.
//
//     FileNameTranslator::Translate("ui/login.ab");      // returns the name itself if the table lacks it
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

    // Reads the table of names through the active file processor.
    static void Initialize();
    // Returns the obfuscated name, or the name itself if the table lacks it.
    static std::string Translate(const std::string& input);
    static bool TryTranslate(const std::string& input, std::string& value);

private:
    static std::unordered_map<std::string, std::string>& s_FileLookup();
};

}  // namespace client
