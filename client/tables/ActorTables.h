// Tables of body models, players, monsters, pets and mounts.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

// Players. The id is their job.
struct actorinitconfig : RawData<int>, TableRow<actorinitconfig> {
    int moveSpeed = 0,                              // centimetres a second
        defaultAttackSpeed = 0, watchDistance = 0,  // not used by the client
        model = 0, weapon = 0;                      // not used by the client
    TABLE("config/rawdata/actorinitconfig", 6, "db46f0c072a1d435431309eb558d6628")
    BOOST_DESCRIBE_CLASS(actorinitconfig, (RawData<int>), (moveSpeed, defaultAttackSpeed, watchDistance, model, weapon),
                         (), ())
};

// Not used by the client.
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

// Body models. Lengths are metres, bundles are named with their folder ("actor/boar.ab"), and an empty text or list
// means that the body has no such thing. Scripts may add rows.
struct charactermodelconfig : RawData<int>, TableRow<charactermodelconfig> {
    std::string AssetbundleName,  // bundle of the model's template; empty: nothing is seen but the name
        SkinAB,                   // bundle of the mesh that replaces the template's
        // bundle of the model's material, or of a list of materials if the file name begins with "mtlls_"
        Material,
        FaceAssetbundleName;     // bundle of the face; players may have another face of their own
    SharedList<int> Components;  // rows of the table of common attachments that belong to this body
    // flash when hit: [kind, seconds to brighten, seconds to fade]; kind 0 colours the whole body, 1 its rim
    SharedList<float> flashArgs,
        RunAnimationPara;            // not used by the client
    std::string AnimatorCtrl;        // bundle of the animator controller that replaces the template's
    float FadeInTime = 0;            // not used by the client
    std::string ShaderConfigName,    // name of a material of the `MaterialConfigLoader` whose shader and
                                     // values the model takes over
        IdleEffectGroup;             // group of effects that always play, by its name in
                                     // config/lookup/idleEffectGroupData
    SharedList<strIntData> Effects;  // further effects that always play: [{"sval": node, "ival": effect}, ...]
    SharedList<float> Position,      // position [x, y, z] of the model; replaces the template's
        Rotation,                    // [x, y, z] in degrees
        Scale,                       // [x, y, z] as factors
        BillBoardPosition;           // [x, y, z] of the overhead display while standing
    std::string UIAssetbundleName;   // not used by the client
    // capsule for taps and collisions: [x, y, z of its centre, radius, height]; required
    SharedList<float> Bounds;
    float ShadowScale = 0,                    // size of the round shadow at its feet, as a factor
        HitRadius = 0,                        // distance of hit effects from the centre; 0: the capsule's radius
        HitHeight = 0,                        // height at which hit effects appear; 0: half the capsule's height
        ModelNomalize = 0, UIBodyOffset = 0;  // not used by the client
    int SelectionType = 0;                    // not used by the client
    // places on this body, such as "HP_WING", that stay empty: attachments for them aren't shown
    SharedList<std::string> DropNodesOnLoad;
    int ChangeBodyAction = 0;          // not used by the client
    SharedList<int> scenePlaceHolder,  // [id of the effect that is shown in the world while the model is downloaded]
        guiPlaceHolder;                // [effect] in character previews while the model is downloaded
    int gdoffset = 0;                  // not used by the client
    std::string jsonData;              // JSON object that replaces columns: see `AttachmentJsonData` in
                                       // ModelTables.h
    TABLE("config/rawdata/characterModelConfig", 31, "78cc8c2bd4c6adf160605fc859b3977a")
    BOOST_DESCRIBE_CLASS(charactermodelconfig, (RawData<int>),
                         (AssetbundleName, SkinAB, Material, FaceAssetbundleName, Components, flashArgs,
                          RunAnimationPara, AnimatorCtrl, FadeInTime, ShaderConfigName, IdleEffectGroup, Effects,
                          Position, Rotation, Scale, BillBoardPosition, UIAssetbundleName, Bounds, ShadowScale,
                          HitRadius, HitHeight, ModelNomalize, UIBodyOffset, SelectionType, DropNodesOnLoad,
                          ChangeBodyAction, scenePlaceHolder, guiPlaceHolder, gdoffset, jsonData),
                         (), ())
};

// Sounds of monsters. The id is the monster's.
struct monstersoundconfig : RawData<int>, TableRow<monstersoundconfig> {
    int bornSound = 0,     // sound when the monster appears; 0: none
        deadBehavior = 0;  // sound when the monster dies, in spite of the column's name; 0: none
    TABLE("config/rawdata/monstersoundconfig", 3, "b2f7a3f233c71dfe484cea1c4f0063f7")
    BOOST_DESCRIBE_CLASS(monstersoundconfig, (RawData<int>), (bornSound, deadBehavior), (), ())
};

