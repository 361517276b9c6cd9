#include <gmock/gmock.h>

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/EntityTables.h"
#include "client/tables/Language.h"
#include "client/tables/ModelTables.h"
#include "client/tables/SkillTables.h"
#include "client/tables/TableHost.h"
#include "engine/files/Files.h"
#include "engine/json/Records.h"
#include "engine/lua/ScriptState.h"
#include "engine/platform/SystemLanguage.h"
#include "engine/render/Material.h"
#include "engine/text/Text.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;
using testing::HasSubstr;

struct HandWrittenTables : testing::Test {
    TestWorld world;
};

TEST_F(HandWrittenTables, LanguageTextsAreRequestedFromScriptsOnce) {
    int asked = 0;
    TableHost::GetLanguage = [&](const std::string& key) -> std::optional<std::string> {
        ++asked;
        if (key == "cooldown_backward_min") return "{0:F1}m {1}s";
        return std::nullopt;
    };
    Language::Init();
    EXPECT_EQ(Language::MinusTimeString(90, true), "1.5m 30s");
    EXPECT_EQ(Language::MinusTimeString(90, true), "1.5m 30s");
    EXPECT_EQ(Language::Get("none"), std::nullopt);
    EXPECT_EQ(Language::Get("none"), std::nullopt);
    EXPECT_EQ(asked, 2);
    TableHost::GetLanguage = nullptr;
    EXPECT_TRUE(Language::HasChinese("ab龻"));
    EXPECT_FALSE(Language::HasChinese("äあ"));
}

// The client's own texts stand in its code in Chinese, and each text is the key of its translation.
TEST_F(HandWrittenTables, SampleTranslatesTheClientsOwnTexts) {
    setenv("LC_ALL", "en_GB.UTF-8", 1);
    ScriptState scripts;
    scripts.Run("texts = (function() " + ReadTextFile("sample/content/base/texts.lua") + "\nend)()");
    scripts.Run("function Translate(own) return texts.interface[own] or own end");
    std::set<std::string> chinese;
    int known = 0;
    for (const char* room : {"client/action", "client/chat", "client/entity"})
        for (const fs::directory_entry& file : fs::recursive_directory_iterator(room))
            for (const std::string& line : Split(file.is_regular_file() ? ReadTextFile(file.path()) : "", '\n')) {
                if (line.find("Log") != std::string::npos || line.find("//") != std::string::npos) continue;
                const std::vector<std::string> parts = Split(line, '"');
                for (size_t i = 1; i < parts.size(); i += 2) {
                    if (!Language::HasChinese(parts[i])) continue;
                    if (Language::HasChinese(scripts.Function("Translate").Call<std::string>(parts[i])))
                        chinese.insert(parts[i]);
                    ++known;
                }
            }
    EXPECT_THAT(chinese, testing::IsEmpty());
    EXPECT_GT(known, 20);
}

TEST_F(HandWrittenTables, LanguageIsThatOfTheMessagesOrEnglish) {
    setenv("LC_ALL", "", 1);
    for (const auto& [messages, language, isChinese] : {std::tuple("", "zh_CN.UTF-8", true),
                                                        {"", "en_GB.UTF-8", false},
                                                        {"", "", false},
                                                        {"", "C.UTF-8", false},
                                                        {"zh_CN.UTF-8", "en_GB.UTF-8", true},
                                                        {"en_GB.UTF-8", "zh_CN.UTF-8", false}}) {
        setenv("LC_MESSAGES", messages, 1);
        setenv("LANG", language, 1);
        EXPECT_EQ(SystemLanguage().starts_with("zh"), isChinese) << language;
        ScriptState scripts;
        scripts.Run("texts = (function() " + ReadTextFile("sample/content/base/texts.lua") + "\nend)()");
        EXPECT_EQ(Language::HasChinese(scripts.Table("texts").Get<std::string>("ready")), isChinese) << language;
    }
}

