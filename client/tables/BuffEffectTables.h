// Buffs, effects, and how long an effect lives.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

class ICreature;

struct BuffJsonData {
    int buffFlowName = 0, constantEffect = 0;
    std::string constantEffectHP;
    std::optional<std::string> hookHP;
    int hookSrcActionID = 0, hookDstActionID = 0, unHookSrcActionID = 0, unHookDstActionID = 0, animatorSpeed = 0;
    BOOST_DESCRIBE_CLASS(BuffJsonData, (),
                         (buffFlowName, constantEffect, constantEffectHP, hookHP, hookSrcActionID, hookDstActionID,
                          unHookSrcActionID, unHookDstActionID, animatorSpeed),
                         (), ())
};

struct buffconfig : RawData<int>, TableRow<buffconfig> {
    int groupId = 0, duration = 0, interval = 0;
    SharedList<SharedList<SharedList<float>>> descParam;
    int icon = 0, buffType = 0, effectType = 0, effectId = 0, bigIcon = 0, behavior = 0;
    bool playWhenIdle = false;
    SharedList<int> transform;  // body, animation, behaviour, and milliseconds until that
    int scale = 0;              // percent
    int headeff = 0, footeff = 0, starteff = 0;
    SharedList<int> finisheff;
    int finishBehavior = 0, groundeff = 0, haloeff = 0, runeeff = 0;
    std::string shader, material;
    SharedList<int> runanim, replaceanim, changeMat;
    int overheadIcon = 0, anyeff_id = 0;
    std::string anyeff_HP;
    bool anyeff_changeBodyMaterial = false;
    SharedList<int> maskSlots;
    bool maskExceptSelf = false;
    int buffshowtype = 0;
    bool bufffollowtarget = false;
    std::string effect_ballistics;
    SharedList<int> changeDir;  // milliseconds, degrees
    bool remainWhenStealth = false, forbidReplace = false, remainWhenChangeBody = false;
    std::string set_effect_guid;
    int disableTurn = 0, constantEffect = 0;
    std::string constantEffectHP;
    float effectScale = 0;
    int animatorSpeed = -1;  // percent; below 0 it keeps its own
    int cameraBehaviorGroupID = 0;
    std::string jsonData;
    int freeze_group = 0;
    TABLE("config/rawdata/buffconfig", 49, "8f520cee9fb884c24733ddeab4f64535")
    BOOST_DESCRIBE_CLASS(buffconfig, (RawData<int>),
                         (groupId, duration, interval, descParam, icon, buffType, effectType, effectId, bigIcon,
                          behavior, playWhenIdle, transform, scale, headeff, footeff, starteff, finisheff,
                          finishBehavior, groundeff, haloeff, runeeff, shader, material, runanim, replaceanim,
                          changeMat, overheadIcon, anyeff_id, anyeff_HP, anyeff_changeBodyMaterial, maskSlots,
                          maskExceptSelf, buffshowtype, bufffollowtarget, effect_ballistics, changeDir,
                          remainWhenStealth, forbidReplace, remainWhenChangeBody, set_effect_guid, disableTurn,
                          constantEffect, constantEffectHP, effectScale, animatorSpeed, cameraBehaviorGroupID, jsonData,
                          freeze_group),
                         (), ())

    std::string name, desc;  // from the scripts' configuration
    bool hasStateEffect = false;
    int buffFlowName = 0;
    std::optional<BuffJsonData> buffJsonData;

    void DoneRead(const std::string& fileUrl);
    bool hasHookData() const { return buffJsonData && buffJsonData->hookHP; }
    // Ties the destination to the source. Only with hook data.
    bool Hook(ICreature& source, ICreature& destination) const;

private:
    bool ShowsStateEffect() const;
};

struct effectconfig : RawData<int>, TableRow<effectconfig> {
    std::string assetbundleName;
    bool disableRotation = false;
    std::string assetName;
    bool playWhenDownloaded = false;
    SharedList<float> Bounds, localPosition, localRotation;
    int materialGroupID = 0;
    std::string jsonData, desc;
    int lifetime = 0;  // milliseconds; no column, as the next
    std::string groupName;
    TABLE("config/rawdata/effectConfig", 11, "c3cff322bccfd6647f6e6b38726f4b95")
    BOOST_DESCRIBE_CLASS(effectconfig, (RawData<int>),
                         (assetbundleName, disableRotation, assetName, playWhenDownloaded, Bounds, localPosition,
                          localRotation, materialGroupID, jsonData, desc),
                         (), (lifetime, groupName))

    void DoneRead(const std::string& fileUrl);
    // Empty for level -1.
    const std::string& GetAssetBundleNameLOD(int qualityLevel) const;
};

class effectLifetime {
public:
    static constexpr const char* configPath = "config/lookup/effectLifetime.bytes";

    // Milliseconds; 0 for effects that don't end by themselves, 1000 for unknown ones.
    static int GetEffectLifetime(int id, const std::string& key);
    // Once; the first question does it too.
    static void ReadLifeTime();
    // Bundle and asset name in one, and milliseconds up to 65,535.
    static Bytes Write(const std::map<std::string, int>& lifetimes);

private:
    static inline std::optional<std::unordered_map<std::string, int>> s_LifeTime;
};

}  // namespace client
