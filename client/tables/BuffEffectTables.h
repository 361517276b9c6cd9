// Tables of buffs and effects, and the lifetimes of effects.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

class ICreature;

// What `buffconfig.jsonData` can contain. With `hookHP`, the caster of the buff carries the creature that has the buff.
// Behaviours are rows of `common_behavior_config`; 0 means none.
struct BuffJsonData {
    int buffFlowName = 0, constantEffect = 0;  // not used by the client
    std::string constantEffectHP;              // not used by the client
    std::optional<std::string> hookHP;         // place on the caster's body, with a `TransformHook`, that holds it
    int hookSrcActionID = 0,                   // behaviour of the caster when the buff begins
        hookDstActionID = 0,                   // behaviour of the carried creature when the buff begins
        unHookSrcActionID = 0,                 // behaviour of the caster when the buff ends
        unHookDstActionID = 0,                 // behaviour of the carried creature when the buff ends
        animatorSpeed = 0;                     // not used by the client
    BOOST_DESCRIBE_CLASS(BuffJsonData, (),
                         (buffFlowName, constantEffect, constantEffectHP, hookHP, hookSrcActionID, hookDstActionID,
                          unHookSrcActionID, unHookDstActionID, animatorSpeed),
                         (), ())
};

// Buffs: what they show on a creature and in lists. The server decides when a buff begins and ends. Effects are rows of
// `effectconfig`, behaviours rows of `common_behavior_config`; 0 or an empty value means none.
struct buffconfig : RawData<int>, TableRow<buffconfig> {
    int groupId = 0,   // group of the buff; scripts can ask which buffs of a group a creature has
        duration = 0,  // milliseconds; for the server, which ends the buff
        interval = 0;  // not used by the client
    // Numbers for the gaps {0}, {1} ... of the description: a list for each level, with a list for each layer.
    SharedList<SharedList<SharedList<float>>> descParam;
    int icon = 0,               // number of the icon in lists of buffs; 0: some lists omit the buff
        buffType = 0,           // kind of the buff; the server can remove all buffs of a kind at once
        effectType = 0,         // not used by the client
        effectId = 0,           // effect at the feet, like `footeff`: use only one of them
        bigIcon = 0,            // not used by the client
        behavior = 0;           // behaviour that the creature plays while the buff lasts; not together
                                // with `runanim`
    bool playWhenIdle = false;  // not used by the client
    // changes the creature's body: [body model, its animation, behaviour, milliseconds until the behaviour starts]; all
    // four values are needed, -1 for no animation or behaviour
    SharedList<int> transform;
    int scale = 0;              // the creature's size in percent; 0: unchanged
    int headeff = 0,            // effect over the head
        footeff = 0,            // effect at the feet
        starteff = 0;           // effect when the buff begins
    SharedList<int> finisheff;  // list with the effect that is played when the buff ends
    int finishBehavior = 0,     // behaviour when the buff ends
        groundeff = 0,          // effect on the ground below the creature
        haloeff = 0,            // effect at the feet, such as a halo; also shown if the buff begins during
                                // stealth
        runeeff = 0;            // effect at the place `commonconfig.HP_TAG_RUNE`; also shown if the buff
                                // begins during stealth
    std::string shader,         // appearance of the whole body: "@Ice" for a material of that name, which the
                                // MaterialConfigLoader lists as "@entity/world.ab:@Ice"
        // appearance of the whole body; takes precedence over `shader`: NAME for materialconfig/sharedres/NAME.ab
        material;
    // [animation, pose, animation when the buff ends]; -1: none. Seven more values are optional: [priority of the pose,
    // unused, 1 if the pose is a trigger, 1 to interrupt the present animation, speed of the animation (10000 is
    // normal), and these last two values for the animation when the buff ends]
    SharedList<int> runanim,
        replaceanim,       // [animation, its replacement, animation, its replacement, ...]
        changeMat;         // groups of materials of the model's `MaterialSwitcher`, by their ids
    int overheadIcon = 0,  // not used by the client
        // effect at the place `anyeff_HP`. For a buff with several layers it is played once per layer, at "NAME_0",
        // "NAME_1" and so on
        anyeff_id = 0;
    std::string anyeff_HP;  // place on the body, such as "HP_RH"; empty: at the feet
    // true: the effect `anyeff_id` changes the materials of the part that `anyeff_HP` names
    bool anyeff_changeBodyMaterial = false;
    SharedList<int> maskSlots;      // not used by the client
    bool maskExceptSelf = false;    // not used by the client
    int buffshowtype = 0;           // not used by the client
    bool bufffollowtarget = false;  // not used by the client
    // how the effect `anyeff_id` follows the creature: a name in ballistics.ab, whose first point is the offset of the
    // effect; empty: the effect stays at its place on the body
    std::string effect_ballistics;
    // turns the creature: [milliseconds, direction in degrees]; only works if the buff also shows something on the body
    SharedList<int> changeDir;
    bool remainWhenStealth = false,  // true: stealth doesn't end what the buff shows
        forbidReplace = false,       // true: never replaces what another buff shows
        // true: what the buff shows stays when the creature changes its body. Can't be combined with `headeff`,
        // `footeff` or `anyeff_HP`
        remainWhenChangeBody = false;
    // lets skills use this buff's `anyeff_id` effects as their projectiles: see `skillaction.get_effect_guid`. Only for
    // buffs with layers
    std::string set_effect_guid;
    int disableTurn = 0,           // 1: the creature can't turn
        constantEffect = 0;        // effect that keeps playing while the creature is invisible
    std::string constantEffectHP;  // place of `constantEffect` on the body; empty: at the feet
    float effectScale = 0;         // scale of the buff's effects; 0: the scale of the creature's model
    // speed in percent of the animation that plays when the buff begins; below 0: unchanged. The next animation has its
    // own speed. Only works if the buff also shows something on the body
    int animatorSpeed = -1;
    int cameraBehaviorGroupID = 0;  // not used by the client
    std::string jsonData;           // JSON object with further settings: see `BuffJsonData`
    int freeze_group = 0;           // 1: the list of buffs shows whether the buff is paused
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

