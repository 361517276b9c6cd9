// Mistakes in the content, and the messages that authors get for them.
#include "engine/audio/AudioClip.h"
#include "engine/content/Bundle.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/Image.h"
#include "tests/tools/packing/AuthorsTest.h"

namespace packing {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct Mistake {
    const char* file;
    std::string_view text;
    const char* complaint;
};

using CheckContentTest = AuthorsTest;

const Mistake mistakes[] = {
    {"a.ab/x.template.json", R"({"postion": [1, 2, 3]})", "a.ab/x.template.json: \"postion\""},
    {"a.ab/x.scene.json", R"({"objects": [{"childen": []}]})", "a.ab/x.scene.json: \"childen\""},
    {"a.ab/x.scene.json", R"({"objets": []})", "\"objets\""},
    {"a.ab/x.tempalte.json", "{}", "\"tempalte\" is not a kind of asset"},
    {"a.ab/x.template.json", R"({"components": {"Camra": {}}})", "\"Camra\" is not a component"},
    {"a.ab/x.template.json", R"({"components": {"Animator": {"controler": "y"}}})", "\"controler\""},
    {"a.ab/x.template.json", R"({"components": {"Director": {"playOnAwke": true}}})", "\"playOnAwke\""},
    {"a.ab/x.template.json", R"({"components": {"AudioSource": {"lop": true}}})", "\"lop\""},
    {"a.ab/x.template.json", R"({"components": {"BehaviourTree": {"grup": 1}}})", "\"grup\""},
    {"a.ab/x.template.json", R"({"components": {"Collider": {}}})", "\"Collider\" is only a base class"},
    {"a.ab/x.template.json", R"({"children": [{"id": "a"}, {"id": "a"}]})", "a second object with the id \"a\""},
    {"a.ab/x.template.json", R"({"children": [{"name": "a"}], "components": {"RectTransform": {}}})",
     "a component that replaces the transform must come before \"children\""},
    {"a.ab/x.behaviour.json", R"({"root": {"TaskWait": {"secnds": 1}}})", "a.ab/x.behaviour.json: \"secnds\""},
    {"a.ab/x.behaviour.json", R"({"root": {"TaskWait": {"seconds": {"variablex": "a"}}}})", "\"variablex\""},
    {"a.ab/x.template.json",
     R"({"components": {"Director": {"bindings": [{"track": "a", "object": {"objectx": "."}}]}}})", "\"objectx\""},
    {"a.ab/x.behaviour.json", R"({"rot": {}})", "\"rot\""},
    {"a.ab/x.data.json", R"({"engine.CutScene": {"duraton": 1}})", "\"duraton\""},
    {"a.ab/x.data.json", R"({"engine.CutScene": {}, "more": 1})", "\"more\" is a second class"},
    {"a.ab/x.data.json", R"({"AnimatorController": {"layers": [{"machine": {"states": [{"name": "a", "transitions":
        [{"to": "a", "conditions": [{"parameter": "sped"}]}]}]}}]}})",
     "a.ab/x.data.json: the controller has no parameter \"sped\""},
    {"a.ab/x.data.json", R"({"AnimatorController": {"layers": [{"machine": {"initial": "walk"}}]}})", "\"walk\""},
    {"a.ab/x.material.json", R"({"shader": "Color", "colours": {}})", "\"colours\""},
    {"a.ab/x.material.json", R"({"shader": "Color", "colors": {"_TintColor": [1, 1, 1, 1]}})",
     "a.ab/x.material.json: the shader Color has no property \"_TintColor\""},
    {"a.ab/x.material.json", R"({"shader": "Colr"})", "there is no shader \"Colr\""},
    {"a.ab/scene_data.scenedata.json", R"({"sceneIDs": 1})", "\"sceneIDs\""},
    {"lua/hero.lua", "local a = 1\nlocal = 2", "lua/hero.lua:2:"},
    {"a.ab/x.data.json", "{engine", "a.ab/x.data.json: "},
    {"a.ab/Rock.gltf", R"({"buffers": [{"uri": "Rock.bin"}]})", "a.ab/Rock.gltf: the file \"Rock.bin\" is missing"},
    {"a.ab/Rock.gltf", R"({"buffers": [{"uri": "../Rock.bin"}]})",
     "a.ab/Rock.gltf: \"../Rock.bin\" lies outside \"a.ab\""},
    {"a.ab/Rock.gltf", R"({"meshes": [{"primitives": [{"mode": 1}]}], "nodes": [{"mesh": 0}]})",
     "a.ab/Rock.gltf: only triangles are supported"},
    {"a.ab/Rock.gltf", R"({"asset": {"version": "1.0"}, "buffers": {}})",
     "a.ab/Rock.gltf: the model is in the format glTF 1.0; export it as glTF 2.0"},
    {"a.ab/Rock.glb", std::string_view("glTF\1\0\0\0", 8), "a.ab/Rock.glb: the model is in the format glTF 1.0"},
    {"a.ab/Rock.gltf", R"({"extensionsRequired": ["KHR_draco_mesh_compression"]})",
     "a.ab/Rock.gltf: the model is compressed (KHR_draco_mesh_compression); export it without compression"},
    {"a.ab/Rock.gltf",
     R"({"extensionsRequired": ["EXT_texture_webp"], "textures": [{}],
         "materials": [{"pbrMetallicRoughness": {"baseColorTexture": {"index": 0}}}]})",
     "a.ab/Rock.gltf: the model is compressed (EXT_texture_webp); export it without compression"},
    {"a.ab/Rock.gltf", R"({"nodes": 5})", "a.ab/Rock.gltf: \"nodes\" has a value of the wrong type"},
    {"a.ab/Rock.gltf", R"({"materials": [{"name": "Skin", "extras": {"shader": "Scene/Wood"}}]})",
     "a.ab/Rock.gltf (Rock_Skin.material.json): there is no shader \"Scene/Wood\""},
    {"a.ab/x.mesh", "cut", "x.mesh"},
    {"a.ab/x.wav", "RIFF", "a.ab/x.wav"},
    {"a.ab/x.ttf", "<html>", "\"a.ab/x.ttf\" is not an outline font"},
    {"a.ab/x.jpg", "RIFF....WEBPVP8", "a.ab/x.jpg: not a PNG or JPEG picture"},
    {"a.ab/x.ogg", "OggS", "a.ab/x.ogg"},
    {"a.ab/x.png", "cut", "a.ab/x.png"},
    {"a.ab/signs.atlas/x.png", "cut", "a.ab/signs.atlas/x.png"},
    {"a.ab/icons/signs.atlas/night/x.png", "cut", "a.ab/icons/signs.atlas/night/x.png"},
    {"a.ab/bundle.json", R"({"mian": "x"})", "a.ab/bundle.json: \"mian\""},
    {"config/protocol/protocols.protocol", "struct 1 A\n  x Nobody", "config/protocol/protocols.protocol, line 2"},
    {"config/setting/objpath.json", "{}}", "config/setting/objpath.json: "},
    {"actions.ab/x.action.json", R"({"Wiat": {}})", "actions.ab/x.action.json: \"Wiat\" is not a known node"},
    {"a.ab/signs.atlas/sprites.json", R"({"arow": {}})", "a.ab/signs.atlas/sprites.json: there is no picture \"arow\""},
    {"config/rawdata/sceneconfig.json", R"([{"id": 5, "scenedataname": 9}])",
     "there is no scene_data.ab of the map \"9\""},
    {"config/rawdata/skillaction.json", R"([{"id": 5, "hiteff": [99]}])", "the row 5 has 99 as \"hiteff\""},
    {"config/rawdata/skillaction.json", R"([{"id": 5, "effid_arrive": [3, 99]}])", "has 99 as \"effid_arrive\""},
    {"config/rawdata/skillconfig.json", R"([{"id": 5, "soundId": 98}])", "the row 5 has 98 as \"soundId\""},
    {"config/rawdata/teleportconfig.json", R"([{"id": 5, "behaviorid": 97}])", "the row 5 has 97 as \"behaviorid\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "finisheff": [96]}])", "the row 5 has 96 as \"finisheff\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "behavior": 96}])", "the row 5 has 96 as \"behavior\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "transform": [1, -1, 96, 0]}])",
     "the row 5 has 96 as \"transform\""},
    {"config/rawdata/skillaction.json", R"([{"id": 5, "deadBehavior": [95, 300, 1]}])",
     "the row 5 has 95 as \"deadBehavior\""},
    {"config/rawdata/monstersoundconfig.json", R"([{"id": 5, "deadBehavior": 94}])",
     "the row 5 has 94 as \"deadBehavior\""},
    {"config/rawdata/sceneJumpAction.json", R"([{"id": 5, "startEffect": 93}])", "the row 5 has 93 as \"startEffect\""},
    {"config/rawdata/scenesoundindexconfig.json", R"([{"id": 5, "default_sound_id": 92}])",
     "the row 5 has 92 as \"default_sound_id\""},
    {"config/rawdata/scenesoundindexconfig.json", R"([{"id": 5, "model_sound_map": [[1, 91]]}])",
     "the row 5 has 91 as \"model_sound_map\""},
    {"config/rawdata/characterModelConfig.json", R"([{"id": 5, "Effects": [{"sval": "hand", "ival": 90}]}])",
     "the row 5 has 90 as \"Effects\""},
    {"config/rawdata/hats.attachmentConfig.json", R"([{"id": 5, "Effects": [{"sval": "brim", "ival": 88}]}])",
     "config/rawdata/hats.attachmentConfig.json: the row 5 has 88 as \"Effects\""},
    {"config/lookup/skilllookupV2.json", R"([{"id": 5, "soundIDS": [89]}])", "the row 5 has 89 as \"soundIDS\""},
    {"config/rawdata/sceneconfig.json", R"([{"id": 5, "sceneQualitySetting": "Castle"}])",
     "the row 5 has \"Castle\" as \"sceneQualitySetting\""},
    {"a.ab/x.data.json", R"({"R4OSupport.R4OQualitySettingsAsset": {"settings": [{"fogDistnceRate": 1}]}})",
     "a.ab/x.data.json: \"fogDistnceRate\""},
    {"a.ab/x.data.json", R"({"R4OSupport.R4OQualitySettingsAsset": {"farClipPlane": 500, "settings": []}})",
     "a.ab/x.data.json: there is no quality tier"},
    // Values that the game couldn't read.
    {"a.ab/x.template.json", R"({"components": {"Text": {"alignment": "Middle"}}})",
     "a.ab/x.template.json: \"Middle\" is not a valid "},
    {"a.ab/x.template.json", "{\n\"position\": \"up\"}", "a.ab/x.template.json: expected a list [x, y, z] at line 2"},
    {"a.ab/x.template.json", R"({"position": [1, 2, 3, 4]})", "more values than a "},
    {"a.ab/x.template.json", R"({"components": {"R4OLightScaler": 2}})", "expected an object"},
    {"a.ab/x.template.json", R"({"layer": "Grond"})", "an unknown layer"},
    {"a.ab/x.template.json", R"({"tag": "Hero"})", "a.ab/x.template.json: tag \"Hero\" was never declared"},
    {"a.ab/x.template.json", R"({"components": {"AudioSource": {"volume": "loud"}}})", "expected a number"},
    {"a.ab/x.data.json", R"({"engine.CutScene": {"tracks": [{"CameraTrack": {"clips": [{"duration": "long"}]}}]}})",
     "a.ab/x.data.json: expected a number"},
    // References to names that don't exist.
    {"a.ab/x.template.json", R"({"components": {"MeshRenderer": {"mesh": "Wolff"}}})",
     "a.ab/x.template.json: there is no engine.Mesh \"Wolff\""},
    {"a.ab/x.template.json", R"({"components": {"MeshRenderer": {"materials": ["Fur"]}}})", "Material \"Fur\""},
    {"a.ab/x.template.json", R"({"children": [{"template": "@a.ab:Tail"}]})", "Template \"@a.ab:Tail\""},
    {"a.ab/x.template.json", R"({"components": {"AudioSource": {"clip": "howl"}}})", "AudioClip \"howl\""},
    {"a.ab/x.data.json",
     R"({"AnimatorController": {"layers": [{"machine": {"states": [{"name": "a", "clip": "b"}]}}]}})",
     "AnimationClip \"b\""},
    {"config/rawdata/effectconfig.json", R"([{"id": 5, "assetbundleName": "effect/fog.ab"}])",
     "the row 5 has \"effect/fog.ab\" as \"assetbundleName\""},
    {"config/rawdata/characterModelConfig.json", R"([{"id": 5, "AssetbundleName": "actor/wolff.ab"}])",
     "the row 5 has \"actor/wolff.ab\" as \"AssetbundleName\""},
    {"config/rawdata/soundconfig.json", R"([{"id": 5, "bundleName": "config.ab", "assetName": "howl"}])",
     "the row 5 has \"howl\" as \"assetName\""},
    {"config/lookup/effectLifetime.json", R"({"a.ab": -100})",
     "config/lookup/effectLifetime.json: the effect \"a.ab\""},
    {"config/rawdata/skillconfig.json", R"([{"id": 5, "jsonData": "{power: 100}"}])",
     "skillconfig.json, row 1: jsonData:"},
    {"config/rawdata/soundconfig.json", R"([{"id": 5}, {"id": 6}, {"id": 5}])",
     "row 3: there is a row with the \"id\" 5"},
    {"a.ab/x.template.json",
     "{\"components\": {\"SliderWithText\": {\n\"_slider\": \"Bar\"}}, \"children\": [{\"name\": \"Bar\"}]}",
     "a.ab/x.template.json: the \"_slider\" of a SliderWithText finds no Slider at \"Bar\", at line 2"},
    {"a.ab/x.template.json",
     R"({"components": {"Animation": {}, "Button": {"onClick": {"calls": [{"target": ".", "operation": "Plya"}]}}}})",
     "the \"onClick\" of a Button finds no operation \"Plya\""},
    {"a.ab/x.template.json", R"({"components": {"CSGUIEffectController": {"m_preloadAssetBundleName": "ui/shpo.ab"}}})",
     "a.ab/x.template.json: there is no bundle \"ui/shpo.ab\""},
    // Content that would show nothing.
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "transform": [601]}])", "the row 5 needs four numbers"},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "animatorSpeed": 30}])", "the row 5 does nothing"},
    {"config/rawdata/skillaction.json", R"([{"id": 5, "alarmRegion": [1, 900, 4, 300]}])",
     "the row 5 shows its \"alarmRegion\" only with"},
    {"config/rawdata/skillaction.json", R"([{"id": 5, "awareArea": true, "alarmRegion": [1, 900, 5, 300]}])",
     "of the shape 5, which can't be drawn"},
    {"config/rawdata/skillconfig.json", R"([{"id": 5, "alarmRegion": [1, 900, 3, 300, 75]}])",
     "the row 5 has an \"alarmRegion\" that needs the row 30000751 in config/rawdata/alarmconfig"},
    {"ballistics.ab/arc.flight.json", R"({"Pathes": [{}]})", "arc.flight.json: \"Pathes\""},
    // Mistakes in maps.
    {"a.ab/x.scene.json", R"({"render": {"fog": true, "fogEndDistance": 50}})",
     "a.ab/x.scene.json: fog distances have no effect without \"fogMode\""},
    {"a.ab/scene_data.scenedata.json", R"({"triggetRects": {"1": {"name": "Hedge", "tag": 1, "args": ["Hegde"]}}})",
     "\"Hedge\" shows the effect \"Hegde\", which this map doesn't have, at line 1"},
    {"a.ab/scene_data.scenedata.json", R"({"SceneChunkList": [{"name": "Room", "assetBundleName": "rom.ab"}]})",
     "a.ab/scene_data.scenedata.json: \"Room\" comes from \"rom.ab\", which is not a bundle"},
    {"a.ab/scene_data.scenedata.json", R"({"SceneEffectList": [{"name": "Smoke", "assetBundleName": "a.ab"}]})",
     "\"Smoke\" comes from \"a.ab\", whose main asset is not a template"},
    {"scenemap/town/config.ab/config.mapconfig.json", R"({"name": "Town", "assetBundleName": "map/town.ab"})",
     "scenemap/town/config.ab/config.mapconfig.json: there is no scene \"Town\" in \"map/town.ab\""},
    {"a.ab/x.scene.json",
     R"({"objects": [{"components": {"MapResInfo": {"m_ChildScenes": [{"abname": "a.ab", "scenename": "y"}]}}}]})",
     "a.ab/x.scene.json: its child scene \"y\" isn't in \"a.ab\""},
    {"a.ab/x.data.json", R"({"GameConfigAsset": {"m_TextMeshProEmotNameLookupJson": "faces"}})",
     "a.ab/x.data.json: there is no text \"faces\""},
};

