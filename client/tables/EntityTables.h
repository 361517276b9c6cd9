// What kinds of entities do, show and hand to the scripts; monsters, items, pets, cameras, teleports and mounts.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

// A buff as the server sends it, as far as scripts decide about it.
struct ReceivedBuff {
    int buffID = 0;
    std::vector<int> effectTypes;
};

struct entityscriptoptions : RawData<int>, TableRow<entityscriptoptions> {
    bool createEntityInLua = false;
    std::string battleSceneMaterialKeyword;
    SharedList<bool> events;      // by the entity's script events
    SharedList<bool> spawnSteps;  // 0 physics, 1 properties, 2 shadow and visibility, 3 AI and camp, 5 finish
    int behaviorCount = 0;
    bool collider2D = false;
    int collider3D = 0, shadowType = 0, selectEffectType = 0;
    SharedList<int> buff_lua_should_care, buff_effect_lua_should_care, buff_groupId_lua_should_care,
        eff_lua_should_care;
    TABLE("config/rawdata/entityscriptoptions_v1", 14, "db7adf0f0dccc3111312a2234b899975")
    BOOST_DESCRIBE_CLASS(entityscriptoptions, (RawData<int>),
                         (createEntityInLua, battleSceneMaterialKeyword, events, spawnSteps, behaviorCount, collider2D,
                          collider3D, shadowType, selectEffectType, buff_lua_should_care, buff_effect_lua_should_care,
                          buff_groupId_lua_should_care, eff_lua_should_care),
                         (), ())

    // The four lists above, which are empty once these stand.
    using Lookup = std::optional<std::unordered_set<int>>;
    Lookup buff_lua_should_care_lookup, buff_effect_lua_should_care_lookup, buff_groupId_lua_should_care_lookup,
        eff_lua_should_care_lookup;
    Lookup attr_change_event_lookup;
    std::vector<int> totable_options;

    void DoneRead(const std::string& fileUrl);
    int battleSceneMaterialKeywordHash() const { return m_BattleSceneMaterialKeywordHash; }
    // None changes nothing.
    void SetAttrChangeLuaEvent(const std::optional<std::vector<int>>& attributes);
    bool HasAttrChangeLuaEvent(int attribute) const;
    // Whether the scripts want to hear of the buff.
    bool CheckToLua(const ReceivedBuff& buff) const;

private:
    int m_BattleSceneMaterialKeywordHash = 0;
};

struct entity_hud_option : RawData<int>, TableRow<entity_hud_option> {
    int name_flag = 0, hp_flag = 0;
    SharedList<entity_hud_option_mt_conf> monster_type_conf;
    SharedList<entity_hud_option_entity_conf> entity_conf;
    bool hide_when_dead = false;
    std::string jsonData;
    TABLE("config/rawdata/entity_HUD_option", 7, "2b991209ef68f9fdbf429dee2f271791")
    BOOST_DESCRIBE_CLASS(entity_hud_option, (RawData<int>),
                         (name_flag, hp_flag, monster_type_conf, entity_conf, hide_when_dead, jsonData), (), ())

    std::unordered_map<int, entity_hud_option_entity_conf> entity_dict;  // takes over `entity_conf`
    bool overriding = false;

    void DoneRead(const std::string& fileUrl);
};

struct monstertype : RawData<int>, TableRow<monstertype> {
    int cankickout = 0, canmove = 0, type = 0, superhplimit = 0, ctrtimemod = 0, weaktime = 0, effect = 0;
    std::string color;
    int hpnum = 0, hitreact_delay = 0;
    bool born_invincible = false, selectable = false;
    int priority_switch = 0;
    bool canPushPlayerWithPlayerSkill = false;
    int camp = 0;
    std::string jsonData;
    TABLE("config/rawdata/monstertype", 17, "f28c3d1a8a16473d5ac470c948ea3882")
    BOOST_DESCRIBE_CLASS(monstertype, (RawData<int>),
                         (cankickout, canmove, type, superhplimit, ctrtimemod, weaktime, effect, color, hpnum,
                          hitreact_delay, born_invincible, selectable, priority_switch, canPushPlayerWithPlayerSkill,
                          camp, jsonData),
                         (), ())
};

