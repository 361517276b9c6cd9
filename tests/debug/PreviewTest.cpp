// Small tools for content authors.
#include <gmock/gmock.h>

#include "client/debug/preview/LuaClientEditor.h"
#include "client/debug/preview/MMapViewer.h"
#include "client/debug/preview/ValidatorUtils.h"
#include "engine/core/Errors.h"
#include "engine/core/SceneObject.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Files.h"
#include "engine/files/Gzip.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

Bytes Grid(int width, int height, const std::vector<int16_t>& cells) {
    BinaryWriter records;
    for (int16_t each : cells) {
        records.Write<int32_t>(0);
        records.Write<int16_t>(each);
        records.Write<int64_t>(0);
    }
    const Bytes packed = PackZlib(records.bytes());
    BinaryWriter file;
    for (int each : {1, width, height, 0, int(packed.size())}) file.Write<int32_t>(each);
    for (int i = 0; i < 8; ++i) file.Write<int32_t>(0);
    file.WriteBytes(packed);
    return file.Take();
}

struct PreviewTest : testing::Test {
    ScriptWorld world;
    ~PreviewTest() override { world.world.TakeComplaints(); }
};

// Buttons of debug panels and scripts call these operations by their names.
TEST_F(PreviewTest, ToolOperationsAreRegisteredByName) {
    for (auto [type, operation, arguments] : {std::tuple{"BriskDebugTCP", "Inject", 1u},
                                              {"Debugger", "PrintString", 1u},
                                              {"Debugger", "SetVariable", 3u},
                                              {"Debugger", "GetVariable", 1u},
                                              {"MMapViewer", "LoadFromFile", 0u},
                                              {"MMapViewer", "LoadFromFile", 1u},
                                              {"ArtPreviewEntry", "InvokeLuaMethod", 1u},
                                              {"ArtPreviewEntry", "ModifyLoginLuaCfg", 0u},
                                              {"R4ODemoActor", "CreateMarker", 0u}}) {
        const Type* found = Type::Find(type);
        const Operation* known = found ? found->FindOperation(operation, size_t(arguments)) : nullptr;
        EXPECT_TRUE(known && known->call) << type << "." << operation;
    }
}

TEST_F(PreviewTest, GridFilesAreReadAndInvalidOnesRejected) {
    auto& viewer = SceneObject::Create("viewer").AddComponent<MMapViewer>();
    viewer.Read(Grid(2, 1, {0, 5}));
    EXPECT_THAT(viewer.cells(), ElementsAre(0, 5));
    EXPECT_THROW(viewer.Read(Grid(-1, 1, {})), FormatError);
    EXPECT_THROW(viewer.Read(Grid(100'000, 100'000, {1})), FormatError);
    EXPECT_THROW(viewer.Read(Grid(3, 1, {1})), Failure);
    EXPECT_THROW(viewer.Read(ByteView(Grid(2, 1, {0, 5})).first(30)), Failure);
    EXPECT_EQ(viewer.width(), 2);
}

TEST_F(PreviewTest, EditorToolsUseTheirOwnScriptState) {
    world.Start();
    WriteAtomically(world.folder / "tool.lua", std::string_view("answer = 42 return {}"));
    {
        LuaClientEditor tools;
        tools.Init(world.folder.path().string(), "require 'tool' double = answer * 2");
        const ScriptState::Using here(*tools.luaState());
        EXPECT_EQ(tools.luaState()->Table("_G").Get<int>("double"), 84);
    }
    EXPECT_EQ(world.Eval<bool>("answer == nil"), true);
    WriteAtomically(world.folder / "skills.lua", std::string_view("local options = ... or {} return {fire = 3}"));
    int fire = 0;
    LuaClientEditor::LoadLuaTableFromFile((world.folder / "skills.lua").string(),
                                          [&](const ScriptTable& table) { fire = table.Get<int>("fire"); });
    EXPECT_EQ(fire, 3);
}

}  // namespace
}  // namespace client