TEST_F(CheckContentTest, EveryMistakeIsReportedWithItsPlace) {
    for (const Mistake& mistake : mistakes) {
        for (const char* table : {"soundconfig", "effectconfig", "common_behavior_config", "skill_behavior_config"})
            Source(fmt::format("config/rawdata/{}.json", table), R"([{"id": 1}])");
        Source(mistake.file, mistake.text);
        const std::string complaint = Complaint();
        EXPECT_THAT(complaint, HasSubstr(mistake.complaint)) << mistake.file << ": " << mistake.text;
        EXPECT_THAT(complaint, Not(HasSubstr(folder.path().string())))
            << "the folder's path is no help, since a copy may be packed";
        world.TakeComplaints();  // discards the warnings about rows that only have an id
        fs::remove_all(folder / "source");
    }
}

// References that lead nowhere in a small game with a sound, an effect, a graph, a flight, a body with a hand, a window
// and a module.
const Mistake namesThatLeadNowhere[] = {
    {"actions.ab/x.action.json", "{\"Sequence\": [\n{\"PlaySoundEffect\": {\"SoundID\": 7}}]}",
     "actions.ab/x.action.json: there is no sound \"7\", at line 2"},
    {"actions.ab/x.action.json", R"({"PlayEffectOnSelfActor": {"EffectID": 7}})", "there is no effect \"7\""},
    {"actions.ab/x.action.json", R"({"PlayEffectOnSelfActor": {"EffectHPName": "HP_HEAD"}})",
     "attachment point \"HP_HEAD\""},
    {"actions.ab/x.action.json", R"({"BehaviorTreeReference": {"refActionName": "stnad"}})", "graph \"stnad\""},
    {"a.ab/x.data.json", R"({"engine.CutScene": {"tracks": [{"SoundTrack": {"clips": [
        {"asset": {"SoundClip": {"template": {"soundID": 7}}}}]}}]}})",
     "a.ab/x.data.json: there is no sound \"7\", at line 2"},
    {"a.ab/x.data.json", R"({"engine.CutScene": {"tracks": [{"CreatureCommonTrack": {"clips": [
        {"asset": {"CreateActorClip": {"template": {"mainBodyModelId": 7}}}}]}}]}})",
     "there is no model \"7\""},
    {"a.ab/x.data.json", R"({"SceneSystem.GroundEffectAsset": {"runSounds": [1, 7]}})", "there is no sound \"7\""},
    {"a.ab/x.template.json", R"({"components": {"ActorSystem.UIActorPlayer": {"m_RendererLayerName": "Figurs"}}})",
     "there is no layer \"Figurs\""},
    {"a.ab/x.material.json", R"({"shader": "Interface/DistanceText", "keywords": ["OUTLINE"]})",
     "a.ab/x.material.json: the shader Interface/DistanceText has no keyword \"OUTLINE\""},
    {"config/lookup/effectLifetime.json", R"({"effect/fog.ab": 100})",
     "config/lookup/effectLifetime.json: there is no bundle \"effect/fog.ab\", at line 1"},
    {"config/lookup/idleEffectGroupData.json", R"([{"name": "Fire", "effects": [{"HPName": "HP_HADN"}]}])",
     "config/lookup/idleEffectGroupData.json: there is no attachment point \"HP_HADN\""},
    {"config/lookup/sprite_animations.json", R"({"1": {"assetbundlename": "ui/emto.ab"}})", "bundle \"ui/emto.ab\""},
    {"config/setting/assetbundle_property.json", R"([{"abname": "ui/emto.ab"}])", "bundle \"ui/emto.ab\""},
    {"actions.ab/x.action.json", "{\"#WIAT\": 1,\n\"Sequence\": []}",
     "x.action.json: action graph runs have no slot \"#WIAT\" at line 1"},
    {"config/rawdata/skillconfig.json", R"([{"id": 5, "spellSkill": [6]}])", "there is no skill \"6\""},
    {"config/rawdata/skillaction.json", R"([{"id": 5, "ballistics": ["arow"]}])", "there is no flight \"arow\""},
    {"config/rawdata/skill_behavior_config.json", R"([{"id": 5, "nParam": [{"key": "#ANIMA", "value": 1}]}])",
     "the row 5: action graph runs have no slot \"#ANIMA\""},
    {"config/rawdata/skill_behavior_config.json", R"([{"id": 5, "nParam": [{"key": "#HEIGHT", "value": 1}]}])",
     "the row 5 has the slot \"#HEIGHT\" in the wrong column"},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "material": "burnin"}])", "has \"burnin\" as \"material\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "shader": "@Iec"}])", "MaterialConfigLoader \"@Iec\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "shader": "Ice"}])", "has \"Ice\" as \"shader\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "effect_ballistics": "arow"}])", "there is no flight \"arow\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "constantEffectHP": "HP_HADN"}])", "as \"constantEffectHP\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "jsonData": {"hookHP": "HP_HADN"}}])", "as \"hookHP\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "transform": [7, -1, -1, 0]}])", "there is no model \"7\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "changeMat": [7]}])", "there is no material group \"7\""},
    {"config/rawdata/buffconfig.json", R"([{"id": 5, "anyeff_id": 1, "anyeff_HP": "HP_HADN"}])",
     "there is no attachment point \"HP_HADN\""},
    {"config/rawdata/skillaction.json", R"([{"id": 5, "get_effect_guid": "ball"}])",
     "has \"ball\" as \"get_effect_guid\""},
    {"actions.ab/x.action.json", R"({"SendUIMessage": {"windowName": "UIBosBorn"}})",
     "there is no window in ui/windows/bossborn \"UIBosBorn\""},
    {"config/rawdata/teleportconfig.json", R"([{"id": 5, "toSceneid": 6}])", "there is no map \"6\""},
    {"config/rawdata/hats.attachmentConfig.json", R"([{"id": 5, "HPName": "HP_HAT"}])", "attachment point \"HP_HAT\""},
    {"config/rawdata/hats.attachmentConfig.json", R"([{"id": 5, "ShaderConfigName": "ice"}])",
     "there is no material in a MaterialConfigLoader \"ice\""},
    {"config/rawdata/uishaderreplayconfig.json", R"([{"id": 5, "replayKey": "Interface/Imgae"}])",
     "shader \"Interface"},
    {"a.ab/x.template.json", R"({"components": {"MaterialPropertyProxy": {"m_FloatPropertyName0": "_OutlnieWidth"}}})",
     "there is no shader property \"_OutlnieWidth\""},
};

