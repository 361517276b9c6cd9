// Tables of the kinds of entities, and of monsters, items, pets, cameras, teleports and mounts.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

// The data of a received buff that decide whether the scripts are notified of it.
struct ReceivedBuff {
    int buffID = 0;
    std::vector<int> effectTypes;
};

// How entities of each kind are set up, and which of their events are reported to the scripts. The id is the kind: 0
// other players, 1 monsters, 2 NPCs, 4 pets, 5 map objects, 20 the local player ...: see `eEntityType`.
struct entityscriptoptions : RawData<int>, TableRow<entityscriptoptions> {
    bool createEntityInLua = false;          // true: the scripts create entities of this kind
    std::string battleSceneMaterialKeyword;  // not used by the client
    SharedList<bool> events;                 // whether each of the 24 events calls the entity's script, in the order of
                                             // `ScriptedEntity::luaTableEvents`
    SharedList<bool> spawnSteps;             // six steps of the set-up, each done if true: [collider, properties,
                                             // shadow and visibility, AI and camp, unused, final step]
    int behaviorCount = 0;                   // not used by the client
    bool collider2D = false;                 // not used by the client
    int collider3D = 0,                      // collider for taps: -1 off, other values on
        shadowType = 0,                      // -255 shadow of the body's shape, 0 round shadow, -1 none
        selectEffectType = 0;                // not used by the client
    // The scripts are notified of a buff if one of these lists contains it.
    SharedList<int> buff_lua_should_care,  // rows of `buffconfig`
        buff_effect_lua_should_care,       // types of the buffs' effects, as the server sends them
        buff_groupId_lua_should_care,      // values of `buffconfig.groupId`
        eff_lua_should_care;               // not used by the client
    TABLE("config/rawdata/entityscriptoptions_v1", 14, "db7adf0f0dccc3111312a2234b899975")
    BOOST_DESCRIBE_CLASS(entityscriptoptions, (RawData<int>),
                         (createEntityInLua, battleSceneMaterialKeyword, events, spawnSteps, behaviorCount, collider2D,
                          collider3D, shadowType, selectEffectType, buff_lua_should_care, buff_effect_lua_should_care,
                          buff_groupId_lua_should_care, eff_lua_should_care),
                         (), ())

    // Sets made from the four lists above, which are then cleared.
    using Lookup = std::optional<std::unordered_set<int>>;
    Lookup buff_lua_should_care_lookup, buff_effect_lua_should_care_lookup, buff_groupId_lua_should_care_lookup,
        eff_lua_should_care_lookup;
    Lookup attr_change_event_lookup;  // attributes whose changes are reported to the scripts
    std::vector<int> totable_options;

    void DoneRead(const std::string& fileUrl);
    int battleSceneMaterialKeywordHash() const { return m_BattleSceneMaterialKeywordHash; }
    // Replaces the set of attributes whose changes are reported to the scripts. Null keeps the present set.
    void SetAttrChangeLuaEvent(const std::optional<std::vector<int>>& attributes);
    bool HasAttrChangeLuaEvent(int attribute) const;
    // Returns whether the buff is reported to the scripts.
    bool CheckToLua(const ReceivedBuff& buff) const;

private:
    int m_BattleSceneMaterialKeywordHash = 0;
};

// When names and health bars are shown over the heads of each kind of entity. The id is the kind, as in
// `entityscriptoptions`. Flags: 0 as the game's settings say, 1 never, 2 always, 3 when hurt, 4 when the health
// changes, 5 when selected, 6 when hurt or selected, 7 when the health changes or when selected.
struct entity_hud_option : RawData<int>, TableRow<entity_hud_option> {
    int name_flag = 0,  // when the name is shown
        hp_flag = 0;    // when the health bar is shown
    // Exceptions for ranks of monsters: [{"id": `monstertype.type`, "name_flag": 2, "hp_flag": 2}, ...].
    SharedList<entity_hud_option_mt_conf> monster_type_conf;
    // Exceptions for single monsters or NPCs: like `monster_type_conf`, but "id" is that of the monster or NPC. They
    // take precedence over `monster_type_conf`.
    SharedList<entity_hud_option_entity_conf> entity_conf;
    bool hide_when_dead = false;  // true: hides name and health bar as soon as the creature dies
    std::string jsonData;         // not used by the client
    TABLE("config/rawdata/entity_HUD_option", 7, "2b991209ef68f9fdbf429dee2f271791")
    BOOST_DESCRIBE_CLASS(entity_hud_option, (RawData<int>),
                         (name_flag, hp_flag, monster_type_conf, entity_conf, hide_when_dead, jsonData), (), ())