TEST_F(HandWrittenTables, SampleKeepsItsLanguageInProgramsThatWereInstalledEarlier) {
    unsetenv("LC_ALL");
    for (const auto& [language, isChinese] : {std::pair("zh_CN.UTF-8", true), {"en_GB.UTF-8", false}, {"", true}}) {
        setenv("LANG", language, 1);
        ScriptState scripts;
        scripts.Run("SystemLanguage = nil");
        scripts.Run("texts = (function() " + ReadTextFile("sample/content/base/texts.lua") + "\nend)()");
        EXPECT_EQ(Language::HasChinese(scripts.Table("texts").Get<std::string>("ready")), isChinese) << language;
    }
}

TEST_F(HandWrittenTables, SampleShowsATextOfOneLanguageInTheOtherIfItIsMissingThere) {
    for (const auto& [written, read] : {std::pair("english", "zh_CN.UTF-8"), {"chinese", "en_GB.UTF-8"}}) {
        setenv("LC_ALL", read, 1);
        std::string texts = ReadTextFile("sample/content/base/texts.lua");
        const std::string table = fmt::format("local {} = {{", written);
        texts.insert(texts.find(table) + table.size(), "ferry = 'The ferry', ");
        ScriptState scripts;
        scripts.Run("texts = (function() " + texts + "\nend)()");
        EXPECT_EQ(scripts.Table("texts").Get<std::string>("ferry"), "The ferry") << read;
    }
}

TEST_F(HandWrittenTables, SampleReplacesATranslationWithOtherPlaceholders) {
    setenv("LC_ALL", "en_GB.UTF-8", 1);
    ScriptState scripts;
    scripts.Run("texts = (function() " +
                ReplaceAll(ReadTextFile("sample/content/base/texts.lua"), "Thank you, %s.", "Thank you, %d.") +
                "\nend)()");
    scripts.Run("function Thank() return texts.farewell.story:format('Anna') end");
    EXPECT_THAT(scripts.Function("Thank").Call<std::string>(), HasSubstr("Anna"));
}

TEST_F(HandWrittenTables, CameraEffectPositionsReadFromObjectsOrLists) {
    camera_config camera;
    camera.jsonData = R"({"effectList": [{"id": 4, "positon": {"x": 1, "y": 2, "z": 3}, "scale": [4, 5, 6]}]})";
    camera.DoneRead("");
    const camera_effect_data& effect = camera.userData->effectList.at(0);
    EXPECT_THAT(effect.positon, ElementsAre(1, 2, 3));
    EXPECT_THAT(effect.scale, ElementsAre(4, 5, 6));
}

TEST_F(HandWrittenTables, DuplicateOverheadOptionsKeepTheFirst) {
    entity_hud_option signs;
    signs.entity_conf = {{.id = 7, .name_flag = 1}, {.id = 7, .name_flag = 2}, {.id = 8, .name_flag = 3}};
    signs.DoneRead("");
    EXPECT_EQ(signs.entity_dict.at(7).name_flag, 1);
    EXPECT_EQ(signs.entity_dict.at(8).name_flag, 3);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("entity 7 is listed twice")));
}

TEST_F(HandWrittenTables, JsonDataReplacesBundlesOfBodiesAndAttachments) {
    charModelInfo body;
    body.AssetbundleName = "a.ab";
    body.HitHeight = 2;
    body.Material = "m/mtlls_one.mat";
    body.jsonData = R"({"skinAssetBundleName":"skin.ab","faceAssetbundleName":"face.ab","HPName":"x"})";
    body.DoneRead("");
    const IAttachment& answers = body;
    EXPECT_EQ(answers.GetABName(), "a.ab");
    EXPECT_EQ(answers.GetSkinName(), "skin.ab");
    EXPECT_EQ(answers.GetFaceABName(), "face.ab");
    EXPECT_EQ(answers.GetHPName(), "");
    EXPECT_TRUE(answers.IsMaterialListAsset());

    attachmentInfo part;
    part.jsonData = R"({"faceAssetbundleName":"face.ab","HPName":"hand"})";
    part.DoneRead("");
    EXPECT_EQ(part.GetHPName(), "hand");
    EXPECT_EQ(part.GetFaceABName(), "");

    part.AssetbundleName = "a.ab";
    part.jsonData = R"({"modelAssetbundleName":"b.ab","HPName":5})";
    part.DoneRead("");
    EXPECT_EQ(part.GetABName(), "a.ab") << "invalid settings must not be applied in part";
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("further settings of a row")));
}