struct SmallGameTest : CheckContentTest {
    SmallGameTest() {
        Source("config/rawdata/soundconfig.json", R"([{"id": 1, "bundleName": "hit.ab"}])");
        Source("config/rawdata/effectconfig.json", R"([{"id": 1, "assetbundleName": "glow.ab"}])");
        Source("config/rawdata/charactermodelconfig.json", R"([{"id": 1, "AssetbundleName": "body.ab"}])");
        Source("config/rawdata/sceneconfig.json", R"([{"id": 1, "scenedataname": 1}])");
        Source("scenemap/1/scene_data.ab/scene_data.scenedata.json", "{}");
        Source("hit.ab/blow.wav", AsText(AudioClip::Encode(std::vector<float>(500), 1, 8000)));
        Source("glow.ab/Glow.template.json", R"({"components": {"ParticleSystemController": {}}})");
        Source("ballistics.ab/arrow.bytes", "a flight");
        Source("body.ab/Moves.data.json", R"({"AnimatorController": {"parameters": [{"name": "nStateID"}], "layers": [
            {"machine": {"states": [{"name": "a"}], "any": [{"to": "a", "conditions": [
                {"parameter": "nStateID", "mode": 6, "threshold": 1020}]}]}}]}})");
        Source("actions.ab/stand.action.json", R"({"Sequence": [{"PlaySoundEffect": {"SoundID": 1}},
            {"PlayEffectOnSelfActor": {"EffectID": "#EFF0", "EffectHPName": "HP_HAND"}}]})");
        Source("body.ab/Body.template.json", R"({"children": [{"name": "HP_HAND"}]})");
        Source("ui/bag.ab/Bag.template.json", "{}");
        Source("lua/bag.lua", R"(
            local json, Windows = require "cjson.safe", Lua.UIManager
            local name = "bag"
            local part = require("lua." .. name)
            function Lua.UIManager.Mine() end
            Windows.Mine(string.format("ui/%s.ab", name), "ui/" .. name .. ".ab")
            Windows.ShowWindow("bag", "ui/bag.ab", "Bag", -1, true, function(_, window) window:Show() end)
            local now, signs = Lua.UIManager.Later or eApplicationState.eLoading, 2 * 3 / 4 % 5)");
    }
};

