/*
 * Checks the small stores for settings and shared values: JSON files, number conditions, keyed
 * arrays, Lua list files, typed shared data and animation clip pairs. Most tests write values,
 * read them back and compare both the exact text and the result. They also fix what a caller gets
 * for a missing key, a wrong type or a duplicate. UserDefault and SharedData are reached through
 * static access, so what a test stores there is not tied to a local object.
 */
#include <gmock/gmock.h>

#include "client/files/BriskJsonData.h"
#include "client/files/ConfigHolders.h"
#include "client/files/JsonConfig.h"
#include "client/files/LuaStringList.h"
#include "client/files/SharedData.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(JsonConfig, ValuesKeepTheirTypeAfterWritingAndReading) {
    ScratchFolder folder;
    std::string path = (folder / "a.json").string();
    JsonConfig config;
    EXPECT_FALSE(config.Write(path, 0)) << "there is nothing to write yet";
    config.SetInt("i", 5);
    config.SetFloat("f", 0.5f);
    config.SetDouble("whole", 1);
    config.SetString("s", "x");
    config.SetBool("b", true);
    config.SetBool("gone", true);
    config.RemoveKey("gone");
    EXPECT_TRUE(config.Write(path, 0));
    // The double 1 is written as 1.0 so that it is still a double after reading. Written as 1 it
    // would come back as an integer, and GetDouble would return the default, as it does for "i"
    // below.
    EXPECT_EQ(ReadTextFile(path), R"({"i":5,"f":0.5,"whole":1.0,"s":"x","b":true})");

    JsonConfig read;
    EXPECT_TRUE(read.Read(path, true));
    EXPECT_EQ(read.GetInt("i", -1), 5);
    EXPECT_EQ(read.GetString("i", ""), "5");
    EXPECT_EQ(read.GetDouble("i", -1), -1) << "an integer must not be read as a double";
    EXPECT_EQ(read.GetFloat("f", 0), 0.5f);
    EXPECT_EQ(read.GetDouble("whole", 0), 1);
    EXPECT_EQ(read.GetInt("s", -1), -1);
    EXPECT_TRUE(read.GetBool("b", false));
    EXPECT_EQ(read.GetStringArray("s"), std::nullopt);
}

TEST(JsonConfig, DamagedFilesAreLoggedAndDefaultsUsed) {
    TestWorld world;
    ScratchFolder folder;
    // The path and the damaged file must be in place before UserDefault first reads, or neither
    // the complaint nor the default would appear. The later Flush replaces the damaged text with
    // valid JSON.
    GamePath::writablePath = folder.path().string();
    WriteAtomically(folder / "userDefault.json", std::string_view("{\"LAST_STORY_ID\":"));
    EXPECT_EQ(UserDefault::Instance().GetInt(UserDefault::LAST_STORY_ID, 3), 3);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("userDefault.json")));
    UserDefault::Instance().SetInt(UserDefault::LAST_STORY_ID, 4);
    UserDefault::Instance().Flush();
    EXPECT_EQ(ReadTextFile(folder / "userDefault.json"), "{\"LAST_STORY_ID\":4}");
}

TEST(NumberOperation, EachOpCodeAcceptsTheRightNumbers) {
    struct Case {
        OpCode code;
        std::optional<int> value;
        int shift, input;
        bool matches;
    };
    // A missing value is not zero: eq fails for input 0 and neq succeeds. The shift count wraps at
    // 32, so 33 shifts 1 by one place and gives 2. For gt and ls the stored value stands on the
    // left, so gt with 5 and input 4 tests 5 > 4. An unknown code never matches, even when the
    // numbers are equal.
    for (Case c : std::initializer_list<Case>{{OpCode::any, {}, 0, 9, true},
                                              {OpCode::band, {}, 0, 9, true},
                                              {OpCode::band, 4, 0, 8, false},
                                              {OpCode::nband, {}, 0, 9, false},
                                              {OpCode::nband, 4, 0, 8, true},
                                              {OpCode::lshift, 2, 33, 1, true},
                                              {OpCode::rshift, -4, 1, -8, true},
                                              {OpCode::eq, {}, 0, 0, false},
                                              {OpCode::neq, {}, 0, 0, true},
                                              {OpCode::gt, 5, 0, 4, true},
                                              {OpCode::ls, 5, 0, 4, false},
                                              {OpCode(99), 5, 0, 5, false}}) {
        NumberOperation operation{c.value, {}, int(c.code), c.shift};
        EXPECT_EQ(operation.Eval(c.input), c.matches) << int(c.code) << " " << c.input;
    }
    // Unsigned input is compared with the second, unsigned value and shifted with zeros from the
    // left: 0xFFFFFFF8 becomes 0x7FFFFFFC. The signed case above keeps the sign, so -8 becomes -4.
    NumberOperation logical{{}, 0x7FFFFFFCu, int(OpCode::rshift), 1};
    EXPECT_TRUE(logical.Eval(0xFFFFFFF8u));
}