TEST_F(HandWrittenTables, ShaderSettingsAreAppliedToTheMaterial) {
    shaderconfig config;
    config.colors = {{"_Tint", {255, 128, 0}}, {"_Short", {1, 2}}};
    config.floats = {{"_Cut", 0.5f}};
    config.keyword = "GLOW";
    config.DoneRead("");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("_Short has 2 values")));
    Strong<Material> material = MakeAsset<Material>(nullptr);
    std::optional<std::string> keyword;
    EXPECT_TRUE(config.Apply(*material, keyword));
    EXPECT_EQ(keyword, "GLOW");
    EXPECT_FALSE(config.Apply(*material, keyword));
    EXPECT_EQ(keyword, std::nullopt);
    EXPECT_NEAR(material->GetColor("_Tint").g, 0.50196f, 1e-5f);
    EXPECT_EQ(material->GetFloat("_Cut"), 0.5f);
}

struct SkillTables : HandWrittenTables {
    std::map<int, skillaction> actions;
    SkillTables() {
        TableHost::GetSkillAction = [this](int id) { return actions.contains(id) ? &actions[id] : nullptr; };
        TableHost::AICastAndAffectDistanceOffest = 1;
        TableHost::AICastAndAffectDistanceScale = 0.8f;
        TableHost::AICastAndAffectDistanceMin = 2;
    }
    ~SkillTables() {
        TableHost::GetSkillAction = nullptr;
        TableHost::GetSkillActionValue = nullptr;
        TableHost::AICastAndAffectDistanceOffest = TableHost::AICastAndAffectDistanceMin = 0;
        TableHost::AICastAndAffectDistanceScale = 1;
    }
};

TEST_F(SkillTables, SkillReachDependsOnItsAreaAndCentre) {
    struct Case {
        int center, type;
        SharedList<int> range;
        float reach, ai;
        const char* complaint;
    };
    for (const Case& c : std::initializer_list<Case>{{1, 4, {500}, 5, 4, ""},
                                                     {0, 4, {500}, 3.5f, 2.8f, ""},
                                                     {1, 2, {100, 300}, 3, 2.4f, ""},
                                                     {1, 3, {1000}, 10, 9, "SkillAction  7 failed wrong range"},
                                                     {1, 2, {100}, 0, 0, "SkillAction 7 failed wrong range"},
                                                     {1, 6, {}, 0, 0, ""}}) {
        skillaction action;
        action.id = 7;
        action.distance = 350;
        action.rangeCenter = c.center;
        action.rangeType = c.type;
        action.RangeParam = c.range;
        EXPECT_FLOAT_EQ(action.castAndAffectDistance(), c.reach) << c.type;
        EXPECT_FLOAT_EQ(action.AICastAndAffectDistance(), c.ai) << c.type;
        std::vector<std::string> complaints = world.TakeComplaints();
        EXPECT_EQ(complaints.empty() ? "" : complaints[0], c.complaint);
    }
}