TEST_F(SmallGameTest, ReferencesToMissingNamesAreReported) {
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    for (const Mistake& mistake : namesThatLeadNowhere) {
        Source(mistake.file, mistake.text);
        EXPECT_THAT(Complaint(), HasSubstr(mistake.complaint)) << mistake.file << ": " << mistake.text;
        fs::remove_all(folder / "source" / mistake.file);
    }
}

// Correct scripts that a careless check would report.
const char* const rightScripts[] = {
    "if (true) then StartCoroutine(function() WaitForSeconds(1) end) end",
    "local function Sell(pay) pay() end\nSell(print)",
    "if type(utf9) == 'table' then utf9.length() end return ngx ~= nil and ngx.log or simplejson or print",
    "function OpenBag() end\n_G.OpenBag()",
    "local 背包 = {打开 = print}\n背包.打开()\nfunction 卖出() end",
    "return [==[ Nobody() ]] ]==] --[==[ Nobody() ]] ]==]",
    "local function Enum(t) for i, name in pairs(t) do _G[name] = i end end Enum {'Wild', 'Tame'}\nprint(Wild, Tame)",
    "for name, value in pairs {Calm = 1, Angry = 2} do _G[name] = value end print(Calm, Angry)",
    "Shop = {}\nfunction Shop.Sell() end",
};

TEST_F(SmallGameTest, CorrectContentPacksWithoutWarnings) {
    for (size_t i = 0; i < std::size(rightScripts); ++i) Source(fmt::format("lua/right{}.lua", i), rightScripts[i]);
    Source("a.ab/x.template.json", R"({"components": {"CSGUIWindowLua": {}, "Button": {"onClick": {"calls": [
        {"target": ".", "operation": "CallLuaFunction", "argument": "卖出"},
        {"target": ".", "operation": "CallLuaFunction", "argument": "Shop.Sell"}]}}}})");
    Source("a.ab/moves.data.json", R"({"AnimatorController": {"layers": [{"machine": {"states": [{"name": "a"}],
        "any": [{"to": "a", "conditions": [{"threshold": 1021.0, "parameter": "nStateID"}]}]}}],
        "parameters": [{"name": "nStateID"}]}})");
    Source("actions.ab/x.action.json", R"({"Sequence": [{"RunAnimator": {"AnimationID": 1021}},
        {"PlaySoundEffect": {"SoundID": 1.0}}, {"PlayEffectOnSelfActor": {"EffectHPName": "HP_MODEL_ROOT"}},
        {"PlayEffectOnSelfActor": {"EffectHPName": "Back/HP_HAND"}},
        {"PlayEffectOnSelfActor": {"EffectHPName": "Throne"}}]})");
    Source("a.ab/x.scene.json", R"({"objects": [{"name": "Throne"}], "render": {"fog": false, "fogEndDistance": 50}})");
    Source("a.ab/models.json", R"({"bodyConfig": "config/rawdata/characterModelConfig"})");
    Source("config/quests.json", R"({"SoundID": 77, "variable": "bells"})");  // Only scripts read this file.
    Source("config/rawdata/skillconfig.json", R"([{"id": 5, "soundId": 1}])");
    Source("config/rawdata/skillaction.json", R"([{"id": 5, "effid": [1, 2], "hiteff": [3, 1, 1]}])");
    // Models with the shader "Skin" get the material "Skin@Ice". An effect with a flight needs no place on the body.
    Source("a.ab/Skin@Ice.material.json", R"({"shader": "Interface/Image"})");
    Source("a.ab/library.template.json", R"({"components": {"MaterialConfigLoader": {"materials": ["Skin@Ice"]}}})");
    Source("config/rawdata/buffconfig.json", R"([{"id": 5, "animatorSpeed": -1, "shader": "@Ice"},
        {"id": 6, "animatorSpeed": -1, "anyeff_id": 1, "anyeff_HP": "ball", "effect_ballistics": "arrow"}])");
    Source("ui/icons.ab/signs.atlas/LICENSE.txt", "free");
    // the bundle's main asset
    Source("hit.ab/hit.wav", AsText(AudioClip::Encode(std::vector<float>(500), 1, 8000)));
    // The row 2 has no bundle: such a creature has no model, only a name.
    Source("config/rawdata/charactermodelconfig.json", R"([{"id": 1, "AssetbundleName": "body.ab"}, {"id": 2}])");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

