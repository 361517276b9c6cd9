// Lookup tables and map files of the content. The first byte selects the file type.
#include "client/effects/flight/EffectBallistics.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "client/files/RawFile.h"
#include "client/render/grass/GrassTrunkData.h"
#include "client/scene/ground/AreaRegion.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/groundevents/GroundEventConfing.h"
#include "client/scene/loading/MapConfig.h"
#include "client/scene/objects/SESceneData.h"
#include "client/scene/paths/TeleportModel.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"

using namespace client;

// Adapter for types that read themselves from a RawFile: the input is copied into a file object
// and read into a temporary T, which is then dropped.
template <class T>
static void ReadRaw(ByteView bytes) {
    RawFile file;
    file.ReadFromBytes(Bytes(bytes.begin(), bytes.end()));
    T().Read(file);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // The position in this table is what the first byte selects, so inserting or reordering
    // entries changes the meaning of stored inputs. New readers belong at the end, though even
    // that changes the remainder for some bytes.
    static constexpr void (*readers[])(ByteView) = {
        ReadRaw<SpriteData>,
        ReadRaw<SpriteAnimationLookup>,
        ReadRaw<SESceneData>,
        [](ByteView bytes) { TeleportModel::ReadAllPath(bytes); },
        [](ByteView bytes) { IdleEffectGroupData::Read(Bytes(bytes.begin(), bytes.end())); },
        [](ByteView bytes) { GrassTrunkData::Read(bytes); },
        [](ByteView bytes) {
            GridMap grid;
            grid.initAStar(bytes, "fuzz");
            float y;
            // Asks for one fixed point, so that the loaded grid is also used and not only parsed.
            grid.DetectGroundHeight(1.5f, 1.5f, y);
        },
        [](ByteView bytes) {
            AreaRegion(SEAreaRegionData::LoadFromBytes(Bytes(bytes.begin(), bytes.end()), "fuzz")).GetRegionIdx(1, 1);
        },
        [](ByteView bytes) { MapConfig::Read(Bytes(bytes.begin(), bytes.end()), "fuzz"); },
        [](ByteView bytes) { ReadJson<GroundEventConfing>(AsText(bytes), "fuzz"); },
        [](ByteView bytes) { EffectBallisticsConfig::Load(bytes); },
    };
    Log::filter = LogType::Exception;
    // Without a selector byte there is nothing to run, and size - 1 would wrap around.
    if (size == 0) return 0;
    try {
        // With 11 readers, a first byte of 17 gives 17 % 11 = 6, the grid map. The reader gets
        // only the bytes after it.
        readers[data[0] % std::size(readers)]({data + 1, size - 1});
    } catch (const Failure&) {
    }
    return 0;
}
