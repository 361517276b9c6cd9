// People, monsters, pets and mounts: how they look, move and decide.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

struct actorinitconfig : RawData<int>, TableRow<actorinitconfig> {
    int moveSpeed = 0, defaultAttackSpeed = 0, watchDistance = 0, model = 0, weapon = 0;
    TABLE("config/rawdata/actorinitconfig", 6, "db46f0c072a1d435431309eb558d6628")
    BOOST_DESCRIBE_CLASS(actorinitconfig, (RawData<int>), (moveSpeed, defaultAttackSpeed, watchDistance, model, weapon),
                         (), ())
};

struct aiconfig : RawData<int>, TableRow<aiconfig> {
    int petTransferDis = 0, leftHomeMaxDistance = 0, behaviorTreeId = 0, patrolRadius = 0;
    bool neverReturn = false;
    int watchDistance = 0;
    SharedList<int> patrolStand;
    bool insistReturn = false, returnRestoreHp = false;
    TABLE("config/rawdata/aiconfig", 10, "72213080d4bf4edaca7c710d4a7bbfc2")
    BOOST_DESCRIBE_CLASS(aiconfig, (RawData<int>),
                         (petTransferDis, leftHomeMaxDistance, behaviorTreeId, patrolRadius, neverReturn, watchDistance,
                          patrolStand, insistReturn, returnRestoreHp),
                         (), ())
};

struct charactermodelconfig : RawData<int>, TableRow<charactermodelconfig> {
    std::string AssetbundleName, SkinAB, Material, FaceAssetbundleName;
    SharedList<int> Components;
    SharedList<float> flashArgs, RunAnimationPara;
    std::string AnimatorCtrl;
    float FadeInTime = 0;
    std::string ShaderConfigName, IdleEffectGroup;
    SharedList<strIntData> Effects;
    SharedList<float> Position, Rotation, Scale, BillBoardPosition;
    std::string UIAssetbundleName;
    SharedList<float> Bounds;
    float ShadowScale = 0, HitRadius = 0, HitHeight = 0, ModelNomalize = 0, UIBodyOffset = 0;
    int SelectionType = 0;
    SharedList<std::string> DropNodesOnLoad;
    int ChangeBodyAction = 0;
    SharedList<int> scenePlaceHolder, guiPlaceHolder;
    int gdoffset = 0;
    std::string jsonData;
    TABLE("config/rawdata/characterModelConfig", 31, "78cc8c2bd4c6adf160605fc859b3977a")
    BOOST_DESCRIBE_CLASS(charactermodelconfig, (RawData<int>),
                         (AssetbundleName, SkinAB, Material, FaceAssetbundleName, Components, flashArgs,
                          RunAnimationPara, AnimatorCtrl, FadeInTime, ShaderConfigName, IdleEffectGroup, Effects,
                          Position, Rotation, Scale, BillBoardPosition, UIAssetbundleName, Bounds, ShadowScale,
                          HitRadius, HitHeight, ModelNomalize, UIBodyOffset, SelectionType, DropNodesOnLoad,
                          ChangeBodyAction, scenePlaceHolder, guiPlaceHolder, gdoffset, jsonData),
                         (), ())
};

struct monstersoundconfig : RawData<int>, TableRow<monstersoundconfig> {
    int bornSound = 0, deadBehavior = 0;
    TABLE("config/rawdata/monstersoundconfig", 3, "b2f7a3f233c71dfe484cea1c4f0063f7")
    BOOST_DESCRIBE_CLASS(monstersoundconfig, (RawData<int>), (bornSound, deadBehavior), (), ())
};

struct mountconfig : RawData<int>, TableRow<mountconfig> {
    int modelID = 0, roleAnimationID = 0;
    TABLE("config/rawdata/mountconfig", 3, "e324df4e275bebe9085f372dd336899d")
    BOOST_DESCRIBE_CLASS(mountconfig, (RawData<int>), (modelID, roleAnimationID), (), ())
};

struct mountoffsetconfig : RawData<int>, TableRow<mountoffsetconfig> {
    SharedList<float> adBoardOffset;
    std::string jsonData;
    TABLE("config/rawdata/mountoffsetconfig", 3, "eb924d89cd70ab40f130c2930e38f6e2")
    BOOST_DESCRIBE_CLASS(mountoffsetconfig, (RawData<int>), (adBoardOffset, jsonData), (), ())
};

struct multimountconfig : RawData<int>, TableRow<multimountconfig> {
    SharedList<std::string> SeatPoints;
    TABLE("config/rawdata/multiMountConfig", 2, "1bdd048073403339503c7c5fabc6716f")
    BOOST_DESCRIBE_CLASS(multimountconfig, (RawData<int>), (SeatPoints), (), ())
};

struct pet_property_base_conf : RawData<int>, TableRow<pet_property_base_conf> {
    int level = 0, exp = 0;
    TABLE("config/rawdata/pet_property_base_conf", 3, "2303207b169415b636a6be50e016dc8c")
    BOOST_DESCRIBE_CLASS(pet_property_base_conf, (RawData<int>), (level, exp), (), ())
};

struct petaiconfig : RawData<int>, TableRow<petaiconfig> {
    SharedList<int> attack_habit;
    int talk = 0, battleRangeDelay = 0, battleRange = 0, awareRange = 0, autoSelectRange = 0, autoDeSelectRange = 0,
        ch2ptDelay = 0, ch2ptChance = 0, dodgeRate = 0;
    SharedList<int> dodgeDelay;
    int callHelp = 0, helpOtherChance = 0, ch2followRange = 0, angleBias = 0, angle = 0, autoAwakeRange = 0;
    std::string jsonData;
    TABLE("config/rawdata/petaiconfig", 19, "86fb13f2ea7f2e72642a9b0205d7c302")
    BOOST_DESCRIBE_CLASS(petaiconfig, (RawData<int>),
                         (attack_habit, talk, battleRangeDelay, battleRange, awareRange, autoSelectRange,
                          autoDeSelectRange, ch2ptDelay, ch2ptChance, dodgeRate, dodgeDelay, callHelp, helpOtherChance,
                          ch2followRange, angleBias, angle, autoAwakeRange, jsonData),
                         (), ())
};

struct playeraiconfig : RawData<int>, TableRow<playeraiconfig> {
    int seek_emeny_range = 0;
    TABLE("config/rawdata/playeraiconfig", 2, "0ab686445ed2f8726f2f54634fe8f4fe")
    BOOST_DESCRIBE_CLASS(playeraiconfig, (RawData<int>), (seek_emeny_range), (), ())
};

// What the scripts know of a mount.
struct MountLookup {
    int speed = 0;
    float billboardOffset = 0, cameraDistanceOffset = 0, cameraFrameYOffset = 0;
};

}  // namespace client