// Content that works in the game: it has to be packed, even with a warning.
const std::pair<const char*, const char*> played[] = {
    // The button plays an Animation that its object doesn't have yet; a script may add it while the game runs.
    {"a.ab/x.template.json",
     R"({"components": {"Button": {"onClick": {"calls": [{"target": ".", "operation": "Play"}]}}}})"},
    {"a.ab/x.template.json", R"({"components": {"MaterialPropertyProxy": {"m_FloatPropertyName0": "_OutlineWidth"}}})"},
    {"config/rawdata/uishaderreplayconfig.json",
     R"([{"id": 5, "defaultKey": "Plain", "replayKey": "Interface/Image"}])"},
    {"a.ab/x.template.json", R"({"components": {"Lantern": {"SoundID": 7, "EffectID": 7, "variable": "oil"}}})"},
    {"config/rawdata/notes.txt", "More hats!"},
    {"behavior.ab/x.behaviour.json", R"({"root": {"JumpToTarget": {"TargetPoint": {"x": 1.5, "y": 0, "z": 2}}}})"},
    {"a.ab/x.template.json", R"({"components": {"R4OQualitySettingsBriskBehaviour": {
        "m_SceneQualityAssets": [{"R4OQualitySettingsAsset": {"name": "Castle", "settings": [{}]}}]}}})"},
    // This `effectID` is the number of a sound, despite its name.
    {"a.ab/ground.json", R"({"_Ground_EnvirSoundEffectConfig": [{"effectID": 7}]})"},
    // Members that only editing tools use, or that nothing uses any more.
    {"a.ab/x.template.json", R"({"components": {
        "DynamicBone": {"isUseJobSystem": true, "m_FreezeAxis": 1, "m_ObjectMove": [0, 0, 0], "m_ObjectScale": 1,
                        "m_ObjectPrevPosition": [0, 0, 0], "m_Time": 0},
        "CSGUIChatBoxTMP": {"ChatBoxHeightOffset": 32, "SingleLineHeight": 32, "Respawned": true, "m_ChatData": {},
                            "_sourceImageAlignY": 0},
        "ReleaseManagerFace": {"searchCount": 1}, "FriendChatWindow": {"RightX": [0, 0, 0]},
        "CreatureAnimationAndPoseOverride": {"m_Data": {"inputHeightOffset": -1}},
        "ParticleSystemController": {"effectDurationType": 1, "customLifeTime": 5},
        "NewBieGuideMask": {"m_MaskMaterialForEditor": "none"}, "CSGUIChatBoxList": {"VScrollbar": "Bar"},
        "MovieActor": {"mActor": ""}, "R4OMapSettings": {"fogSettings": {}},
        "SESceneCullGroupManager": {"m_SESceneCullGroup": [{"gizmosColor": [0, 1, 0, 1]}]}}})"},
    {"a.ab/x.template.json", R"({"components": {
        "BulletTimeObj": {"fixedTimeUpdate": true}, "CSGUIChatBoxTMP": {"ChatFixedHeight": 0},
        "CSGUIManager": {"toastCanvasIndex": 10}, "ContainerObjectPoolManager": {"MaxCullLongWaitOffset": 10},
        "EM_HeightDissolveController": {"m_OriginalMaterialArray": []},
        "EntityPool": {"mEntityPoolProp": [{"cullAbove": 8, "cullMaxPerPass": 2}],
                       "m_EntityGameObjectTemplate": [{"enableTemplateGameObject": true}]},
        "EntityStaticPrefabs": {"ClientDropObject": []}, "HUD3DComponent2DTitle": {"m_MeshFilter": ""},
        "Monster": {"AttachedEffects": [], "IsHighlightable": false}, "MovieStageScene": {"event_param2": ""},
        "PoolManagerTest": {}, "ShadowNode": {"withRotation": true}, "SortOrderedRenderAgent": {"TestRoot": ""},
        "SpawnPool": {"prefabPoolConfig": {"cullPrefabDelay": 30}}}})"},
    {"a.ab/x.template.json",
     R"({"components": {"SESceneEditorPrefabBaker": {"m_SESceneEditorPrefab": [{"foldout": true}]}}})"},
    {"a.ab/x.data.json", R"({"DynamicBoneJobConfig": {"force": [0, 0, 0]}})"},
    {"a.ab/x.data.json", R"({"GroundEffectTranslatorAsset": {"m_Desc": "sand"}})"},
    {"a.ab/x.data.json", R"({"GameConfigAsset": {"colorGradientDictionary": {}}})"},
};

TEST_F(SmallGameTest, ContentThatWorksInTheGameIsPacked) {
    Source("a.ab/Map.template.json", R"({"components": {"MapResInfo": {"GroundEventConfigAsset": "ground"}}})");
    for (const auto& [file, text] : played) {
        Source("a.ab/ground.json", "{}");
        Source(file, text);
        EXPECT_EQ(Complaint({"Lantern"}), "none") << text;
        world.TakeComplaints();  // Warnings are allowed here.
        fs::remove_all(folder / "source" / file);
    }
}

// Each is packed alone: some of them define names at run time, which would excuse mistakes in the others.
const std::pair<const char*, const char*> rightAlone[] = {
    {"lua/x.lua", "rawset(_G, 'ShowSoon', print) ShowSoon()"},
    {"lua/x.lua", "for name, each in pairs({Extra = print}) do _G[name] = each end Extra()"},
    {"lua/x.lua", "setmetatable(_G, {__index = Lua.UIManager}) ShowAnything()"},
    {"lua/x.lua", "setfenv(1, setmetatable({}, {__index = Lua.UIManager})) ShowWindow('bag')"},
    {"lua/x.lua", "loadstring('function Mend() end')() Mend()"},
    {"lua/x.lua", "for each in ('Mend Sell'):gmatch('%a+') do _G[each] = print end Sell()"},
    {"lua/x.lua", "for i = 1, 3 do _G['OnSkill' .. i] = print end OnSkill1()"},
    {"a.ab/quests.json", R"({"EffectID": 5})"},  // Only scripts read this file.
    // Action graphs and skill behaviours may start a train ride by the station's number, without a teleport.
    {"actions.ab/x.action.json", R"({"OnTrain": {"TrainStationID": 12}})"},
    {"config/rawdata/skill_behavior_config.json",
     R"([{"id": 5, "behavior": "stand", "nParam": [{"key": "#TRAIN_STATION_ID0", "value": 12}]}])"},
};

TEST_F(SmallGameTest, NamesDefinedByScriptsAndGraphsAreKnown) {
    Source("config/rawdata/teleportconfig.json", R"([{"id": 1, "toSceneid": 1}])");
    for (const auto& [file, text] : rightAlone) {
        const bool isRide = std::string_view(text).find("TRAIN") != std::string_view::npos ||
                            std::string_view(text).find("Train") != std::string_view::npos;
        Source("a.ab/Stop.template.json",
               fmt::format(R"({{"components": {{"TrainStation": {{"TrainStationID": {}}}}}}})", isRide ? 12 : 1));
        Source(file, text);
        EXPECT_EQ(Complaint(), "none") << text;
        EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty()) << text;
        fs::remove_all(folder / "source" / file);
    }
}

