// Table rows about equipment and mounts, by model id.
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

    // Reload the table from its file. Pointers to existing rows stay valid.
    static void LoadWingShowConfig() { TableOf<wingshowconfig>().Reload(); }
    static void LoadZhiBaoConfig() { TableOf<zhibaomodelconfig>().Reload(); }
    static void LoadHaloConfig() { TableOf<haloconfig>().Reload(); }
    static void LoadRuneConfig() { TableOf<runeconfig>().Reload(); }
    static void LoadMultiMountConfig() { TableOf<multimountconfig>().Reload(); }
    static void LoadThroneConfig() { TableOf<throneconfig>().Reload(); }

    // Lets scripts write rows of the treasure table. Called once at start-up.
    static void OfferToScripts();
};

class MountModel {
public:
    // Returns the mount's row, or null. It contains the camera distance and the height of the overhead display for
    // riders.
    static const mountappearanceconf* GetMountConfig(int mountID) { return FindRow<mountappearanceconf>(mountID); }
};

}  // namespace client
