#include "client/files/DataLoader.h"
#include "client/files/RawDataDictionary.h"
#include "client/tables/AllTables.h"
#include "engine/content/Bundle.h"
#include "tests/assets/AssetWorld.h"
#include "tools/packing/BundleArchive.h"

namespace client {

TEST(ReadableRows, ClientReadsPackedRowsFromTheBundle) {
    AssetWorld world;
    AddContentKinds();
    ScratchFolder sources;
    WriteAtomically(sources / "config/rawdata/mountconfig.json",
                    std::string_view(R"([{"id":3,"modelID":7},{"id":1,"modelID":8}])"));
    const packing::BundleSource config = packing::ReadDataFolder(sources / "config", "config.ab");
    const Bytes packed = packing::BundleArchive(config).Write();
    world.Ship({"config.ab", 1, 0, std::string(AsText(packed))});
    Register<DataLoader>("ConfigData.DataLoader");
    SceneObject::Create("loader").AddComponent<DataLoader>().LoadConfigBundle();
    world.TakeComplaints();  // Discards the warning that there is no data.ab.
    auto mounts = mountconfig::CreateRawDataIntDictionary();
    ASSERT_TRUE(mounts->Get(3));
    EXPECT_EQ(mounts->Get(3)->modelID, 7);
    EXPECT_EQ(mounts->GetData().size(), 2u);
}

}  // namespace client