    // made from `entity_conf`, by id; that list is then cleared
    std::unordered_map<int, entity_hud_option_entity_conf> entity_dict;
    bool overriding = false;  // true: scripts have set `name_flag` and `hp_flag`, and the exceptions above are ignored

    void DoneRead(const std::string& fileUrl);
};

// Ranks of monsters, such as bosses.
struct monstertype : RawData<int>, TableRow<monstertype> {
    // 1: the skill that kills the monster decides how it dies: see `skillaction.deadBehavior`
    int cankickout = 0,
        canmove = 0,                            // not used by the client
        type = 0,                               // rank; 2 or more: a boss. `skillaction.fConds` and `entity_hud_option`
                                                // refer to it
        superhplimit = 0, ctrtimemod = 0,       // not used by the client
        weaktime = 0, effect = 0;               // not used by the client
    std::string color;                          // colour of the name: "#FF9A5C"
    int hpnum = 0,                              // not used by the client
        hitreact_delay = 0;                     // milliseconds between two reactions to hits; 0: doesn't react
    bool born_invincible = false,               // true: can't be selected while it appears
        selectable = false;                     // false: can never be selected
    int priority_switch = 0;                    // order in which targets are chosen; the highest first
    bool canPushPlayerWithPlayerSkill = false;  // true: players who attack it from too near are pushed back
    int camp = 0;                               // number of its camp; 0: hostile to players (entities of the kind
                                                // `TYPE_HUMAN_MONSTER`: neutral)
    std::string jsonData;                       // not used by the client
    TABLE("config/rawdata/monstertype", 17, "f28c3d1a8a16473d5ac470c948ea3882")
    BOOST_DESCRIBE_CLASS(monstertype, (RawData<int>),
                         (cankickout, canmove, type, superhplimit, ctrtimemod, weaktime, effect, color, hpnum,
                          hitreact_delay, born_invincible, selectable, priority_switch, canPushPlayerWithPlayerSkill,
                          camp, jsonData),
                         (), ())
};

// Monsters. The client gets these rows from the scripts, as a list of values without their names: see
// `PlinthConfigLookup::CreateMonsterConfig`. Behaviours are rows of `common_behavior_config`.
struct monsterconfig : RawData<int> {
    std::string name;                      // name as players see it
    int turnSpeed = 0,                     // degrees a second; 0: turns at once
        bodySpeedWeight = 0,               // resistance to being thrown by hits, in percent; 100: can't be thrown
        monsterType = 0,                   // row of `monstertype`
        camp = 0,                          // 1: friend of the player
        entityType = 0, createEffect = 0,  // not used by the client
        delayRemove = 0,                   // milliseconds that the dead body stays
        moveSpeed = 0,                     // centimetres a second
        volume = 0,                        // size class: 1 is a radius of 0.5 metres, 2 of 1.5, 3 of 2.5 ...
        selectionScale = 0,                // size of the ring that marks it as the target, in percent
        bornBehavior = 0,                  // behaviour when it appears; 0: none
        deadBehavior = 0,                  // behaviour when it dies
        playTime = 0,                      // milliseconds that `bornBehavior` lasts
        shadowType = 0,                    // see `entityscriptoptions.shadowType`
        disappear = 0,                     // behaviour when it disappears without dying
        disappear_time = 0;                // milliseconds that it takes to disappear
    bool isBaiShi = false;                 // true: always dies by `deadBehavior`, whatever the skill that kills it does
    int dropDelay = 0,                     // milliseconds until its drops appear
        showlevel = 0;                     // 1: the name shows the level
    // How money drops: [2, delay] as a single drop beside the monster; [0, x, z, delay] as a single drop, up to x and z
    // centimetres away; [1, x, z, least, most, delay] as several drops with `least` to `most` coins each. The delay is
    // the milliseconds until the money is picked up. Empty: like [2].
    SharedList<int> falseDrop;
    int footEffect = 0;              // effect that always plays at its feet; 0: none
    std::string shader;              // not used by the client
    SharedList<int> clientBornBuff;  // buffs that the monster always has: rows of `buffconfig`
    int lootRange = 0,               // like `sceneconfig.lootRange`, for the drops of this monster; 0: the map's value
        lootCD = 0;                  // like `sceneconfig.lootCD`, for the drops of this monster; 0: the map's value