TEST_F(SkillTables, SkillTimesCostsAndTargetsFollowTheLevel) {
    for (auto [id, relation, most] : {std::tuple(1, 5, 2), std::tuple(2, 5, 9), std::tuple(3, 6, 4)}) {
        actions[id].relation = relation;
        actions[id].targetMax = most;
    }
    skillconfig skill;
    skill.id = 100;
    skill.mActionId = 1;
    skill.eActionId = {2, 3};
    skill.cooldownTime = {1000, 2000, 3000};
    skill.spellTime = {500, 700};
    skill.spellSkill = {101};
    skill.delayTime = {{0, 250}, {2, 100}, {2, 300}, {2}};
    skill.selfConds = {{{1, 10, 0, 1}}, {{2, 50, 0, 0}, {4, 50, 0, 1}, {2, 30, 0, 1}, {1}}};
    skill.jsonData = R"({"pushBackWhenCloseToMonster":3})";
    skill.DoneRead("");
    EXPECT_EQ(skill.pushBackWhenCloseToMonster, 3);
    EXPECT_EQ(skill.targetMax(), 4);
    EXPECT_THAT(skill.relations(), ElementsAre(5, 6));
    EXPECT_EQ(skill.GetCDTime(5), 1000);
    EXPECT_FLOAT_EQ(skill.GetChargeTime(9), 0.7f);
    std::vector<chargedSkillInfo> stages;
    skill.ParseChargeTime(stages, 1);
    EXPECT_EQ(stages[1].skillid, 101);
    EXPECT_FLOAT_EQ(stages[1].skillduetime, 1);
    EXPECT_THAT(*skill.GetSkillActionDelay(3), ElementsAre(0.1f, 0.3f));
    EXPECT_TRUE(skill.GetSkillActionDelay(2)->empty());
    EXPECT_EQ(skill.GetSkillActionDelay(9), nullptr);
    EXPECT_EQ(skill.CheckCost(0, 0, 9), eCastSkillCondition::eMPValue);
    EXPECT_EQ(skill.CheckCost(7, 29, 0), eCastSkillCondition::eHPValue);
    EXPECT_EQ(skill.CheckCost(7, 30, 0), eCastSkillCondition::eNone);

    skillaction slipped;
    slipped.jsonData = R"({"ballistics_count": "two"})";
    slipped.effpos = {100, 0, 0};
    slipped.DoneRead("");
    EXPECT_EQ(slipped.startPos.x, 1) << "the rest of the row is read";
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("skill action 0")));

    skillconfig lost;
    lost.mActionId = 99;
    lost.DoneRead("");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unable to find action 99"));
    EXPECT_FALSE(lost.IsSkillInRange(0));
}

TEST_F(SkillTables, MissingSkillValuesAreRequestedOnlyOnce) {
    int asked = 0;
    TableHost::GetSkillActionValue = [&](int, int, int level) -> std::optional<std::vector<int>> {
        ++asked;
        return level == 1 ? std::vector<int>{7, 1500} : std::vector<int>{7};
    };
    skillconfig skill;
    std::vector<int> values;
    EXPECT_TRUE(skill.GetSkillActionValueFromResultTypeAndLevel(210, 1, values, 2));
    EXPECT_THAT(values, ElementsAre(7, 1500));
    EXPECT_FALSE(skill.GetSkillActionValueFromResultTypeAndLevel(210, 2, values, 2));
    EXPECT_FALSE(skill.GetSkillActionValueFromResultTypeAndLevel(210, 2, values, 2));
    EXPECT_EQ(asked, 2);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("expectedLength=2 got 1")));
}

TEST_F(HandWrittenTables, BuffsKnowWhetherTheyHaveAStateEffect) {
    buffconfig plain, twoValues, wrong;
    plain.effectId = 5;
    plain.DoneRead("");
    EXPECT_TRUE(plain.hasStateEffect && !plain.remainWhenChangeBody);
    twoValues.transform = {1, 2};
    twoValues.DoneRead("");
    EXPECT_FALSE(twoValues.hasStateEffect || twoValues.remainWhenStealth);
    wrong.id = 12;
    wrong.transform = {1, 2};
    wrong.headeff = 3;
    wrong.jsonData = R"({"hookHP":"","hookSrcActionID":4,"buffFlowName":9})";
    wrong.DoneRead("");
    EXPECT_TRUE(wrong.hasStateEffect && wrong.remainWhenStealth && !wrong.remainWhenChangeBody);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("Buff配置错误，12")));
    EXPECT_TRUE(wrong.hasHookData());
    EXPECT_EQ(wrong.buffFlowName, 9);
}