// Comes from the scripts, never from a file.
struct monsterconfig : RawData<int> {
    std::string name;
    int turnSpeed = 0, bodySpeedWeight = 0, monsterType = 0, camp = 0, entityType = 0, createEffect = 0,
        delayRemove = 0, moveSpeed = 0, volume = 0, selectionScale = 0, bornBehavior = 0, deadBehavior = 0,
        playTime = 0, shadowType = 0, disappear = 0, disappear_time = 0;
    bool isBaiShi = false;
    int dropDelay = 0, showlevel = 0;
    SharedList<int> falseDrop;
    int footEffect = 0;
    std::string shader;
    SharedList<int> clientBornBuff;
    int lootRange = 0, lootCD = 0;

    static constexpr int MAXKEY = 28, SPLITTER = 1;
    static constexpr const char* CRC = "2c513ab20c139be224d414768029d08d";
    bool Read(RawFile&) { throw NotImplemented("data is read from lua"); }
};

struct itemlookup : RawData<int>, TableRow<itemlookup> {
    std::string name;
    int icon = 0, color = 0, dropType = 0, typo = 0;
    TABLE("config/rawdata/item/itemlookup", 6, "id,name,icon,color,dropOutfit,typo")
    BOOST_DESCRIBE_CLASS(itemlookup, (RawData<int>), (name, icon, color, dropType, typo), (), ())

    int bagID = 0;
};

struct pet_common_config : RawData<int>, TableRow<pet_common_config> {
    SharedList<int> follow_skill_radius;
    int retarget_player_radius = 0, help_resoponse = 0;
    SharedList<int> help_weight;
    SharedList<SharedList<int>> attack_habit_group;
    int gossip_interval = 0, shared_target_aware = 0;
    float heal_hp_rate = 0;
    int heal_hp_interval = 0, heal_hp_self_dst_base = 0;
    float heal_hp_player_ratio = 0, dodge_min_time = 0, idle_to_losttarget = 0;
    TABLE("config/rawdata/pet_common_config", 14, "b64bc4a2fe46d4023d0a427362e4c01d")
    BOOST_DESCRIBE_CLASS(pet_common_config, (RawData<int>),
                         (follow_skill_radius, retarget_player_radius, help_resoponse, help_weight, attack_habit_group,
                          gossip_interval, shared_target_aware, heal_hp_rate, heal_hp_interval, heal_hp_self_dst_base,
                          heal_hp_player_ratio, dodge_min_time, idle_to_losttarget),
                         (), ())

    float MinTeleportRange = 0, MaxTeleportRange = 0, RetargetPlayerRadius = 0;  // squared metres
    float SharedTargetAware = 0;

    void DoneRead(const std::string& fileUrl);
};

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

struct teleportconfig : RawData<int>, TableRow<teleportconfig> {
    int fromSceneid = 0, posx = 0, posy = 0, toSceneid = 0, toPosx = 0, toPosy = 0;
    SharedList<int> areaid, connectidNodes;
    int behaviorid = 0, changebehaviorid = 0, posType = 0;
    float clientRange = 0;
    int cameraYaw = 0;
    std::string jsonData;
    TABLE("config/rawdata/teleportconfig", 15, "48f67c610c6df86b1215b1b014697349")
    BOOST_DESCRIBE_CLASS(teleportconfig, (RawData<int>),
                         (fromSceneid, posx, posy, toSceneid, toPosx, toPosy, areaid, connectidNodes, behaviorid,
                          changebehaviorid, posType, clientRange, cameraYaw, jsonData),
                         (), ())

    int _tempcost = 0;  // of path finding

    bool isJump() const { return fromSceneid != toSceneid; }
};

struct mountappearanceconf : RawData<int>, TableRow<mountappearanceconf> {
    SharedList<float> cameraDist, billboardHeight;
    TABLE("config/rawdata/mountappearanceconf", 3, "40ffd70d06892b63999323538b0105c4")
    BOOST_DESCRIBE_CLASS(mountappearanceconf, (RawData<int>), (cameraDist, billboardHeight), (), ())
};

}  // namespace client
