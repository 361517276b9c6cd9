#include "client/script/PlinthConfigLookup.h"

#include "client/script/ColorSettings.h"
#include "client/script/LuaHelper.h"
#include "client/tables/Language.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct pet : RawData<int> {
    int level = 0;
    std::string name;
    BOOST_DESCRIBE_CLASS(pet, (RawData<int>), (level, name), (), ())
};

struct PlinthConfigLookupTest : testing::Test {
    ScriptWorld client;
    using Lookup = PlinthConfigLookup;

    PlinthConfigLookupTest() {
        client.Start();
        client.Run(R"(
            asked = 0
            local monster = {"Wolf", 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 1, 17, 18, 19, "glow", 21, 22, {5, 6}, {}}
            local answers = {
                [0] = {[12] = {5, 2, 3, 4, "axe"}, [13] = {}}, [1] = {[1] = {300, 0.5, 1, 2}}, [2] = {[7] = {"Haste", "Runs faster"}},
                [3] = {[1] = {5, 50, 5, 60}, [2] = {1, 2, 3}}, [4] = {[1] = 9}, [5] = {[1] = "Rex"}, [6] = {exp_unit = "W"},
                [7] = {gold = "#ffcc00"}, [8] = {[1] = monster, [2] = {"short"}}}
            function source(kind, key) asked = asked + 1 return answers[kind][key] end
            Lua.PlinthConfigLookup.SetConfigSource(source))");
    }
    ~PlinthConfigLookupTest() { Lookup::SetConfigSource({}); }
};

TEST_F(PlinthConfigLookupTest, ScriptsProvideTableRows) {
    std::optional<itemlookup> item = Lookup::GetItemLookup(12);
    ASSERT_TRUE(item);
    EXPECT_EQ(item->id, 12);
    EXPECT_EQ(item->name, "axe");
    EXPECT_EQ(item->typo, 4);
    EXPECT_FALSE(Lookup::GetItemLookup(13));
    EXPECT_FALSE(Lookup::GetItemLookup(99));
    EXPECT_EQ(Lookup::GetMountLookup(1)->billboardOffset, 0.5f);
    std::optional<monsterconfig> wolf = Lookup::CreateMonsterConfig(1);
    ASSERT_TRUE(wolf);
    EXPECT_EQ(wolf->disappear_time, 14);
    EXPECT_TRUE(wolf->isBaiShi);
    EXPECT_EQ(wolf->lootCD, 22);
    EXPECT_EQ(wolf->falseDrop[1], 6);
    EXPECT_FALSE(wolf->clientBornBuff);
    EXPECT_FALSE(Lookup::CreateMonsterConfig(2));
    EXPECT_EQ(*Lookup::GetCostMapConfig(1), (std::map<int, int>{{5, 60}}));
    EXPECT_THROW(Lookup::GetCostMapConfig(2), BadArgument);
    EXPECT_EQ(Lookup::GetDropMoneySubId(1), 9);
    EXPECT_EQ(Lookup::GetPetShowName(1, 5), "Rex");
}

TEST_F(PlinthConfigLookupTest, BuffsAreRequestedFromScriptsOnce) {
    static buffconfig haste, readAnew, unknown;  // static, since rows of tables keep their address
    Lookup::GetBuffConfig(7, &haste);
    Lookup::GetBuffConfig(7, &haste);
    EXPECT_EQ(haste.desc, "Runs faster");
    EXPECT_EQ(client.Eval<int>("asked"), 1);
    EXPECT_EQ(Lookup::GetBuffConfig(7, &readAnew)->name, "Haste");
    EXPECT_EQ(Lookup::GetBuffConfig(8, &unknown)->name, "No config found id = 8");
    EXPECT_EQ(Lookup::GetBuffConfig(9, nullptr), nullptr);
}

TEST_F(PlinthConfigLookupTest, OnlySuccessfulAnswersAreCached) {
    static buffconfig haste;
    Language::Init();
    const ScriptFunction source = ScriptState::current().Function("source");
    Lookup::SetConfigSource({});
    EXPECT_EQ(Language::Get("exp_unit"), std::nullopt);
    EXPECT_THROW(Lookup::GetBuffConfig(7, &haste), InvalidOperation);
    client.Run("function Broken() error('not loaded') end");
    Lookup::SetConfigSource(ScriptState::current().Function("Broken"));
    EXPECT_THROW(Language::Get("exp_unit"), ScriptError);
    EXPECT_THROW(Lookup::GetBuffConfig(7, &haste), ScriptError);
    Lookup::SetConfigSource(source);
    EXPECT_EQ(Language::Get("exp_unit"), "W");
    EXPECT_EQ(Lookup::GetBuffConfig(7, &haste)->name, "Haste");
}

TEST_F(PlinthConfigLookupTest, LanguageMayChangeDuringTheGame) {
    Language::Init();
    EXPECT_EQ(Language::Get("exp_unit"), "W");
    client.Run("Lua.PlinthConfigLookup.SetConfigSource(function(kind, key) return 'zehntausend' end)");
    EXPECT_EQ(Language::Get("exp_unit"), "zehntausend");
}

