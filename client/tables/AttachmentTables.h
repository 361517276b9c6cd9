// What is worn, carried or floats around a body.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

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

struct attachmentConfig : RawData<int>, TableRow<attachmentConfig> {
    std::string AssetbundleName, SkinAB, Material, ShaderConfigName, HPName, AnimatorCtrl, IdleEffectGroup;
    SharedList<strIntData> Effects;
    std::string jsonData;
    TABLE("config/rawdata/attachmentYiHuoConfig", 10, "e23d5a7e611d1baea87bd4efb69d63ef")
    BOOST_DESCRIBE_CLASS(attachmentConfig, (RawData<int>),
                         (AssetbundleName, SkinAB, Material, ShaderConfigName, HPName, AnimatorCtrl, IdleEffectGroup,
                          Effects, jsonData),
                         (), ())
};

struct attachmentfaceconfig : RawData<int>, TableRow<attachmentfaceconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmentfaceconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmentfaceconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

struct attachmenthairconfig : RawData<int>, TableRow<attachmenthairconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmenthairconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmenthairconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

struct attachmenthatconfig : RawData<int>, TableRow<attachmenthatconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmenthatconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmenthatconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

struct attachmenttableconfig : RawData<int>, TableRow<attachmenttableconfig> {
    TABLE("config/rawdata/attachmenttableconfig", 1, "9dc4b72a6a11a5168ff2dc55afcdb6a3")
    BOOST_DESCRIBE_CLASS(attachmenttableconfig, (RawData<int>), (), (), ())
};

struct attachmentweaponconfig : RawData<int>, TableRow<attachmentweaponconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmentweaponconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmentweaponconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

struct attachmentwingconfig : RawData<int>, TableRow<attachmentwingconfig> {
    std::string AssetbundleName, Material, ShaderConfigName, HPName, HideOther;
    int icon = 0;
    SharedList<strIntData> Effects;
    TABLE("config/rawdata/attachmentwingconfig", 8, "4a47dad43d14913033918b6e412ff554")
    BOOST_DESCRIBE_CLASS(attachmentwingconfig, (RawData<int>),
                         (AssetbundleName, Material, ShaderConfigName, HPName, HideOther, icon, Effects), (), ())
};

struct haloconfig : RawData<int>, TableRow<haloconfig> {
    SharedList<int> appearance;
    std::string jsonData;
    TABLE("config/rawdata/HaloConfig", 3, "9d150e3defa9e9b7f127e7d8fba9174c")
    BOOST_DESCRIBE_CLASS(haloconfig, (RawData<int>), (appearance, jsonData), (), ())
};

struct runeconfig : RawData<int>, TableRow<runeconfig> {
    SharedList<int> appearance;
    std::string jsonData;
    TABLE("config/rawdata/RuneConfig", 3, "9d150e3defa9e9b7f127e7d8fba9174c")
    BOOST_DESCRIBE_CLASS(runeconfig, (RawData<int>), (appearance, jsonData), (), ())
};

struct throneconfig : RawData<int>, TableRow<throneconfig> {
    SharedList<int> appearance;
    std::string jsonData;
    TABLE("config/rawdata/ThroneConfig", 3, "9d150e3defa9e9b7f127e7d8fba9174c")
    BOOST_DESCRIBE_CLASS(throneconfig, (RawData<int>), (appearance, jsonData), (), ())
};

struct wingshowconfig : RawData<int>, TableRow<wingshowconfig> {
    SharedList<int> ShowTime;
    bool isNeedFade = false;
    std::string jsonData;
    TABLE("config/rawdata/wingshowconfig", 4, "0c5807ba13cee1604ce943d8bf449dab")
    BOOST_DESCRIBE_CLASS(wingshowconfig, (RawData<int>), (ShowTime, isNeedFade, jsonData), (), ())
};

struct zhibaomodelconfig : RawData<int>, TableRow<zhibaomodelconfig> {
    SharedList<float> RevolvePos;
    int RevolveVel = 0, RotateVel = 0;
    SharedList<float> ModelRotate, ModelScale;
    int ModelNum = 0;
    SharedList<int> ShowTime;
    int InitAngle = 0;
    std::string jsonData;
    TABLE("config/rawdata/zhibaoModelConfig", 10, "526895594904172c2f2e6ef77c02f6de")
    BOOST_DESCRIBE_CLASS(zhibaomodelconfig, (RawData<int>),
                         (RevolvePos, RevolveVel, RotateVel, ModelRotate, ModelScale, ModelNum, ShowTime, InitAngle,
                          jsonData),
                         (), ())
};

}  // namespace client