    std::string name, desc;       // texts from the scripts
    bool hasStateEffect = false;  // whether the buff shows anything on the body
    int buffFlowName = 0;
    std::optional<BuffJsonData> buffJsonData;

    void DoneRead(const std::string& fileUrl);
    bool hasHookData() const { return buffJsonData && buffJsonData->hookHP; }
    // Lets `source` carry `destination`. Throws if the buff has no hook data.
    bool Hook(ICreature& source, ICreature& destination) const;

private:
    bool ShowsStateEffect() const;
};

// Effects: templates with particles, trails or lights. Lengths are metres. Scripts may add rows.
struct effectconfig : RawData<int>, TableRow<effectconfig> {
    std::string assetbundleName;      // bundle of the template, with its folder: "effect/hit.ab"
    bool disableRotation = false;     // true: traps with this effect never turn
    std::string assetName;            // name of the template; empty: the first one of the bundle
    bool playWhenDownloaded = false;  // if the bundle has to be downloaded first: true plays the effect afterwards,
                                      // false leaves it out this time
    // [x, y, z, radius, height] of the effect. Only the height is used: map objects with this effect show their name at
    // half of it.
    SharedList<float> Bounds,
        localPosition,  // local position [x, y, z] of the effect; empty: the template's own
        // rotation of the template, [x, y, z] in degrees; empty: the template's own rotation
        localRotation;
    int materialGroupID = 0;  // group of the template's `MaterialGroupSwitcher`; 0: its own materials
    std::string jsonData,     // not used by the client
        desc;                 // note by the author
    // not a column: milliseconds that the effect lasts, from the file of effect lifetimes
    int lifetime = 0;
    std::string groupName;  // not a column: for an idle effect, the name of its group
    TABLE("config/rawdata/effectConfig", 11, "c3cff322bccfd6647f6e6b38726f4b95")
    BOOST_DESCRIBE_CLASS(effectconfig, (RawData<int>),
                         (assetbundleName, disableRotation, assetName, playWhenDownloaded, Bounds, localPosition,
                          localRotation, materialGroupID, jsonData, desc),
                         (), (lifetime, groupName))

    void DoneRead(const std::string& fileUrl);
    // Returns the name of the bundle for a quality level, or an empty name for level -1.
    const std::string& GetAssetBundleNameLOD(int qualityLevel) const;
};

class effectLifetime {
public:
    static constexpr const char* configPath = "config/lookup/effectLifetime.bytes";

    // Returns how many milliseconds an effect lasts: 0 if it doesn't end by itself, 1000 if it is unknown. `key` is the
    // bundle name followed by the asset name.
    static int GetEffectLifetime(int id, const std::string& key);
    // Reads the file of effect lifetimes unless it has been read already. `GetEffectLifetime` does this, too.
    static void ReadLifeTime();
    // Returns the contents of a file of effect lifetimes. `lifetimes` has the keys of `GetEffectLifetime`, and values
    // of up to 65,535 milliseconds.
    static Bytes Write(const std::map<std::string, int>& lifetimes);

private:
    static inline std::optional<std::unordered_map<std::string, int>> s_LifeTime;
};

}  // namespace client