TEST_F(SmallGameTest, CompiledScriptsAreAccepted) {
    ScriptState scripts;
    scripts.Run("function Compile(text) return string.dump(loadstring(text), true) end");
    Source("lua/mend.lua", scripts.Function("Compile").Call<std::string>("Most = 100000 function Mend() Sell() end"));
    Source("lua/x.lua", "Mend(Most)");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(SmallGameTest, ButtonsMayCallFunctionsThatScriptsBuild) {
    Source("lua/x.lua", "for i = 1, 3 do _G[('OnSkill%d'):format(i)] = print end");
    Source("a.ab/x.template.json", R"({"components": {"CSGUIWindowLua": {}, "Button": {"onClick": {"calls": [
        {"target": ".", "operation": "CallLuaFunction", "argument": "OnSkill1"}]}}}})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(SmallGameTest, AnimatorsMaySelectStatesByRanges) {
    Source("body.ab/Moves.data.json", R"({"AnimatorController": {"parameters": [{"name": "nStateID"}], "layers": [
        {"machine": {"states": [{"name": "a"}], "any": [{"to": "a", "conditions": [
            {"parameter": "nStateID", "mode": "Greater", "threshold": 1000}]}]}}]}})");
    Source("actions.ab/x.action.json", R"({"RunAnimator": {"AnimationID": 1021}})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(SmallGameTest, ScriptsAndClipsMayUseTheGamesOwnComponents) {
    Source("a.ab/x.template.json", R"({"components": {"Lantern": {"glow": 5}}})");
    Source("a.ab/x.data.json", R"({"AnimationClip": {"events": [{"time": 0, "function": "Flicker"}]}})");
    Source("lua/x.lua", "return function(lamp) return lamp:GetComponent('Lantern') end");
    Source("a.ab/moves.data.json",
           R"({"AnimatorController": {"layers": [{"machine": {"states": [{"name": "a", "clip": "glow"}]}}]}})");
    Source("a.ab/glow.data.json", R"({"AnimationClip": {"fields": [{"component": "Candle", "field": "light"}]}})");
    Source("a.ab/Lamp.template.json", R"({"components": {"Animator": {"controller": "moves"}}})");
    Pack({.source = folder / "source",
          .target = folder / "out",
          .earlierList = {},
          .ownComponents = {"Lantern", "Candle"}});
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(SmallGameTest, NamesThatScriptsMayBuildGiveWarnings) {
    const Bytes wave = AudioClip::Encode(std::vector<float>(500), 1, 8000);
    const std::string_view sound = AsText(wave);
    const Mistake doubts[] = {
        {"a.ab/x.template.json", R"({"components": {"Button": {"onClick": {"calls": [
            {"target": ".", "operation": "SetInteractable"}, {"operation": "CallLuaFunction", "argument": "OnBga"}]}}}})",
         "a.ab/x.template.json: no Lua script contains \"OnBga\""},
        {"a.ab/x.template.json",
         R"({"components": {"Button": {"onClick": {"calls": [{"target": ".", "operation": "Play"}]}}}})",
         "a.ab/x.template.json: a Button finds no operation \"Play\" at \"x\", at line 1"},
        {"config/rawdata/buffconfig.json", R"([{"id": 5, "runanim": [1021, -1, -1]}])",
         "the row 5 has 1021 as \"runanim\", but there is no animation \"1021\""},
        {"config/rawdata/commonconfig.json", R"([{"id": 0, "HP_TAG_FOOT": "HP_FOOT"}])",
         "there is no default attachment point \"HP_FOOT\""},
        {"a.ab/x.data.json", R"({"AnimationClip": {"events": [{"time": 0, "function": "StepOn"}]}})", "\"StepOn\""},
        {"a.ab/x.data.json", R"({"engine.CutScene": {"tracks": [{"AnimationTrack": {"bindingVariable": "body"}}]}})",
         "nothing sets the variable \"body\""},
        {"a.ab/x.data.json",
         R"({"engine.CutScene": {"tracks": [{"CutSceneTrack": {"clips": [{"duration": 1, "asset":
            {"FindComponentToTrackBindingClip": {"template": {"parentVariable": "boss"}}}}]}}]}})",
         "nothing sets the variable \"boss\", at line 2"},
        {"a.ab/x.behaviour.json", R"({"variables": {"prey": 0}, "root": {"TaskSequence": {"tasks": [
            {"TaskWait": {"seconds": {"variable": "prey"}}}, {"TaskWait": {"seconds": {"variable": "pery"}}}]}}})",
         "a.ab/x.behaviour.json: there is no variable \"pery\", at line 2"},
        {"actions.ab/x.action.json", R"({"RunAnimator": {"AnimationID": 1021}})", "there is no animation \"1021\""},
        {"actions.ab/x.action.json",
         "{\"Sequence\": [\n{\"RunAnimator\": {\"AnimationID\": 1021}},\n{\"HideCreature\": {}}]}",
         "there is no animation \"1021\", at line 2"},
        {"actions.ab/x.action.json", R"({"Sequence": [{"FadeOutShader": {}}, {"FadeInShader": {}}]})",
         "actions.ab/x.action.json: \"FadeInShader\" starts with the graph"},
        {"actions.ab/x.action.json", R"({"Sequence": [{"FadeOutShader": {}}, {"ReappearShader": {}}]})",
         "actions.ab/x.action.json: \"ReappearShader\" starts with the graph"},
        {"lua/x.lua", "local function Open() end\nOpne()",
         "lua/x.lua:2: the global variable Opne is read, but never set"},
        {"lua/x.lua", "pcall(require, 'lua.may')\nlocal bag = require 'lua.Bag'\nlocal shop = require('bag')",
         "lua/x.lua:3: there is no script \"bag\", but there is \"lua.bag\""},
        {"lua/x.lua", "return '\xC4\xE3\xBA\xC3'", "lua/x.lua isn't saved as UTF-8"},
        {"config/quests.json", "{\"name\": \"\xC4\xE3\xBA\xC3\"}", "config/quests.json isn't saved as UTF-8"},
        {"config/prices.csv", "\xC4\xE3\xBA\xC3,5", "config/prices.csv isn't saved as UTF-8"},
        {"ui/Shop.template.json", "{}", "ui/Shop.template.json isn't packed"},
        // The working files beside an asset may have its name.
        {"body.ab/Body.blend", "BLENDER", "body.ab/Body.blend isn't packed: the game can't read .blend files"},
        {"config/rawdata/soundconfig.xlsx", "PK", "soundconfig.xlsx isn't packed: the game can't read .xlsx files"},
        {"body.ab/Body.mp4", "film", "body.ab/Body.mp4 isn't packed: films can only be played from the folder"},
        {"config/rawdata/teleportconfig.json", R"([{"id": 5}, {"id": 6, "toSceneid": 1}, {"id": 7}])",
         "config/rawdata/teleportconfig.json: without \"toSceneid\" these rows do nothing: 5, 7"},
        {"a.ab/Wood.glsl",
         "#pragma shader Wood\n#pragma pass\n#pragma bland add\n#pragma vertex standard\n#pragma fragment\nvoid main() "
         "{}",
         "a.ab/Wood.glsl:3: unknown #pragma bland"},
        {"a.ab/Stone.glsl",
         "#pragma shader Stone\n# pragma bland add\n#pragma vertex standard\n#pragma fragment\nvoid main() {}",
         "a.ab/Stone.glsl:2: unknown #pragma bland"},
        {"config/rawdata/alarmConfig.json", R"([{"id": 5}])", "alarmConfig.json: without \"assetbundleName\""},
        {"hit.ab/hurt.wav", sound, "soundconfig.json: the row 1 doesn't say which of the 2 sounds in hit.ab to play"},
        {"ui/icons.ab/signs.atlas/star.tga", "x", "ui/icons.ab/signs.atlas/star.tga isn't packed"},
    };
    for (const Mistake& doubt : doubts) {
        Source(doubt.file, doubt.text);
        EXPECT_EQ(Complaint(), "none");
        EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr(doubt.complaint))) << doubt.text;
        fs::remove_all(folder / "source" / doubt.file);
    }
}

TEST_F(CheckContentTest, TrainStationNeedsItsTeleport) {
    Source("config/rawdata/teleportconfig.json", R"([{"id": 12, "toSceneid": 1}])");
    Source("map/a.ab/Stop.template.json", R"({"components": {"TrainStation": {"TrainStationID": 12}}})");
    EXPECT_EQ(Complaint(), "none");
    Source("map/a.ab/Stop.template.json", R"({"components": {"TrainStation": {"TrainStationID": 13}}})");
    EXPECT_THAT(Complaint(), HasSubstr("map/a.ab/Stop.template.json: there is no teleport \"13\""));
}

TEST_F(CheckContentTest, HalosAndBuffsReferOnlyToExistingRows) {
    Source("config/rawdata/shaderconfig.json", R"([{"id": "ice"}])");
    Source("config/rawdata/buffconfig.json", R"([{"id": 5, "shader": "ice"}, {"id": 6}])");
    Source("config/rawdata/HaloConfig.json", R"([{"id": 1, "appearance": [5, 6]}])");
    EXPECT_EQ(Complaint(), "none");
    Source("config/rawdata/HaloConfig.json", R"([{"id": 1, "appearance": [5, 7]}])");
    EXPECT_THAT(Complaint(), HasSubstr("the row 1 has 7 as \"appearance\", but there is no buff \"7\""));
    Source("config/rawdata/HaloConfig.json", "[]");
    Source("config/rawdata/buffconfig.json", R"([{"id": 5, "shader": "ise"}])");
    EXPECT_THAT(Complaint(), HasSubstr("the row 5 has \"ise\" as \"shader\""));
}

