// Reads settings files, writes them and reads them again. The first writing may remove inner quotes and spaces; after
// that, the values must stay the same.
#include "client/frame/config/PropertiesReader.h"
#include "engine/core/Errors.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using client::PropertiesReader;
    try {
        PropertiesReader reader = PropertiesReader::Load({reinterpret_cast<const char*>(data), size});
        if (reader.IsExist("@rawdata")) return 0;  // such files contain raw lines, which are never written back
        for (auto& [key, value] : reader.AllProperties()) {
            reader.GetStringArray(key, ',');
            try {
                reader.GetInt(key);
                reader.GetBool(key);
                reader.GetFloat(key);
            } catch (const engine::FormatError&) {
            }
        }
        PropertiesReader plain = PropertiesReader::Load(reader.Serialize());
        if (plain.IsExist("@rawdata") || plain.Serialize().starts_with("\xEF\xBB\xBF")) return 0;
        if (!(PropertiesReader::Load(plain.Serialize()).AllProperties() == plain.AllProperties())) __builtin_trap();
    } catch (const engine::Failure&) {
    }
    return 0;
}