    static constexpr int MAXKEY = 28, SPLITTER = 1;
    static constexpr const char* CRC = "2c513ab20c139be224d414768029d08d";
    bool Read(RawFile&) { throw NotImplemented("data is read from lua"); }
};

// Items. The client gets these rows from the scripts and doesn't read the file.
struct itemlookup : RawData<int>, TableRow<itemlookup> {
    std::string name;  // name as players see it
    int icon = 0,      // not used by the client
        color = 0,     // quality from 0; decides the colour of the name and what the drop looks like
        dropType = 0,  // row of `dropobject_outfit_lookup`
        typo = 0;      // not used by the client
    TABLE("config/rawdata/item/itemlookup", 6, "id,name,icon,color,dropOutfit,typo")
    BOOST_DESCRIBE_CLASS(itemlookup, (RawData<int>), (name, icon, color, dropType, typo), (), ())

    int bagID = 0;  // bag that the item goes to
};

// Settings of all pets, in row 0.
struct pet_common_config : RawData<int>, TableRow<pet_common_config> {
    // centimetres: [nearest, farthest] distance from its owner at which a pet teleports to the owner
    SharedList<int> follow_skill_radius;
    int retarget_player_radius = 0,                  // how far a pet searches for enemies around its owner's target:
                                                     // the metres are (value / 100) squared, so 300 is 9 metres
        help_resoponse = 0;                          // not used by the client
    SharedList<int> help_weight;                     // not used by the client
    SharedList<SharedList<int>> attack_habit_group;  // not used by the client
    int gossip_interval = 0,                         // not used by the client
        shared_target_aware = 0;                     // not used by the client
    float heal_hp_rate = 0;                          // share of health, 0 to 1, below which teammates are healed
    int heal_hp_interval = 0,                        // milliseconds between two searches for a wounded teammate
        // centimetres: a pet heals the nearest wounded teammate, and counts itself as this far away
        heal_hp_self_dst_base = 0;
    float heal_hp_player_ratio = 0,  // not used by the client
        dodge_min_time = 0,          // not used by the client
        idle_to_losttarget = 0;      // seconds without a target after which a pet searches for one
    TABLE("config/rawdata/pet_common_config", 14, "b64bc4a2fe46d4023d0a427362e4c01d")
    BOOST_DESCRIBE_CLASS(pet_common_config, (RawData<int>),
                         (follow_skill_radius, retarget_player_radius, help_resoponse, help_weight, attack_habit_group,
                          gossip_interval, shared_target_aware, heal_hp_rate, heal_hp_interval, heal_hp_self_dst_base,
                          heal_hp_player_ratio, dodge_min_time, idle_to_losttarget),
                         (), ())

    // The two values of `follow_skill_radius`, and `retarget_player_radius`: converted to metres and squared.
    float MinTeleportRange = 0, MaxTeleportRange = 0, RetargetPlayerRadius = 0;
    float SharedTargetAware = 0;

    void DoneRead(const std::string& fileUrl);
};

// What `camera_config.jsonData` can contain. It is read, but not used.
struct camera_effect_data {
    int id = 0;
    std::vector<float> positon, rotation, scale;  // three numbers each
    BOOST_DESCRIBE_CLASS(camera_effect_data, (), (id, positon, rotation, scale), (), ())
};

