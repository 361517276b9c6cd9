#include "sample/world/Words.h"

#include "engine/json/Records.h"
#include "engine/platform/SystemLanguage.h"

namespace sample {

using namespace engine;

Words::Words(const fs::path& folder) {
    const fs::path file = folder / "english.json";
    if (!SystemLanguage().starts_with("zh") && fs::exists(file))
        known_ = ReadJson<std::map<std::string, std::string>>(ReadTextFile(file), file.string());
}

}  // namespace sample
