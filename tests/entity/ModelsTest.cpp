#include "client/entity/models/ActorModelModel.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/models/PetModel.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/net/AttributeStructs.h"
#include "client/script/PlinthConfigLookup.h"
#include "engine/files/Files.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

struct ModelsTest : testing::Test {
    EntityTestWorld world;

    ModelsTest() {
        world.scripts.Run(R"(
            asked = {}
            answers = {[0] = {}, [1] = {}, [2] = {[7] = {"Haste", "Runs faster"}}, [3] = {[1] = {5, 50, 6, 60}}, [4] = {[1] = 9}}
            function Answer(kind, key, model)
                local question = kind .. " " .. key
                asked[question] = (asked[question] or 0) + 1
                if kind == 5 then return "pet " .. key end
                return answers[kind][key]
            end)");
        PlinthConfigLookup::SetConfigSource(world.scripts.Function("Answer"));
    }
    ~ModelsTest() override { PlinthConfigLookup::SetConfigSource({}); }
    int TimesAsked(const std::string& question) { return world.scripts.Table("asked").Get<int>(question); }
    template <class Row>
    static Row& Add(int id) {
        Row row;
        row.id = id;
        return *TableOf<Row>().Add(std::move(row));
    }
};

}  // namespace

TEST_F(ModelsTest, ScriptAnswersAreCachedByTheRulesOfTheirTable) {
    EXPECT_EQ(CommonConfigModel::GetMountLookup(3), nullptr);
    EXPECT_EQ(CommonConfigModel::GetMountLookup(3), nullptr);
    EXPECT_EQ(TimesAsked("1 3"), 1);
    EXPECT_EQ(CommonConfigModel::GetItemLookup(12), nullptr);
    world.scripts.Run("answers[0][12] = {5, 2, 3, 4, 'axe'}");
    EXPECT_EQ(CommonConfigModel::GetItemLookup(12)->name, "axe");
    CommonConfigModel::GetItemLookup(12);
    EXPECT_EQ(TimesAsked("0 12"), 2);
    EXPECT_EQ(CommonConfigModel::GetPetShowName(1, 7), "pet 1");
    EXPECT_EQ(CommonConfigModel::GetPetShowName(2, 7), "pet 1");

    int item = 0;
    EXPECT_TRUE(CommonConfigModel::GetDropAwardItemId(1, 6, item));
    EXPECT_EQ(item, 60);
    EXPECT_TRUE(CommonConfigModel::GetDropAwardItemId(1, 7, item));
    EXPECT_EQ(item, 0);
    EXPECT_FALSE(CommonConfigModel::GetDropAwardItemId(2, 7, item));
    EXPECT_EQ(item, 7);
    EXPECT_EQ(CommonConfigModel::GetDropMoneyColor(1), 9);
}

TEST_F(ModelsTest, CachedNamesFollowTheLanguage) {
    TableOf<buffconfig>().CreateData(0);
    Add<buffconfig>(7);
    world.scripts.Run("answers[0][15] = {5, 2, 3, 4, 'bow'}");
    // Drops keep such a pointer, so it must stay valid when the language changes.
    const itemlookup* bow = CommonConfigModel::GetItemLookup(15);
    EXPECT_EQ(CommonConfigModel::GetPetShowName(1, 8), "pet 1");
    EXPECT_EQ(BufferModel::Instance().GetBuffer(7)->name, "Haste");
    world.scripts.Run(R"(function Antwort(kind, key)
        return ({[0] = {5, 2, 3, 4, "Bogen"}, [2] = {"Eile", "Ist schneller"}, [5] = "Tier " .. key})[kind]
    end)");
    PlinthConfigLookup::SetConfigSource(world.scripts.Function("Antwort"));
    EXPECT_EQ(CommonConfigModel::GetItemLookup(15), bow);
    EXPECT_EQ(bow->name, "Bogen");
    EXPECT_EQ(CommonConfigModel::GetPetShowName(1, 8), "Tier 1");
    EXPECT_EQ(BufferModel::Instance().GetBuffer(7)->name, "Eile");
}

TEST_F(ModelsTest, DropsAndPetsWithoutARowUseTheDefault) {
    TableOf<dropobject_outfit_config>().CreateData(0);
    TableOf<dropobject_outfit_lookup>().CreateData(0);
    Add<dropobject_outfit_lookup>(3).outfitIds = std::vector<int>{10, 11};
    auto& usual = Add<dropobject_outfit_config>(-256);
    auto& green = Add<dropobject_outfit_config>(11);
    EXPECT_EQ(CommonConfigModel::GetDropOutfitConfig(3, 1), &green);
    for (auto [type, color] : {std::pair(3, -1), {3, 2}, {4, 0}})
        EXPECT_EQ(CommonConfigModel::GetDropOutfitConfig(type, color), &usual) << type << " " << color;

    TableOf<petaiconfig>().CreateData(0);
    TableOf<pet_common_config>().CreateData(0);
    auto& brave = Add<petaiconfig>(1);
    Add<petaiconfig>(-5);
    EXPECT_EQ(PetModel::Instance().GetAIConfig(8, 1), &brave);
    EXPECT_THAT(PetModel::Instance().GetPetAIConfigList(), testing::ElementsAre(&brave));
    EXPECT_EQ(PetModel::GetAIHealRatio(), 0);
}

TEST_F(ModelsTest, PathsAreReadOnceTheirFileExists) {
    ScratchFolder folder;
    GamePath::writablePath = folder.path().string();
    DataLoader::loadFromBundle = false;
    EXPECT_EQ(CommonConfigModel::GetPath(4), nullptr);
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    PathInfomation::Paths paths;
    paths[4].id = 4;
    paths[4].distance = 12;
    PathInfomation::SaveToFile((folder / PathInfomation::cDataPath).string(), paths);
    ASSERT_NE(CommonConfigModel::GetPath(4), nullptr);
    EXPECT_EQ(CommonConfigModel::GetPath(4)->distance, 12);
    EXPECT_EQ(CommonConfigModel::GetPath(5), nullptr);
    DataLoader::loadFromBundle = true;
}

TEST_F(ModelsTest, ScriptsCanWriteBuffRows) {
    TableOf<buffconfig>().CreateData(0);
    TableOf<buff_effect_extra_prop>().CreateData(0);
    BufferModel& buffs = BufferModel::Instance();
    buffs.StartupApplication();
    EXPECT_EQ(buffs.buffEffect2AbnormalClearFlag(), ~0u);
    auto write = PlinthConfigLookup::CreateConfigFromJson;
    write(R"({"id": 1, "abnormalFlag": 1, "attachEffectWithLayer": true})", "buff_effect_extra_prop");
    write(R"({"id": 2, "abnormalFlag": 4})", "buff_effect_extra_prop");
    EXPECT_EQ(buffs.buffEffect2AbnormalClearFlag(), ~5u);
    EXPECT_TRUE(otherPlayerbufferStruct::attachEffectWithLayer(1));
    EXPECT_FALSE(otherPlayerbufferStruct::attachEffectWithLayer(3));

    write(R"({"id": 7, "groupId": 2})", "buffconfig");
    const buffconfig* haste = buffs.GetBuffer(7);
    ASSERT_TRUE(haste);
    EXPECT_EQ(haste->name, "Haste");
    write(R"({"id": 7, "groupId": 3})", "buffconfig");
    EXPECT_EQ(haste->groupId, 3) << "holders of the row must see the change";
    EXPECT_EQ(buffs.GetBuffer(7)->name, "Haste");
}

}  // namespace client
