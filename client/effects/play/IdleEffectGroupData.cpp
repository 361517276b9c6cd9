/*
 * Turns the file of idle effect groups into rows of the effect table and remembers which ids
 * belong to which group. ReadData loads the file, passes it through Read, numbers the effects and
 * fills two static maps, which the getters then search; before that call they find nothing. Read
 * and Write must handle the same fields in the same order, because the format has no field names
 * by which a reader could find its place again.
 */
#include "client/effects/play/IdleEffectGroupData.h"

#include "client/files/BinaryData.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Log.h"

namespace client {

std::vector<IdleEffectGroup> IdleEffectGroupData::Read(Bytes bytes) {
    BinaryDataReader in(std::move(bytes), configPath);
    in.BeginRead();
    std::vector<IdleEffectGroup> groups;
    auto readAsset = [&](IdleEffectGroup::Background& effect) {
        effect.assetbundleName = in.ReadString();
        effect.assetName = in.ReadString();
    };
    // A wrong count in the file does no harm: no memory is reserved for it, and reading fails at the end of the file.
    for (int left = in.ReadInt32(); left > 0; --left) {
        IdleEffectGroup& group = groups.emplace_back();
        group.name = in.ReadString();
        // A count of zero or less reads no effects and goes on with the next field.
        for (int i = in.ReadInt32(); i > 0; --i) {
            IdleEffectGroup::Effect& effect = group.effects.emplace_back();
            readAsset(effect);
            effect.HPName = in.ReadString();
            effect.lifetime = in.ReadInt32();
            effect.LODFlag = LODFlagMask(in.ReadByte());
            in.ReadInt32();  // unused
        }
        for (int i = in.ReadInt32(); i > 0; --i) readAsset(group.backgroundEffects.emplace_back());
    }
    in.EndRead();
    return groups;
}

Bytes IdleEffectGroupData::Write(const std::vector<IdleEffectGroup>& groups) {
    BinaryDataWritter out;
    out.Write(int32_t(groups.size()));
    auto writeAsset = [&](const IdleEffectGroup::Background& effect) {
        out.Write(effect.assetbundleName);
        out.Write(effect.assetName);
    };
    for (const IdleEffectGroup& group : groups) {
        out.Write(group.name);
        out.Write(int32_t(group.effects.size()));
        for (const IdleEffectGroup::Effect& effect : group.effects) {
            writeAsset(effect);
            out.Write(effect.HPName);
            out.Write(int32_t(effect.lifetime));
            // Stores one byte, so only the flags of levels 0 to 7 fit.
            out.Write(uint8_t(effect.LODFlag));
            // Fills the place of the number that Read skips. Without it, the fields behind it
            // would be read four bytes too early.
            out.Write(int32_t(0));
        }
        out.Write(int32_t(group.backgroundEffects.size()));
        for (const IdleEffectGroup::Background& effect : group.backgroundEffects) writeAsset(effect);
    }
    return out.Finish();
}

void IdleEffectGroupData::ReadData(RawDataIntDictionary<EffectInfo>& effects) {
    // Emptied first, since groups left from an earlier call would be taken for duplicates. The ids
    // start again from `firstID` as well.
    s_Lookup.clear();
    s_BackgroundEffectLookup.clear();
    int id = firstID;
    auto add = [&](const IdleEffectGroup::Background& effect, EffectInfo info) {
        // Counts up before use: two effects and one background effect in the first group get
        // 2000000001, 2000000002 and 2000000003. The ids follow the order in the file, so they
        // shift when a group is inserted; refer to groups by name instead.
        info.id = ++id;
        info.assetbundleName = effect.assetbundleName;
        info.assetName = effect.assetName;
        effects.Add(std::move(info));
        return id;
    };
    for (const IdleEffectGroup& group : Read(DataLoader::ReadData(GamePath::writablePath, configPath))) {
        auto [place, isNew] = s_Lookup.try_emplace(group.name);
        // Skips the repeated group before its effects take ids or reach the table.
        if (!isNew) {
            LogError("{} holds the group \"{}\" twice", configPath, group.name);
            continue;
        }
        for (const IdleEffectGroup::Effect& effect : group.effects) {
            EffectInfo info;
            info.groupName = group.name;
            info.lifetime = effect.lifetime;
            info.LODFlag = effect.LODFlag;
            place->second.push_back({effect.HPName, add(effect, std::move(info))});
        }
        // Background effects keep the default lifetime and level flags of EffectInfo. A group gets
        // its entry here with its first background effect, so without one the lookup returns null.
        for (const IdleEffectGroup::Background& effect : group.backgroundEffects)
            s_BackgroundEffectLookup[group.name].push_back(add(effect, {}));
    }
}

// A known group without effects yields an empty list, not null. The pointer holds until the next
// ReadData.
const std::vector<strIntData>* IdleEffectGroupData::GetEffectIDs(const std::string& group) {
    auto found = s_Lookup.find(group);
    return found == s_Lookup.end() ? nullptr : &found->second;
}

const std::vector<int>* IdleEffectGroupData::GetBackgroundEffectIDs(const std::string& group) {
    auto found = s_BackgroundEffectLookup.find(group);
    return found == s_BackgroundEffectLookup.end() ? nullptr : &found->second;
}

}  // namespace client
