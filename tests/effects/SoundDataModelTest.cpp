#include "client/effects/sound/SoundDataModel.h"

#include "client/files/DataLoader.h"
#include "client/files/RawFileWritter.h"
#include "client/frame/base/Utility.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(SoundDataModel, SoundRowsAreReadOnceFromTheirTable) {
    TestWorld world;
    ScratchFolder folder;
    RawFile file;
    file.StartWrite(256);
    file.MaxKeys = soundconfig::MAXKEY;
    file.CRC = soundconfig::CRC;
    file.EntryCount = 1;
    file.WriteHeader();
    soundconfig row;
    row.id = 7;
    row.bundleName = "sound.ab";
    row.assetName = "steps";
    row.priority = 3;
    RawFileWritter::Write(file, row);
    WriteAtomically(JoinPath(folder.path().string(), soundconfig::URL) + ".data", file.written());
    DataLoader::loadFromBundle = false;
    RawDataConfig::rootPath = folder.path().string();

    SoundDataModel sounds;
    const AssetData* steps = sounds.GetAssetData(7);
    ASSERT_TRUE(steps);
    EXPECT_EQ(steps->assetBundleName + "/" + steps->assetName, "sound.ab/steps");
    EXPECT_EQ(steps->priority, 3);
    EXPECT_EQ(sounds.GetAssetData(7), steps);
    EXPECT_FALSE(sounds.GetAssetData(8));
    SoundDataModel afterLoadingAgain;
    EXPECT_TRUE(RawDataConfig::s_RawDataDictAll().Contains(soundconfig::URL))
        << "the table must be registered, so that scripts can reload it";
    DataLoader::loadFromBundle = true;
}

}  // namespace client