TEST_F(CheckContentTest, SkillsMayNameThrownEffectsOfBuffsInPart) {
    Source("config/rawdata/buffconfig.json", R"([{"id": 5, "set_effect_guid": "fireball"}])");
    Source("config/rawdata/skillaction.json",
           R"([{"id": 5, "get_effect_guid": "ball"}, {"id": 6, "get_effect_guid": "fireball_1"}])");
    EXPECT_EQ(Complaint(), "none");
}

TEST_F(CheckContentTest, HUDComponentWithDuplicatePartsIsReported) {
    const auto sign = [&](const char* second) {
        Source("a.ab/Sign.template.json", fmt::format(R"({{"components": {{"HUDComponent": {{"transforms": [
            {{"comp": "progress"}}, {{"name": "{}", "comp": "progress"}}]}}}}, "children": [{{"name": "progress", "components": {{"CanvasGroup": {{}}}}}}]}})",
                                                      second));
        return Complaint();
    };
    EXPECT_EQ(sign("mpProgress"), "none");
    EXPECT_THAT(sign(""), HasSubstr("the \"transforms\" of a HUDComponent finds two parts \"progress\", at line 2"));
}

TEST_F(CheckContentTest, NullInADataFileIsReportedWithItsPath) {
    Source("a.ab/x.data.json", R"({"GameConfigAsset": null})");
    EXPECT_THAT(Complaint(), HasSubstr("a.ab/x.data.json"));
}

TEST_F(CheckContentTest, BundlesOfModelsAndEffectsNeedATemplate) {
    for (const auto& [table, column] : {std::pair("characterModelConfig", "AssetbundleName"),
                                        {"hats.attachmentConfig", "AssetbundleName"},
                                        {"effectConfig", "assetbundleName"}}) {
        const std::string place = fmt::format("config/rawdata/{}.json", table);
        Source(place, fmt::format(R"([{{"id": 5, "{}": "boar.ab"}}])", column));
        Source("boar.ab/Boar.json", R"({"components": {"ParticleSystemController": {}}})");
        EXPECT_THAT(Complaint(), HasSubstr(place + ": the row 5 has \"boar.ab\""));
        EXPECT_THAT(Complaint(), HasSubstr("which has no template; packed as text: boar.ab/Boar.json"));
        fs::rename(folder / "source/boar.ab/Boar.json", folder / "source/boar.ab/Boar.template.json");
        EXPECT_EQ(Complaint(), "none");
        fs::remove_all(folder / "source");
    }
}

TEST_F(CheckContentTest, FilesThatDifferOnlyInCaseOrExtensionAreRefused) {
    for (const char* file : {"lua/Chat.lua", "lua/chat.txt"}) Source(file, "");
    EXPECT_THAT(Complaint(), HasSubstr("lua/Chat.lua and lua/chat.txt have the same name"));
}

TEST_F(CheckContentTest, ImagesOfAnAtlasThatDifferOnlyInCaseOrExtensionAreRefused) {
    for (const char* file : {"a.ab/signs.atlas/Moon.png", "a.ab/signs.atlas/night/moon.jpg"})
        Source(file, AsText(EncodePng(Image(4, 4, Color::red))));
    EXPECT_THAT(Complaint(),
                HasSubstr("a.ab/signs.atlas/Moon.png and a.ab/signs.atlas/night/moon.jpg have the same name"));
}

TEST_F(CheckContentTest, MisspeltIconAmongManyOthersGivesAWarning) {
    for (const char* icon : {"bread", "gem", "herb", "ore", "map", "bag", "boot", "1", "2", "3"})
        Source(fmt::format("a.ab/icons.atlas/{}.png", icon), AsText(EncodePng(Image(4, 4, Color::red))));
    const std::pair<const char*, const char*> scripts[] = {
        {"return {[5] = 'gem', [6] = 'bread', [7] = 'herb', [8] = 'ore', [9] = 'map', [10] = 'bag', [11] = 'boot',\n"
         "[12] = 'hreb'}",
         "lua/x.lua:2: there is no icon \"hreb\""},
        {"return {{icon = 'gem', key = 'G'}, {icon = 'hreb', key = 'H'}, {icon = 'bread'}, {icon = 'herb'},"
         "{icon = 'ore'}, {icon = 'map'}, {icon = 'bag'}, {icon = 'boot'}}",
         "lua/x.lua:1: there is no icon \"hreb\""},
        {"return {'gem', 'bread', 'herb', 'ore', 'all'}, {'1', '2', '3', 'hreb'}", ""}};
    for (const auto& [script, warning] : scripts) {
        Source("lua/x.lua", script);
        EXPECT_EQ(Complaint(), "none");
        const std::vector<std::string> warnings = world.TakeComplaints();
        EXPECT_EQ(warnings.size(), *warning ? 1u : 0u) << script;
        for (const std::string& each : warnings) EXPECT_THAT(each, HasSubstr(warning));
    }
}

TEST_F(CheckContentTest, AtlasAcceptsJpgFiles) {
    Source("a.ab/signs.atlas/moon.jpg", AsText(EncodePng(Image(4, 4, Color::red))));
    Source("a.ab/x.template.json", R"({"components": {"Image": {"sprite": "moon"}}})");
    EXPECT_EQ(Complaint(), "none");
}

TEST_F(CheckContentTest, ShaderMayBeginWithAByteOrderMark) {
    const char* const shader =
        "\xEF\xBB\xBF#pragma shader X\n#pragma optimize(off)\n#pragma vertex standard\n"
        "#pragma fragment\nvoid main() {}";
    Source("a.ab/x.glsl", shader);
    Source("a.ab/x.material.json", R"({"shader": "X"})");
    EXPECT_EQ(Complaint(), "none");
}

// Programs that write a sound into a pipe leave its length open.
TEST_F(CheckContentTest, SoundWithoutAKnownLengthIsAccepted) {
    Bytes sound = AudioClip::Encode(std::vector<float>(500), 1, 8000);
    for (const uint32_t unknown : {0xFFFFFFFFu, 0x7FFFF024u}) {
        for (const ptrdiff_t length : {4, 40}) std::memcpy(sound.data() + length, &unknown, 4);
        Source("a.ab/x.wav", AsText(sound));
        EXPECT_EQ(Complaint(), "none") << unknown;
    }
}

TEST_F(CheckContentTest, EffectNeedsAControllerAtItsRoot) {
    Source("config/rawdata/effectConfig.json", R"([{"id": 5, "assetbundleName": "fog.ab"}])");
    Source("fog.ab/Fog.template.json", R"({"components": {"ParticleSystemController": {}}})");
    EXPECT_EQ(Complaint(), "none");
    Source("fog.ab/Fog.template.json", R"({"children": [{"components": {"ParticleSystemController": {}}}]})");
    EXPECT_THAT(Complaint(), HasSubstr("the row 5 shows nothing: the root of fog.ab needs a ParticleSystemController"));
}

TEST_F(CheckContentTest, ParticlesWithoutAMaterialGiveAWarning) {
    Source("config/rawdata/effectConfig.json", R"([{"id": 5, "assetbundleName": "fog.ab"}])");
    Source("fog.ab/Fog.material.json", R"({"shader": "Color"})");
    const std::pair<const char*, size_t> cases[] = {
        {R"("rateOverTime": 20)", 1},   {R"("materials": [])", 1},
        {R"("materials": ["Fog"])", 0}, {R"("emission": false)", 0},
        {R"("rateOverTime": 0)", 0},    {R"("rateOverTime": 0, "bursts": [{"count": 9}])", 1},
    };
    for (const auto& [members, complaints] : cases) {
        Source("fog.ab/Fog.template.json",
               fmt::format(R"({{"components": {{"ParticleSystemController": {{}}}}, "children": [
            {{"name": "Wisps", "components": {{"ParticleSystem": {{{}}}}}}}]}})",
                           members));
        EXPECT_EQ(Complaint(), "none");
        const std::vector<std::string> warnings = world.TakeComplaints();
        EXPECT_EQ(warnings.size(), complaints) << members;
        for (const std::string& each : warnings) EXPECT_THAT(each, HasSubstr("the row 5 shows \"Wisps\" of fog.ab"));
    }
}

