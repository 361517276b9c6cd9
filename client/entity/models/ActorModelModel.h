// Rows about what people wear and ride, by the number of the model.
//
//     if (const wingshowconfig* wings = ActorModelModel::GetWingShowConfig(modelID)) ...
#pragma once

#include "client/tables/ActorTables.h"
#include "client/tables/AttachmentTables.h"
#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"

namespace client {

class ActorModelModel {
public:
    static const wingshowconfig* GetWingShowConfig(int modelID) { return FindRow<wingshowconfig>(modelID); }
    static const zhibaomodelconfig* GetZhiBaoConfig(int modelID) { return FindRow<zhibaomodelconfig>(modelID); }
    static RawDataIntDictionary<zhibaomodelconfig>& GetZhiBaoConfig() {
        return ReadOnce(TableOf<zhibaomodelconfig>(), zhibaomodelconfig::URL);
    }
    static const haloconfig* GetHaloConfig(int modelID) { return FindRow<haloconfig>(modelID); }
    static const runeconfig* GetRuneConfig(int modelID) { return FindRow<runeconfig>(modelID); }
    static const multimountconfig* GetMultiMountConfig(int modelID) { return FindRow<multimountconfig>(modelID); }
    static const throneconfig* GetThroneConfig(int ID) { return FindRow<throneconfig>(ID); }

    // Anew from the file. Who holds a row keeps it.
    static void LoadWingShowConfig() { TableOf<wingshowconfig>().Reload(); }
    static void LoadZhiBaoConfig() { TableOf<zhibaomodelconfig>().Reload(); }
    static void LoadHaloConfig() { TableOf<haloconfig>().Reload(); }
    static void LoadRuneConfig() { TableOf<runeconfig>().Reload(); }
    static void LoadMultiMountConfig() { TableOf<multimountconfig>().Reload(); }
    static void LoadThroneConfig() { TableOf<throneconfig>().Reload(); }

    // Lets scripts write rows about treasures; at start-up.
    static void OfferToScripts();
};

class MountModel {
public:
    // How far the camera stands from a rider, and where his sign hangs.
    static const mountappearanceconf* GetMountConfig(int mountID) { return FindRow<mountappearanceconf>(mountID); }
};

}  // namespace client
