// Tables of common settings, texts, drops and the interface.
#pragma once

#include "client/tables/TableRow.h"

namespace client {

// Areas on the ground that warn of skills. The id is 10000000 * shape (2 rectangle, 3 cone, 4 circle) + 10 * angle of a
// cone in degrees + colour (1 for `skillconfig.alarmRegion`, 2 for `skillaction.alarmRegion`).
struct alarmconfig : RawData<int>, TableRow<alarmconfig> {
    std::string assetbundleName;  // bundle of the effect; it is scaled by width and length, or by the radius, in metres
    TABLE("config/rawdata/alarmconfig", 2, "ffabea395c67e730ec1276d361c77037")
    BOOST_DESCRIBE_CLASS(alarmconfig, (RawData<int>), (assetbundleName), (), ())
};

// Settings of the whole game, in row 0. The client only reads some of the columns that begin with "HP_": names of nodes
// in models.
struct commonconfig : RawData<int>, TableRow<commonconfig> {
    int combo_time = 0;                               // not used by the client
    std::string HP_TAG_OVERHEAD,                      // place of the effect `buffconfig.headeff`
        HP_TAG_FOOT,                                  // place of the effect `buffconfig.footeff` and of footsteps
        HP_TAG_HIT, HP_TAG_LH, HP_TAG_RH,             // not used by the client
        HP_TAG_EFFECT, HP_HAIR, HP_HAT, HP_LEFTHAND,  // not used by the client
        HP_RIGHTHAND, HP_WING,                        // not used by the client
        HP_BODY_CAMERA,                               // what the camera of character previews looks at
        HP_MOUNT,                                     // where the rider sits on a mount
        HP_TAG_HALO,                                  // not used by the client
        HP_TAG_RUNE;                                  // place of the effect `buffconfig.runeeff`
    // The columns from here on aren't used by the client.
    SharedList<std::string> TagRenderBody_Parts, TagRenderModel_Parts;
    int ReLiveAttConf_stoneId = 0, ReLiveAttConf_moneyType = 0, ReLiveAttConf_price = 0, ReLiveAttConf_reliveCdTime = 0;
    float ReLiveAttConf_safeHp = 0;
    int ReLiveAttConf_resurrecttime = 0;
    SharedList<int> otherlinecost, buildaccelerate;
    int petlevel_percent = 0, homepet_walk_fly_ratio = 0, homepet_fly_out_speed = 0, homepet_born_effect = 0,
        homepet_idle_min_time = 0, homepet_idle_max_time = 0, homepet_fly_effect = 0, girl_meet_grid_emoctid = 0,
        boy_meet_boy_emoctid = 0, boy_meet_grid_emoctid = 0, idle_emoctid = 0, walk_emoctid = 0, fly_emoctid = 0;
    TABLE("config/rawdata/commonconfig", 40, "d1a26cda3d0f23ac663ff7a504d24dec")
    BOOST_DESCRIBE_CLASS(commonconfig, (RawData<int>),
                         (combo_time, HP_TAG_OVERHEAD, HP_TAG_FOOT, HP_TAG_HIT, HP_TAG_LH, HP_TAG_RH, HP_TAG_EFFECT,
                          HP_HAIR, HP_HAT, HP_LEFTHAND, HP_RIGHTHAND, HP_WING, HP_BODY_CAMERA, HP_MOUNT, HP_TAG_HALO,
                          HP_TAG_RUNE, TagRenderBody_Parts, TagRenderModel_Parts, ReLiveAttConf_stoneId,
                          ReLiveAttConf_moneyType, ReLiveAttConf_price, ReLiveAttConf_reliveCdTime,
                          ReLiveAttConf_safeHp, ReLiveAttConf_resurrecttime, otherlinecost, buildaccelerate,
                          petlevel_percent, homepet_walk_fly_ratio, homepet_fly_out_speed, homepet_born_effect,
                          homepet_idle_min_time, homepet_idle_max_time, homepet_fly_effect, girl_meet_grid_emoctid,
                          boy_meet_boy_emoctid, boy_meet_grid_emoctid, idle_emoctid, walk_emoctid, fly_emoctid),
                         (), ())
};

// Not used by the client.
struct dropexteriorid_outfit_config : RawData<int>, TableRow<dropexteriorid_outfit_config> {
    SharedList<int> exteriorID;
    TABLE("config/rawdata/dropexteriorid_outfit_config", 2, "c8e0f54825f6f0dff06546a0d604457c")
    BOOST_DESCRIBE_CLASS(dropexteriorid_outfit_config, (RawData<int>), (exteriorID), (), ())
};

// Appearance of drops on the ground. Effects are rows of `effectconfig`. Row -256 is for unknown drops, row -255 for
// unknown money.
struct dropobject_outfit_config : RawData<int>, TableRow<dropobject_outfit_config> {
    SharedList<int> effectID;      // [effect], or [effect of a little money, effect of much money]
    int count = 0,                 // number of coins from which the effect for much money is used
        displayTime = 0;           // milliseconds until the drop can be picked up
    SharedList<float> Bounds;      // capsule for taps, in metres: [x, y, z of its centre, radius, height]; empty: the
                                   // usual size
    int quality_effect = 0;        // second effect that shows the quality; 0: none
    SharedList<int> trace_effect,  // [effect] that follows the drop on its flight to the player
        hit_effect;                // [effect] that is played where the drop reaches the player
    bool enable_name_hud = false,  // not used by the client
        enable_pick_hud = false;   // not used by the client
    std::string jsonData;          // not used by the client
    TABLE("config/rawdata/dropobject_outfit_config", 11, "c41eacdceb3870b7fca431a79b4f2a38")
    BOOST_DESCRIBE_CLASS(dropobject_outfit_config, (RawData<int>),
                         (effectID, count, displayTime, Bounds, quality_effect, trace_effect, hit_effect,
                          enable_name_hud, enable_pick_hud, jsonData),
                         (), ())
};

// Which appearance drops have. The id is the kind of drop: see `itemlookup.dropType`.
struct dropobject_outfit_lookup : RawData<int>, TableRow<dropobject_outfit_lookup> {
    SharedList<int> outfitIds;  // rows of `dropobject_outfit_config`, by quality from 0: see `itemlookup.color`
    TABLE("config/rawdata/dropobject_outfit_lookup", 2, "4bd7ad74706e632f94a58cea13d7a7f4")
    BOOST_DESCRIBE_CLASS(dropobject_outfit_lookup, (RawData<int>), (outfitIds), (), ())
};

// Not used by the client.
struct entity_attr_desc : RawData<int>, TableRow<entity_attr_desc> {
    std::string desc, up_desc, down_desc, num_desc;
    int show_type = 0;
    std::string jsonData;
    TABLE("config/rawdata/entity_attr_desc", 7, "7d446325cdaae1b5a49da9853d72f1bb")
    BOOST_DESCRIBE_CLASS(entity_attr_desc, (RawData<int>), (desc, up_desc, down_desc, num_desc, show_type, jsonData),
                         (), ())
};

// Not used by the client.
struct hud_flowtypeconfig : RawData<int>, TableRow<hud_flowtypeconfig> {
    int bit = 0;
    SharedList<std::string> modify;
    int SpecialType = 0;
    std::string jsonData;
    TABLE("config/rawdata/hud_flowtypeconfig", 5, "1e4685b0bb4d6126dfe92ca54f926180")
    BOOST_DESCRIBE_CLASS(hud_flowtypeconfig, (RawData<int>), (bit, modify, SpecialType, jsonData), (), ())
};

// Not used by the client.
struct innershow_config : RawData<int>, TableRow<innershow_config> {
    std::string assetbundle;
    bool enableMirror = false, enableBloom = false, enableTouch = false;
    int rotationSpeed = 0;
    bool reverseRotation = false, autoRotation = false;
    std::string jsonData;
    TABLE("config/rawdata/innershow_config", 9, "5517787246be9ac53a0329c52a142668")
    BOOST_DESCRIBE_CLASS(innershow_config, (RawData<int>),
                         (assetbundle, enableMirror, enableBloom, enableTouch, rotationSpeed, reverseRotation,
                          autoRotation, jsonData),
                         (), ())
};

// Texts by key. The client gets them from the scripts and doesn't read the file: see Language.h.
struct lang : RawData<std::string>, TableRow<lang> {
    std::string cs_string;  // the text that belongs to the key
    TABLE("config/rawdata/lang", 2, "08695ed06e799c1b063149b027add93b")
    BOOST_DESCRIBE_CLASS(lang, (RawData<std::string>), (cs_string), (), ())
};

// Not used by the client.
struct rolebackgroundshowconfig : RawData<int>, TableRow<rolebackgroundshowconfig> {
    std::string effect, backImage, jsonData;
    TABLE("config/rawdata/rolebackgroundshowconfig", 4, "1bb43da31d6dc09f2e410502ea2f6add")
    BOOST_DESCRIBE_CLASS(rolebackgroundshowconfig, (RawData<int>), (effect, backImage, jsonData), (), ())
};

// Words that are replaced in the texts of the interface, as some app stores ask for.
struct textreplaceconfig : RawData<int>, TableRow<textreplaceconfig> {
    std::string source_string,  // word to replace, in upper or lower case
        dest_string;            // its replacement
    TABLE("config/rawdata/textreplaceconfig", 3, "6eb18c2c8388cfb574e6b36486f7f4c4")
    BOOST_DESCRIBE_CLASS(textreplaceconfig, (RawData<int>), (source_string, dest_string), (), ())
};

// Shaders that effects use in windows in place of their own.
struct uishaderreplayconfig : RawData<int>, TableRow<uishaderreplayconfig> {
    std::string defaultKey,  // name of the shader in the world
        replayKey;           // name of the shader that is used in windows in place of `defaultKey`
    TABLE("config/rawdata/uishaderreplayconfig", 3, "59e638de485d0b72673fa5a70d3139cc")
    BOOST_DESCRIBE_CLASS(uishaderreplayconfig, (RawData<int>), (defaultKey, replayKey), (), ())
};

}  // namespace client