TEST_F(CheckContentTest, KeysOutOfOrderGiveAWarning) {
    Source("a.ab/x.template.json", R"({"components": {"ParticleSystem": {
        "sizeOverLifetime": {"keys": [{"time": 1}, {"time": 0.5}]},
        "colorOverLifetime": {"colorKeys": [[[1, 1, 1, 1], 0], [[1, 0, 0, 1], 0]], "alphaKeys": [[1, 0.5], [0, 0]]}}}})");
    EXPECT_EQ(Complaint(), "none");
    const std::string complaint = "a.ab/x.template.json: keys that aren't in the order of their times, at line ";
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr(complaint + "2"), HasSubstr(complaint + "3")));
}

TEST_F(CheckContentTest, DifferentShadersWithTheSameNameGiveAWarning) {
    const std::string shader = "#pragma shader Wood\n#pragma vertex standard\n#pragma fragment\nvoid main() {}";
    Source("a.ab/Wood.glsl", shader);
    Source("b.ab/Oak.glsl", shader);
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    Source("b.ab/Oak.glsl", shader + "\n");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("a.ab/Wood.glsl and b.ab/Oak.glsl both contain a shader \"Wood\"")));
}

// Materials find their shaders by name, and only among those that are loaded.
TEST_F(CheckContentTest, ShaderBesideItsMaterialsGivesAWarning) {
    const char* shader = "#pragma shader Wood\n#pragma vertex standard\n#pragma fragment\nvoid main() {}";
    Source("preload/shaders.ab/Shaders.data.json", R"({"CustomShaders.ShaderLoader": {}})");
    Source("a.ab/Wood.glsl", shader);
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty()) << "scripts may load it";
    for (const char* material : {"a.ab/Oak.material.json", "a.ab/Beech.material.json"})
        Source(material, R"({"shader": "Wood"})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("a.ab/Wood.glsl: a.ab/Beech.material.json finds this")));
    Source("preload/shaders.ab/Wood.glsl", shader);
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(CheckContentTest, AreaOfAMapWithoutItsRowGivesAWarning) {
    Source("scenemap/1/scene_data.ab/scene_data.scenedata.json", "{}");
    Source("config/rawdata/sceneconfig.json", R"([{"id": 1, "scenedataname": 1, "area": [5]}])");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("the row 1 has 5 as \"area\", but there is no sceneareaconfig row \"5\"")));
    Source("config/rawdata/SceneAreaConfig.json", R"([{"id": 5, "attributes": [1]}])");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(CheckContentTest, UnknownMembersInTextsOfComponentsAreReported) {
    Source("a.ab/x.template.json", R"({"components": {"skillJsonConfig": {"SkillDamageConfigDataAsset": "blows"}}})");
    Source("a.ab/blows.json", R"({"20": [{"opCode": 6, "retNumber": 1}]})");
    EXPECT_EQ(Complaint(), "none");
    Source("a.ab/blows.json", R"({"20": [{"opCode": 6, "retNumbr": 1}]})");
    EXPECT_THAT(Complaint(), HasSubstr("a.ab/blows.json: \"retNumbr\""));
}

TEST_F(CheckContentTest, MapPiecesNeedAnExistingMapAndMainAsset) {
    Source("map/town.ab/Town.scene.json", R"({"objects": [{"components": {"MapResInfo": {}}}]})");
    Source("rooms.ab/Rooms.template.json", "{}");
    Source("rooms.ab/Cellar.template.json", "{}");
    const std::pair<const char*, const char*> cases[] = {
        {R"("sceneName": "town")", "none"},
        {R"("sceneID": 3)", "its pieces belong to the \"sceneName\" \"\", which is not a map"},
        {R"("sceneName": "Twon")", "scenemap/3/scene_data.ab/scene_data.scenedata.json: its pieces belong to"},
    };
    for (const auto& [map, complaint] : cases) {
        Source("scenemap/3/scene_data.ab/scene_data.scenedata.json",
               fmt::format(R"({{{}, "SceneChunkList": [{{"name": "A", "assetBundleName": "rooms.ab"}}]}})", map));
        EXPECT_THAT(Complaint(), HasSubstr(complaint)) << map;
    }
    Source("scenemap/3/scene_data.ab/scene_data.scenedata.json",
           R"({"sceneName": "Town", "SceneChunkList": [{"assetBundleName": "rooms.ab", "prefabName": "Cellar"}]})");
    EXPECT_THAT(Complaint(), HasSubstr("would show \"Rooms\", the main asset of \"rooms.ab\", and not \"Cellar\""));
    Source("scenemap/3/scene_data.ab/scene_data.scenedata.json", R"({"sceneName": "Twon"})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("there is no scene \"Twon\"")));
}

const char* film = R"({"engine.CutScene": {"tracks": [{"ControlTrack": {"name": "Set", "clips": [
    {"duration": 1, "asset": {"ControlClip": {"sourceGameObject": {"name": "place"}}}}]}}]}})";

TEST_F(CheckContentTest, DirectorBindsOnlyTracksOfItsCutScene) {
    Source("a.ab/film.data.json", film);
    Source("a.ab/x.template.json", R"({"components": {"Director": {"asset": "film", "references": {"place": "."},
        "bindings": [{"track": "Sett", "object": "."}]}}})");
    EXPECT_THAT(Complaint(), HasSubstr("a.ab/x.template.json: the director binds the track \"Sett\""));
    // One template serves as the stage of several cut-scenes.
    Source("a.ab/x.template.json", R"({"components": {"Director": {"asset": "film", "references": {"place": "."},
        "bindings": [{"track": "Set", "object": "."}]}}})");
    Source("b.ab/short.data.json", R"({"engine.CutScene": {}})");
    Source("b.ab/y.template.json", R"({"template": "@a.ab:x", "components": {"Director": {"asset": "short"}}})");
    EXPECT_EQ(Complaint(), "none");
}

TEST_F(CheckContentTest, ObjectsThatScriptsMayProvideGiveAWarning) {
    Source("a.ab/film.data.json", film);
    Source("a.ab/x.template.json", R"({"components": {"Director": {"asset": "film"}}})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("film needs \"place\"")));
    const char* const finder = R"({"duration": 1, "asset": {"FindGameObjectToExposedReferenceClip": {"template":
        {"findPath": "Map/Gate", "propertyName": "place"}}}}, )";
    std::string findsIt = film;
    Source("a.ab/film.data.json", findsIt.insert(findsIt.find("{\"duration\""), finder));
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(CheckContentTest, ClipsAndLayersThatMoveMissingBonesGiveAWarning) {
    Source("a.ab/moves.data.json", R"({"AnimatorController": {"layers": [
        {"mask": ["hips/spine", "hips/arm"], "machine": {"states": [{"name": "walk", "clip": "walk"}]}}]}})");
    Source("a.ab/walk.data.json", R"({"AnimationClip": {"bones": [{"path": "hips/spine"}, {"path": "hips/spne"}]}})");
    Source("a.ab/x.template.json", R"({"components": {"Animator": {"controller": "moves"}},
        "children": [{"name": "hips", "children": [{"name": "spine"}]}]})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("a layer of the animator moves only \"hips/arm\""),
                                                    HasSubstr("the clip walk animates \"hips/spne\"")));
}

}  // namespace
}  // namespace packing
