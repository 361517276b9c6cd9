// Translates the server's texts into the language of the machine. They are written in Chinese; english.json, beside
// people.json, contains the translations.
//
//     Words words(folder);
//     words("史莱姆");          // "Slime"; a text without a translation is returned unchanged, with a warning
#pragma once

#include "engine/files/Files.h"

namespace sample {

class Words {
public:
    explicit Words(const engine::fs::path& folder);
    std::string operator()(const std::string& text) const;

private:
    std::map<std::string, std::string> known_;
};

}  // namespace sample