TEST_F(HandWrittenTables, EffectLifetimesComeFromTheirFile) {
    ScratchFolder folder;
    GamePath::writablePath = folder.path().string();
    DataLoader::loadFromBundle = false;
    BinaryWriter out;
    out.Write<uint16_t>(1);
    out.Write<uint16_t>(1);
    out.WriteText("fire.abburn");
    out.WriteText("ice.ab");
    out.Write<uint16_t>(2500);
    WriteAtomically(folder / effectLifetime::configPath, out.bytes());
    for (auto [bundle, asset, lifetime] :
         {std::tuple("fire.ab", "burn", 0), std::tuple("ice.ab", "", 2500), std::tuple("ice.ab", "x", 1000)}) {
        effectconfig effect;
        effect.assetbundleName = bundle;
        effect.assetName = asset;
        effect.DoneRead("");
        EXPECT_EQ(effect.lifetime, lifetime) << bundle << asset;
    }
    DataLoader::loadFromBundle = true;
}

TEST_F(HandWrittenTables, ScriptOptionsSelectBuffsAndAttributes) {
    buffconfig row;
    row.groupId = 77;
    TableHost::GetBuff = [&](int id) { return id == 5 ? &row : nullptr; };
    entityscriptoptions options, none;
    options.buff_lua_should_care = {1};
    options.buff_effect_lua_should_care = {2};
    options.buff_groupId_lua_should_care = {77};
    options.DoneRead("");
    none.DoneRead("");
    for (auto [buff, cared] : std::vector<std::pair<ReceivedBuff, bool>>{
             {{1, {}}, true}, {{3, {9, 2}}, true}, {{5, {}}, true}, {{6, {}}, false}}) {
        EXPECT_EQ(options.CheckToLua(buff), cared) << buff.buffID;
        EXPECT_FALSE(none.CheckToLua(buff));
    }
    options.SetAttrChangeLuaEvent({{4}});
    options.SetAttrChangeLuaEvent(std::nullopt);
    EXPECT_TRUE(options.HasAttrChangeLuaEvent(4));
    options.SetAttrChangeLuaEvent({std::vector<int>()});
    EXPECT_FALSE(options.HasAttrChangeLuaEvent(4));
    TableHost::GetBuff = nullptr;
}

TEST_F(HandWrittenTables, PetRangesAreConvertedAndShortRowsReported) {
    pet_common_config pet, broken;
    pet.follow_skill_radius = {300, 1200};
    pet.retarget_player_radius = 500;
    pet.shared_target_aware = 150;
    pet.DoneRead("");
    EXPECT_FLOAT_EQ(pet.MinTeleportRange, 9);
    EXPECT_FLOAT_EQ(pet.MaxTeleportRange, 144);
    EXPECT_FLOAT_EQ(pet.RetargetPlayerRadius, 25);
    EXPECT_FLOAT_EQ(pet.SharedTargetAware, 1.5f);
    broken.follow_skill_radius = {300};
    broken.DoneRead("");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("1 of 2 values")));

    RawFile file;
    EXPECT_THROW(monsterconfig().Read(file), NotImplemented);
}

TEST_F(HandWrittenTables, RowsAreReadFromTheJsonOfScripts) {
    auto row = ReadJson<zhibaomodelconfig>(R"({"id":3,"RevolvePos":[1,2.5],"ModelNum":4,"ShowTime":null})");
    EXPECT_THAT(row.RevolvePos, ElementsAre(1, 2.5f));
    EXPECT_EQ(row.ModelNum, 4);
    EXPECT_FALSE(row.ShowTime);
    auto part = ReadJson<attachmentInfo>(R"({"id":3,"Effects":[{"sval":"a","ival":7}]})");
    EXPECT_EQ(part.Effects[0].ival, 7);
}

}  // namespace client
