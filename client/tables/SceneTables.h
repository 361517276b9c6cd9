// Maps, their areas and their sounds.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

// Not used by the client.
struct areaattributeconfig : RawData<int>, TableRow<areaattributeconfig> {
    int type = 0;
    SharedList<int> paramlist;
    std::string jsonData;
    TABLE("config/rawdata/AreaAttributeConfig", 4, "c123b7501fb76d519c47bd0bbce63679")
    BOOST_DESCRIBE_CLASS(areaattributeconfig, (RawData<int>), (type, paramlist, jsonData), (), ())
};

// Not used by the client.
struct movieconfig : RawData<int>, TableRow<movieconfig> {
    SharedList<std::string> bundleName;
    SharedList<int> direction;
    std::string jsonData;
    TABLE("config/rawdata/movieconfig", 4, "4bd249ba0da7e38136414ff1d099addb")
    BOOST_DESCRIBE_CLASS(movieconfig, (RawData<int>), (bundleName, direction, jsonData), (), ())
};

// Areas of maps, by the number that they have in the map's data.
struct sceneareaconfig : RawData<int>, TableRow<sceneareaconfig> {
    SharedList<int> attributes;  // what the area is; 1: a safe zone
    SharedList<float> color;     // colour of the area in the developers' view: [red, green, blue, alpha] from 0 to 1
    std::string jsonData;        // not used by the client
    TABLE("config/rawdata/SceneAreaConfig", 4, "d87cd815a17a5ea5727ad78ac888de38")
    BOOST_DESCRIBE_CLASS(sceneareaconfig, (RawData<int>), (attributes, color, jsonData), (), ())
};

// Maps.
struct sceneconfig : RawData<int>, TableRow<sceneconfig> {
    int minlevel = 0;              // level that a player needs to enter by a teleport
    std::string scencename;        // name as players see it while the map loads
    int mapfilename = 0,           // not used by the client
        scenedataname = 0,         // number of the folder scenemap/NUMBER with the map's data
        defaultDirection = 0;      // degrees: where the player looks on arrival; 0: unchanged
    SharedList<int> defaultEnter,  // not used by the client
        // ids of the areas that this map uses from its data: rows of `sceneareaconfig`
        area,
        teleport;                                 // not used by the client
    int lootRange = 0,                            // centimetres from which drops are picked up; 0: the usual distance
        lootCD = 0;                               // milliseconds between two attempts to pick something up; 0: the
                                                  // usual time
    std::string sceneQualitySetting;              // name of the map's own quality settings; empty: the common ones
    SharedList<float> LODDistances;               // metres up to which each level of detail of creatures is used, the
                                                  // best first; empty: the usual ones
    bool effect_switch = false, isPlane = false,  // not used by the client
        field = false,                            // true: open country. Items aren't picked up when the bag is full,
                                                  // and automatic play fights before it picks up
        supportShadowMap = false;                 // true: creatures cast shadows of their shape if the quality settings
                                                  // allow it
    std::string jsonData;                         // not used by the client
    TABLE("config/rawdata/SceneConfig", 18, "280e3becd8671c7e7704e6b0ccefd045")
    BOOST_DESCRIBE_CLASS(sceneconfig, (RawData<int>),
                         (minlevel, scencename, mapfilename, scenedataname, defaultDirection, defaultEnter, area,
                          teleport, lootRange, lootCD, sceneQualitySetting, LODDistances, effect_switch, isPlane, field,
                          supportShadowMap, jsonData),
                         (), ())
};

// Not used by the client.
struct scenecullrule : RawData<int>, TableRow<scenecullrule> {
    std::string name;
    int entityType = 0, radius = 0, maxCount = 0;
    TABLE("config/rawdata/SceneCullRule", 5, "afa7d4258d4f725d9434987530bc1fbb")
    BOOST_DESCRIBE_CLASS(scenecullrule, (RawData<int>), (name, entityType, radius, maxCount), (), ())
};

// Not used by the client.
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

// Sounds of steps. A map's `GroundEventConfing` chooses the row for each kind of ground.
struct scenesoundindexconfig : RawData<int>, TableRow<scenesoundindexconfig> {
    // sounds for certain body models: [[body model, sound], ...]; for a rider, the mount's model counts
    SharedList<SharedList<int>> model_sound_map;
    // sound of the steps of all models that `model_sound_map` doesn't contain
    int default_sound_id = 0;
    std::string jsonData;  // not used by the client
    TABLE("config/rawdata/scenesoundindexconfig", 4, "2e5d41b6f87fd65b64f1050aeb6af982")
    BOOST_DESCRIBE_CLASS(scenesoundindexconfig, (RawData<int>), (model_sound_map, default_sound_id, jsonData), (), ())
};

// Sounds and music.
struct soundconfig : RawData<int>, TableRow<soundconfig> {
    std::string bundleName,           // bundle of the recording, with its folder: "sound/village.ab"
        assetName;                    // name of the recording in the bundle
    bool playWhenDownloaded = false;  // if the bundle has to be downloaded first: true plays the sound afterwards,
                                      // false leaves it out this time
    // importance from 0 to 999: a full sound group can stop its least important sound for a new one
    int priority = 0,
        // id of the sound group, which limits how many of its sounds play at once; 0 for music
        soundGroupID = 0;
    std::string jsonData;  // not used by the client
    TABLE("config/rawdata/SoundConfig", 7, "f68556680a421db92f76fbe61c2cc1d7")
    BOOST_DESCRIBE_CLASS(soundconfig, (RawData<int>),
                         (bundleName, assetName, playWhenDownloaded, priority, soundGroupID, jsonData), (), ())
};

}  // namespace client