// Not used by the client.
struct mountconfig : RawData<int>, TableRow<mountconfig> {
    int modelID = 0, roleAnimationID = 0;
    TABLE("config/rawdata/mountconfig", 3, "e324df4e275bebe9085f372dd336899d")
    BOOST_DESCRIBE_CLASS(mountconfig, (RawData<int>), (modelID, roleAnimationID), (), ())
};

// Not used by the client.
struct mountoffsetconfig : RawData<int>, TableRow<mountoffsetconfig> {
    SharedList<float> adBoardOffset;
    std::string jsonData;
    TABLE("config/rawdata/mountoffsetconfig", 3, "eb924d89cd70ab40f130c2930e38f6e2")
    BOOST_DESCRIBE_CLASS(mountoffsetconfig, (RawData<int>), (adBoardOffset, jsonData), (), ())
};

// Mounts that carry several riders. The id is the mount's body model.
struct multimountconfig : RawData<int>, TableRow<multimountconfig> {
    SharedList<std::string> SeatPoints;  // nodes of the mount's model for the passengers, by seat
    TABLE("config/rawdata/multiMountConfig", 2, "1bdd048073403339503c7c5fabc6716f")
    BOOST_DESCRIBE_CLASS(multimountconfig, (RawData<int>), (SeatPoints), (), ())
};

// Not used by the client.
struct pet_property_base_conf : RawData<int>, TableRow<pet_property_base_conf> {
    int level = 0, exp = 0;
    TABLE("config/rawdata/pet_property_base_conf", 3, "2303207b169415b636a6be50e016dc8c")
    BOOST_DESCRIBE_CLASS(pet_property_base_conf, (RawData<int>), (level, exp), (), ())
};

// How pets fight. Row -1 is for automatic fighting of the local player, the others are kinds of pets: see `PET_KIND`.
struct petaiconfig : RawData<int>, TableRow<petaiconfig> {
    SharedList<int> attack_habit;  // tags of the skills that it uses, in this order: see `skillconfig.AITags`
    int talk = 0,                  // not used by the client
        battleRangeDelay = 0,      // milliseconds between two steps back from a target: see `battleRange`
        battleRange = 0,           // centimetres: the pet steps back from a target that is nearer; 0: never
        awareRange = 0,            // centimetres: distance at which the pet notices enemies
        // centimetres within which the local player automatically selects enemies; only used in row -1
        autoSelectRange = 0,
        autoDeSelectRange = 0,  // centimetres; row -1 only: distance at which the target is given up
        // milliseconds between two checks whether the pet attacks its owner's target instead of its own
        ch2ptDelay = 0,
        // percent: the chance that the pet changes to its owner's target in a check, see `ch2ptDelay`
        ch2ptChance = 0,
        dodgeRate = 0;                      // not used by the client
    SharedList<int> dodgeDelay;             // not used by the client
    int callHelp = 0, helpOtherChance = 0,  // not used by the client
        ch2followRange = 0,                 // centimetres from its owner at which the pet gives up a chase
        angleBias = 0,                      // centimetres between the pet's place and its owner
        angle = 0,                          // degrees from its owner's front to the pet's place, clockwise
        autoAwakeRange = 0;                 // not used by the client
    std::string jsonData;                   // not used by the client
    TABLE("config/rawdata/petaiconfig", 19, "86fb13f2ea7f2e72642a9b0205d7c302")
    BOOST_DESCRIBE_CLASS(petaiconfig, (RawData<int>),
                         (attack_habit, talk, battleRangeDelay, battleRange, awareRange, autoSelectRange,
                          autoDeSelectRange, ch2ptDelay, ch2ptChance, dodgeRate, dodgeDelay, callHelp, helpOtherChance,
                          ch2followRange, angleBias, angle, autoAwakeRange, jsonData),
                         (), ())
};

// Not used by the client.
struct playeraiconfig : RawData<int>, TableRow<playeraiconfig> {
    int seek_emeny_range = 0;
    TABLE("config/rawdata/playeraiconfig", 2, "0ab686445ed2f8726f2f54634fe8f4fe")
    BOOST_DESCRIBE_CLASS(playeraiconfig, (RawData<int>), (seek_emeny_range), (), ())
};

// Data of a mount. It isn't read from a file: the scripts provide it.
struct MountLookup {
    int speed = 0;
    float billboardOffset = 0, cameraDistanceOffset = 0, cameraFrameYOffset = 0;  // metres
};

}  // namespace client
