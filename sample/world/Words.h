// What the server says, in the language of its machine. Its texts are written in Chinese; english.json beside
// people.json knows the others.
//
//     Words words(folder);
//     words("史莱姆");          // "Slime"; what nobody has translated stays as it is
#pragma once

#include "engine/files/Files.h"

namespace sample {

class Words {
public:
    explicit Words(const engine::fs::path& folder);
    std::string operator()(const std::string& text) const {
        auto found = known_.find(text);
        return found == known_.end() ? text : found->second;
    }

private:
    std::map<std::string, std::string> known_;
};

}  // namespace sample