struct camera_user_data {
    std::vector<camera_effect_data> effectList;
    int groundDetectMode = 0, animationID = 0, curveIndex = 0;
    float stDistance = 0, stMaxLift = 0, stCameraY = 0, stCameraZ = 0;
    BOOST_DESCRIBE_CLASS(camera_user_data, (),
                         (effectList, groundDetectMode, animationID, curveIndex, stDistance, stMaxLift, stCameraY,
                          stCameraZ),
                         (), ())
};

// Settings of the map's camera. The client finds the row but applies none of its columns: the camera's distance and
// angles are set in its template.
struct camera_config : RawData<int>, TableRow<camera_config> {
    float distance = 0, min_distance = 0, fov = 0, max_distance = 0;
    SharedList<float> angles;
    float translateSmoothTime = 0, rotatespeed = 0, zoomspeed = 0, hightOffset = 0;
    std::string secondTargetNode;
    SharedList<float> secondTarget;
    float angleYFixed = 0;
    SharedList<int> camera_space_eff;
    int clearFlags = 0;
    SharedList<float> clipPlanes;
    int isRotateCamera = 0, isZoomCamera = 0;
    std::string jsonData;
    TABLE("config/rawdata/camera_config", 19, "4f3a25fe4a43990c919592c586d8ba8d")
    BOOST_DESCRIBE_CLASS(camera_config, (RawData<int>),
                         (distance, min_distance, fov, max_distance, angles, translateSmoothTime, rotatespeed,
                          zoomspeed, hightOffset, secondTargetNode, secondTarget, angleYFixed, camera_space_eff,
                          clearFlags, clipPlanes, isRotateCamera, isZoomCamera, jsonData),
                         (), ())

    std::optional<camera_user_data> userData;

    void DoneRead(const std::string& fileUrl);
};

// Teleports. Places are in metres.
struct teleportconfig : RawData<int>, TableRow<teleportconfig> {
    int fromSceneid = 0,       // map that the teleport is on
        posx = 0,              // place that the player steps on: x
        posy = 0,              // place that the player steps on: z
        toSceneid = 0,         // map that the teleport leads to; may be the map that it is on
        toPosx = 0,            // place where the player arrives: x
        toPosy = 0;            // place where the player arrives: z
    SharedList<int> areaid,    // [area that it starts in, area that it leads to]: numbers of the walkable areas of the
                               // maps; 1, the largest, if not set
        connectidNodes;        // not used by the client
    int behaviorid = 0,        // behaviour of the player on the way, such as a ride: a row of `common_behavior_config`;
                               // 0: arrives at once
        changebehaviorid = 0,  // the player's behaviour on the way while disguised; 0: `behaviorid`
        posType = 0;           // 2: starts when the player steps on it; other teleports don't start by themselves
    // The teleport starts if the squared distance to the player, in metres, is below this value. Values above 6 count
    // as 6.
    float clientRange = 0;
    int cameraYaw = 0;     // direction of the camera after the teleport, in degrees; -1: unchanged
    std::string jsonData;  // not used by the client
    TABLE("config/rawdata/teleportconfig", 15, "48f67c610c6df86b1215b1b014697349")
    BOOST_DESCRIBE_CLASS(teleportconfig, (RawData<int>),
                         (fromSceneid, posx, posy, toSceneid, toPosx, toPosy, areaid, connectidNodes, behaviorid,
                          changebehaviorid, posType, clientRange, cameraYaw, jsonData),
                         (), ())

    int _tempcost = 0;  // unused

    bool isJump() const { return fromSceneid != toSceneid; }
};

// Mounts. The id is their body model. Each list has a value for each job of the rider, from job 1 on.
struct mountappearanceconf : RawData<int>, TableRow<mountappearanceconf> {
    SharedList<float> cameraDist,  // metres that the camera moves back
        billboardHeight;           // metres that the overhead display moves up
    TABLE("config/rawdata/mountappearanceconf", 3, "40ffd70d06892b63999323538b0105c4")
    BOOST_DESCRIBE_CLASS(mountappearanceconf, (RawData<int>), (cameraDist, billboardHeight), (), ())
};

}  // namespace client