TEST_F(PlinthConfigLookupTest, TextsAndColoursComeFromScripts) {
    Language::Init();
    EXPECT_EQ(Language::Get("exp_unit"), "W");
    EXPECT_EQ(LuaHelper::ConvertUnit(9999), "9999");
    EXPECT_EQ(LuaHelper::ConvertUnit(25000), "2W");
    ColorSettings& colors = ColorSettings::Instance();
    EXPECT_EQ(colors.GetColorCode("gold", false), "#ffcc00");
    EXPECT_EQ(colors.GetColorCode("#123", false), "#123");
    EXPECT_EQ(colors.GetColorCode("mud", false), std::nullopt);
    EXPECT_EQ(colors.GetColorCode("mud", true), "#ffffffff");
    int asked = client.Eval<int>("asked");
    EXPECT_EQ(colors.GetColor("gold").r, 1);
    EXPECT_EQ(client.Eval<int>("asked"), asked);
    EXPECT_EQ(colors.GetColor("mud"), Color::white);
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre("unable to find ColorAlias mud"));
    ScriptFunction none;
    Lookup::SetConfigSource(none);
    EXPECT_EQ(Lookup::GetLanguage("exp_unit"), std::nullopt);
    EXPECT_THROW(Lookup::GetItemLookup(12), InvalidOperation);
}

TEST_F(PlinthConfigLookupTest, ScriptsWriteRowsAndSupplyMissingOnes) {
    static RawDataIntDictionary<pet> pets, faces;
    static WritableTable petTable(pets), faceTable(faces);
    pets.CreateData(0);
    faces.CreateData(0);
    Lookup::OfferTable(Lookup::WritableDataType::commonConfig, petTable);
    Lookup::OfferTable(Lookup::WritableDataType::bodyPartConfig, faceTable, "face");
    client.Run(R"(
        local L = Lua.PlinthConfigLookup
        L.WriteRawConfig(1, "", '{"id": 3, "level": 7, "name": "Rex"}')
        L.WriteRawConfig(1, "", '{"id": 3, "level": 8}')
        L.WriteRawConfig(2, "face", '{"id": 1, "level": 1}')
        L.WriteRawConfig(2, "tail", '{"id": 2, "level": 1}')
        L.WriteRawConfig(77, "", 'junk')
        L.SetOnDataMissingDelegate(function(file, id) if id ~= 5 then return '{"level": ' .. id .. '}' end end))");
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre(HasSubstr("tail")));
    EXPECT_EQ(pets.Get(3)->level, 8);
    EXPECT_EQ(pets.Get(3)->name, "");
    EXPECT_EQ(faces.GetData().size(), 1u);
    EXPECT_EQ(pets.Get(9)->level, 9);
    EXPECT_EQ(pets.Get(9)->id, 9);
    EXPECT_EQ(pets.Get(5), nullptr);
    EXPECT_EQ(pets.Get(0), nullptr);
    Lookup::onDataMissingUnitTest();
    EXPECT_EQ(faces.GetData().Find(-1)->level, -1);
    EXPECT_THROW(client.Run("Lua.PlinthConfigLookup.WriteRawConfig(1, '', '{')"), ScriptError);
    static RawDataIntDictionary<pet> tails;
    static WritableTable tailTable(tails);
    tails.CreateData(0);
    Lookup::OfferTable(Lookup::WritableDataType::bodyPartConfig, tailTable, "tail");
    ASSERT_TRUE(tails.GetData().Find(2)) << "rows that were written before their table was offered are kept";
}

TEST(LuaHelperTest, HelpersShiftBitsAndReadHexFields) {
    TestWorld world;
    EXPECT_EQ(LuaHelper::LowByte(~0u), 65535u);
    EXPECT_EQ(LuaHelper::Low8Word(~0u), 255u);
    EXPECT_EQ(LuaHelper::RShift(-8, 1), -4);
    EXPECT_EQ(LuaHelper::LShift(1, 33), 2);
    EXPECT_FALSE(LuaHelper::IsSysEnabled(4, 2));
    EXPECT_TRUE(LuaHelper::IsSysEnabled(0, 2));
    EXPECT_EQ(LuaHelper::DataOfUInt64String("F0F", 2, 4), 0u);
    EXPECT_EQ(LuaHelper::DataOfUInt64String("F0F", 3, 4), 15u);
    EXPECT_EQ(LuaHelper::DataOfInt64String("F0F", 1, 4), -1);
    EXPECT_EQ(LuaHelper::DataOfInt64String("FFFFFFFFFFFFFFFE", 1, 64), -2);
    EXPECT_THROW(LuaHelper::DataOfInt64String("x", 1, 4), FormatError);
    EXPECT_THROW(LuaHelper::DataOfInt64String("10000000000000000", 1, 4), OverflowError);
    EXPECT_EQ(LuaHelper::StringToHex("abc"), "616263");
    EXPECT_NE(LuaHelper::GenerateShortGuidString(), LuaHelper::GenerateShortGuidString());
    EXPECT_THROW(LuaHelper::RectTransform_SetSizeDelta(SceneObject::Create("x").transform(), 1, 2), MissingObject);
}

}  // namespace
}  // namespace client
