// Tables of weapons, wings and other things that are attached to a body or float around it.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

// Not used by the client.
struct attachmentcommonconfig : RawData<int>, TableRow<attachmentcommonconfig> {
    std::string AssetbundleName, Material, ShaderConfigName;
    SharedList<int> RelationCom;
    std::string HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmentcommonconfig", 8, "0fd118b9b5430d140565a398c05ff2e4")
    BOOST_DESCRIBE_CLASS(attachmentcommonconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, RelationCom, HideOther, icon, Effects), (), ())
};

// Things that a body wears or holds. There is a table with these columns for each part of the body, such as
// "weaponmodels". Bundles are named with their folder ("actor/hat.ab"); an empty text means that the attachment has no
// such thing. Scripts may add rows.
struct attachmentConfig : RawData<int>, TableRow<attachmentConfig> {
    std::string AssetbundleName,  // bundle of the model's template
        SkinAB,                   // bundle of the mesh that replaces the template's
        // bundle of the model's material, or of a list of materials if the file name begins with "mtlls_"
        Material,
        ShaderConfigName,            // name of a material of the `MaterialConfigLoader` whose shader and values the
                                     // model takes over
        HPName,                      // place on the body, such as "HP_RH" for the right hand
        AnimatorCtrl,                // bundle of the animator controller that replaces the template's
        IdleEffectGroup;             // group of effects that always play, by its name in
                                     // config/lookup/idleEffectGroupData
    SharedList<strIntData> Effects;  // further effects that always play: [{"sval": node, "ival": effect}, ...]
    std::string jsonData;            // JSON object that replaces columns: see `AttachmentJsonData` in ModelTables.h
    TABLE("config/rawdata/attachmentYiHuoConfig", 10, "e23d5a7e611d1baea87bd4efb69d63ef")
    BOOST_DESCRIBE_CLASS(attachmentConfig, (RawData<int>),
                         (AssetbundleName, SkinAB, Material, ShaderConfigName, HPName, AnimatorCtrl, IdleEffectGroup,
                          Effects, jsonData),
                         (), ())
};

// Not used by the client.
struct attachmentfaceconfig : RawData<int>, TableRow<attachmentfaceconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmentfaceconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmentfaceconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

// Not used by the client.
struct attachmenthairconfig : RawData<int>, TableRow<attachmenthairconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmenthairconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmenthairconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

// Not used by the client.
struct attachmenthatconfig : RawData<int>, TableRow<attachmenthatconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmenthatconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmenthatconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

// Not used by the client.
struct attachmenttableconfig : RawData<int>, TableRow<attachmenttableconfig> {
    TABLE("config/rawdata/attachmenttableconfig", 1, "9dc4b72a6a11a5168ff2dc55afcdb6a3")
    BOOST_DESCRIBE_CLASS(attachmenttableconfig, (RawData<int>), (), (), ())
};

// Not used by the client.
struct attachmentweaponconfig : RawData<int>, TableRow<attachmentweaponconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmentweaponconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmentweaponconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

// Not used by the client.
struct attachmentwingconfig : RawData<int>, TableRow<attachmentwingconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmentwingconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmentwingconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

// Halos, runes and thrones: each is shown by buffs that the client gives its wearer.
struct haloconfig : RawData<int>, TableRow<haloconfig> {
    SharedList<int> appearance;  // rows of `buffconfig`
    std::string jsonData;        // not used by the client
    TABLE("config/rawdata/HaloConfig", 3, "9d150e3defa9e9b7f127e7d8fba9174c")
    BOOST_DESCRIBE_CLASS(haloconfig, (RawData<int>), (appearance, jsonData), (), ())
};

struct runeconfig : RawData<int>, TableRow<runeconfig> {
    SharedList<int> appearance;  // buffs that show the rune: rows of `buffconfig`
    std::string jsonData;        // not used by the client
    TABLE("config/rawdata/RuneConfig", 3, "9d150e3defa9e9b7f127e7d8fba9174c")
    BOOST_DESCRIBE_CLASS(runeconfig, (RawData<int>), (appearance, jsonData), (), ())
};

struct throneconfig : RawData<int>, TableRow<throneconfig> {
    SharedList<int> appearance;  // buffs that show the throne: rows of `buffconfig`
    std::string jsonData;        // not used by the client
    TABLE("config/rawdata/ThroneConfig", 3, "9d150e3defa9e9b7f127e7d8fba9174c")
    BOOST_DESCRIBE_CLASS(throneconfig, (RawData<int>), (appearance, jsonData), (), ())
};

// Wings that fade in and out all the time. The id is that of the wings.
struct wingshowconfig : RawData<int>, TableRow<wingshowconfig> {
    SharedList<int> ShowTime;  // milliseconds: [to fade in, visible, to fade out, hidden]
    bool isNeedFade = false;   // false: the wings are always visible
    std::string jsonData;      // not used by the client
    TABLE("config/rawdata/wingshowconfig", 4, "0c5807ba13cee1604ce943d8bf449dab")
    BOOST_DESCRIBE_CLASS(wingshowconfig, (RawData<int>), (ShowTime, isNeedFade, jsonData), (), ())
};

// Treasures that float around a player. The id is also that of their model in `charactermodelconfig`. Scripts may add
// rows.
struct zhibaomodelconfig : RawData<int>, TableRow<zhibaomodelconfig> {
    SharedList<float> RevolvePos;   // [metres behind the player, metres above the ground, seconds of rest before each
                                    // round]
    int RevolveVel = 0,             // degrees a second around the player; below 0 counter-clockwise
        RotateVel = 0;              // speed at which each treasure spins around its own axis, in degrees a second
    SharedList<float> ModelRotate,  // [x, y, z] in degrees
        ModelScale;                 // [factor]; empty: 1
    int ModelNum = 0;               // number of treasures, spread evenly around the player; 0: none is shown
    SharedList<int> ShowTime;       // milliseconds: [hidden, visible], in turns; empty: always visible
    int InitAngle = 0;              // place of the first treasure: degrees clockwise, from the point behind the player
    std::string jsonData;           // not used by the client
    TABLE("config/rawdata/zhibaoModelConfig", 10, "526895594904172c2f2e6ef77c02f6de")
    BOOST_DESCRIBE_CLASS(zhibaomodelconfig, (RawData<int>),
                         (RevolvePos, RevolveVel, RotateVel, ModelRotate, ModelScale, ModelNum, ShowTime, InitAngle,
                          jsonData),
                         (), ())
};

}  // namespace client
