// Maps, their areas and their sounds.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

struct areaattributeconfig : RawData<int>, TableRow<areaattributeconfig> {
    int type = 0;
    SharedList<int> paramlist;
    std::string jsonData;
    TABLE("config/rawdata/AreaAttributeConfig", 4, "c123b7501fb76d519c47bd0bbce63679")
    BOOST_DESCRIBE_CLASS(areaattributeconfig, (RawData<int>), (type, paramlist, jsonData), (), ())
};

struct movieconfig : RawData<int>, TableRow<movieconfig> {
    SharedList<std::string> bundleName;
    SharedList<int> direction;
    std::string jsonData;
    TABLE("config/rawdata/movieconfig", 4, "4bd249ba0da7e38136414ff1d099addb")
    BOOST_DESCRIBE_CLASS(movieconfig, (RawData<int>), (bundleName, direction, jsonData), (), ())
};

struct sceneareaconfig : RawData<int>, TableRow<sceneareaconfig> {
    SharedList<int> attributes;
    SharedList<float> color;
    std::string jsonData;
    TABLE("config/rawdata/SceneAreaConfig", 4, "d87cd815a17a5ea5727ad78ac888de38")
    BOOST_DESCRIBE_CLASS(sceneareaconfig, (RawData<int>), (attributes, color, jsonData), (), ())
};

struct sceneconfig : RawData<int>, TableRow<sceneconfig> {
    int minlevel = 0;
    std::string scencename;
    int mapfilename = 0, scenedataname = 0, defaultDirection = 0;
    SharedList<int> defaultEnter, area, teleport;
    int lootRange = 0, lootCD = 0;
    std::string sceneQualitySetting;
    SharedList<float> LODDistances;
    bool effect_switch = false, isPlane = false, field = false, supportShadowMap = false;
    std::string jsonData;
    TABLE("config/rawdata/SceneConfig", 18, "280e3becd8671c7e7704e6b0ccefd045")
    BOOST_DESCRIBE_CLASS(sceneconfig, (RawData<int>),
                         (minlevel, scencename, mapfilename, scenedataname, defaultDirection, defaultEnter, area,
                          teleport, lootRange, lootCD, sceneQualitySetting, LODDistances, effect_switch, isPlane, field,
                          supportShadowMap, jsonData),
                         (), ())
};

struct scenecullrule : RawData<int>, TableRow<scenecullrule> {
    std::string name;
    int entityType = 0, radius = 0, maxCount = 0;
    TABLE("config/rawdata/SceneCullRule", 5, "afa7d4258d4f725d9434987530bc1fbb")
    BOOST_DESCRIBE_CLASS(scenecullrule, (RawData<int>), (name, entityType, radius, maxCount), (), ())
};

struct scenejumpaction : RawData<int>, TableRow<scenejumpaction> {
    SharedList<int> jumpActionId;
    float switchTime = 0;
    int isRandom = 0;
    float hSpeed = 0;
    int startEffect = 0, endEffect = 0, playEndAct = 0;
    TABLE("config/rawdata/sceneJumpAction", 8, "efe9931aa0708fe2ea01582378ef1d12")
    BOOST_DESCRIBE_CLASS(scenejumpaction, (RawData<int>),
                         (jumpActionId, switchTime, isRandom, hSpeed, startEffect, endEffect, playEndAct), (), ())
};

struct scenesoundindexconfig : RawData<int>, TableRow<scenesoundindexconfig> {
    SharedList<SharedList<int>> model_sound_map;
    int default_sound_id = 0;
    std::string jsonData;
    TABLE("config/rawdata/scenesoundindexconfig", 4, "2e5d41b6f87fd65b64f1050aeb6af982")
    BOOST_DESCRIBE_CLASS(scenesoundindexconfig, (RawData<int>), (model_sound_map, default_sound_id, jsonData), (), ())
};

struct soundconfig : RawData<int>, TableRow<soundconfig> {
    std::string bundleName, assetName;
    bool playWhenDownloaded = false;
    int priority = 0, soundGroupID = 0;
    std::string jsonData;
    TABLE("config/rawdata/SoundConfig", 7, "f68556680a421db92f76fbe61c2cc1d7")
    BOOST_DESCRIBE_CLASS(soundconfig, (RawData<int>),
                         (bundleName, assetName, playWhenDownloaded, priority, soundGroupID, jsonData), (), ())
};

}  // namespace client
