// Reads data tables with columns of every type from arbitrary bytes.
#include "client/files/DataLoader.h"
#include "client/files/RawDataDictionary.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace client {

// One row with single values, flat lists and a list nested three deep. A field has to be named in
// the macro below as well, or it is not described as a column.
struct FuzzRow : RawData<int> {
    std::string name;
    bool flag = false;
    float number = 0;
    SharedList<int> ints;
    SharedList<float> floats;
    SharedList<std::string> texts;
    SharedList<SharedList<SharedList<bool>>> deep;
    SharedList<shaderconfig_color> colors;
    BOOST_DESCRIBE_CLASS(FuzzRow, (RawData<int>), (name, flag, number, ints, floats, texts, deep, colors), (), ())
};

}  // namespace client

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace client;
    static ScratchFolder folder;
    Log::echo = false;
    DataLoader::loadFromBundle = false;
    RawDataConfig::rootPath = folder.path().string();
    {
        // The inner block closes the file before the table opens it.
        AtomicFile file(folder / "fuzz.data");
        file.Write({data, size});
        file.Commit(false);
    }
    RawDataIntDictionary<FuzzRow> table("fuzz", 9, 1, "crc");
    try {
        table.ReadAll();
    } catch (const Failure&) {
    }
    // Checked even after a failed read: each record kept must be the one its id leads to, so two
    // rows with the same id would abort.
    if (auto* records = table.Data())
        for (FuzzRow& row : *records)
            if (table.Get(row.id) != &row) std::abort();
    return 0;
}