TEST(KilnJsonDictionaryArray, DuplicateIdsThrow) {
    struct Item {
        int id;
    };
    // The ids become the keys only when the dictionary is taken, so a duplicate goes unnoticed
    // until then.
    KilnJsonDictionaryArray<int, Item> good{{{2}, {1}}}, bad{{{2}, {2}}};
    EXPECT_EQ(good.TakeDictionary().At(1).id, 1);
    EXPECT_THROW(bad.TakeDictionary(), DuplicateKey);
}

TEST(LuaStringList, LuaListsAreWrittenSafelyAndReadBack) {
    ScratchFolder folder;
    std::string path = (folder / "lists.lua").string();
    LuaStringListTable table, read;
    table.Set({"Main", {"old"}});
    table.Set({"Shop", {"C"}});
    // Setting a name again replaces its list but keeps its place, so Main still comes before Shop
    // in the file.
    table.Set({"Main", {"A", "B"}});
    LuaStringList::WriteFile(path, table);
    EXPECT_EQ(ReadTextFile(path), "return {\n\t[\"Main\"] = {\"A\",\"B\",},\n\t[\"Shop\"] = {\"C\",},\n}\n");
    LuaStringList::ReadFile(path, read);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[0].name, "Main");
    EXPECT_THAT(read[0].windowNames, ElementsAre("A", "B"));

    // These texts hold quotes, a backslash, a line break and a comma, all of which have a meaning
    // in the file format. Without escaping they would end the string early, and running the file
    // below would execute os.exit.
    const std::string evil = "\"} os.exit(1) --\\\n,", name = "a\"] = os.exit(1) --";
    table = {}, read = {};
    table.Set({name, {evil, "小"}});
    LuaStringList::WriteFile(path, table);
    LuaStringList::ReadFile(path, read);
    EXPECT_EQ(read[0].name, name);
    EXPECT_THAT(read[0].windowNames, ElementsAre(evil, "小"));
    ScriptState scripts;
    // The file begins with return, so it is wrapped in a function that is called at once to get
    // its table.
    scripts.Run("lists = (function() " + ReadTextFile(path) + " end)()");
    EXPECT_EQ(scripts.Table("lists").Get<std::vector<std::string>>(name)[0], evil);

    LuaStringList other;
    // A line with an empty list is not taken over at all, so even its name is left out.
    other.FromFileString("\t[\"Empty\"] = {},");
    EXPECT_TRUE(other.name.empty() && other.windowNames.empty());
}

TEST(SharedData, SharedDataKeepsTypesApart) {
    // The same key 7 holds one value per type, and setting one leaves the others alone.
    SharedData::SetInt(7, 1);
    SharedData::SetFloat(7, 2.5f);
    SharedData::SetString(7, std::nullopt);
    EXPECT_EQ(SharedData::GetInt(7, 0), 1);
    EXPECT_EQ(SharedData::GetFloat(7, 0), 2.5f);
    EXPECT_EQ(SharedData::GetString(7, "x"), std::nullopt) << "a stored null must count as a value";
    EXPECT_EQ(SharedData::GetString(8, "x"), "x");
}

TEST(AnimationClipList, LaterClipPairsWinAndTheLookupIsCached) {
    Strong<Asset> a = MakeAsset<Asset>(), b = MakeAsset<Asset>(), c = MakeAsset<Asset>();
    AnimationClipList list;
    // The clips are read in pairs: a to b, then a to c, which replaces it. The last b has no
    // partner and is ignored, so the lookup has one entry. Clearing the list afterwards doesn't
    // change the lookup already built.
    list.m_AnimationClips = {a, b, a, c, b};
    EXPECT_EQ(list.animationClipLookup().at(a.get()), c);
    list.m_AnimationClips.clear();
    EXPECT_EQ(list.animationClipLookup().size(), 1u);
}

}  // namespace client
