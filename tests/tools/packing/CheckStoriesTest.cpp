// Mistakes in cut-scenes and maps, and what a small game needn't contain.
#include "client/assets/patch/AssetBundleInfo.h"
#include "tests/tools/packing/AuthorsTest.h"

namespace packing {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

struct CheckStoriesTest : AuthorsTest {
    // Returns the message for a cut-scene whose only track, "Hero", has these clips.
    std::string ComplaintOf(const std::string& clips) {
        Source("a.ab/tale.data.json", R"({"engine.CutScene": {"duration": 9, "tracks": [
            {"TimeTrack.TimeMachineTrack": {"name": "Hero", "clips": [)" +
                                          clips + "]}}]}}");
        return Complaint();
    }
};

TEST_F(CheckStoriesTest, MistakesInCutScenesAreReportedWithTheirPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"duration": 1, "asset": {"SoundClip": {}}})", "none"},
        {R"({"asset": {"SoundClip": {}}})", "a clip without a duration is never played, at line 2"},
        {R"({"duration": 1, "asset": {"TimeMachineClip": {"action": "JumpToMarker", "jumpToMark": "figth"}}},
            {"asset": {"TimeMachineClip": {"markerLabel": "fight"}}})",
         "there is no marker \"figth\", at line 2"},
        {R"({"duration": 1, "asset": {"FindGameObjectToTrackBindingClip": {"template": {"setToTrackName": "Heor"}}}})",
         "there is no track \"Heor\""},
        {R"({"duration": 1, "asset": {"GetRelatedObjectClip": {"template": {"variableKeys": ["Body"]}}}})",
         "there is no part of a creature \"Body\""},
        {R"({"duration": 1, "asset": {"InvokeLuaMethodClip": {"template": {"args": [{"type": 9, "value": "one"}]}}}})",
         "\"one\" is not an argument of type 9"},
        {R"({"duration": 1, "asset": {"ReflectionComponentClip": {"template":
            {"componentName": "Director", "methodName": "SetTime", "parameters": ["3"]}}}})",
         "none"},
        {R"({"duration": 1, "asset": {"ReflectionComponentClip": {"template":
            {"componentName": "Director", "methodName": "SetTime"}}}})",
         "Director has no operation \"SetTime\" with 0 parameters"},
    };
    for (const auto& [clips, complaint] : cases) EXPECT_THAT(ComplaintOf(clips), HasSubstr(complaint)) << clips;
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(CheckStoriesTest, ClipAfterTheEndOfItsCutSceneGivesAWarning) {
    EXPECT_EQ(ComplaintOf(R"({"start": 9.5, "duration": 1, "asset": {"SoundClip": {}}})"), "none");
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("a clip starts at 9.5 s, but the cut-scene ends at 9 s")));
    ComplaintOf(
        R"({"start": 9.5, "duration": 1, "asset": {"InvokeLuaMethodClip": {"template": {"isMustExecute": true}}}})");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(CheckStoriesTest, CutSceneVariablesWithoutTheirComponentGiveAWarning) {
    Source("a.ab/film.data.json", R"({"engine.CutScene": {"tracks": [{"CreatureCommonTrack": {"bindingVariable": "hero",
        "clips": [{"duration": 1, "asset": {"CreateActorClip": {"template": {"creatureVariable": "hero"}}}}]}}]}})");
    Source("a.ab/x.template.json", R"({"name": "Tale", "components": {"Director": {"asset": "film"}}})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("\"Tale\" has no TimelineVariables")));
    Source("a.ab/x.template.json", R"({"components": {"TimelineVariables": {}}, "children": [
        {"components": {"Director": {"asset": "film"}}}]})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(CheckStoriesTest, MapWithoutAnObjectTaggedMapResInfoNodeIsReported) {
    Source("scenemap/town/config.ab/config.mapconfig.json", R"({"name": "Town", "assetBundleName": "map/town.ab"})");
    Source("map/town.ab/Town.scene.json", R"({"objects": [{"components": {"MapResInfo": {}}}]})");
    EXPECT_THAT(Complaint(), HasSubstr("map/town.ab/Town.scene.json: no object has the tag \"MapResInfoNode\""));
    Source("map/town.ab/Info.template.json", R"({"tag": "MapResInfoNode", "components": {"MapResInfo": {}}})");
    Source("map/town.ab/Town.scene.json", R"({"objects": [{"template": "Info"}]})");
    EXPECT_EQ(Complaint(), "none");
}

// A game whose maps all have no camera may create it in another way.
TEST_F(CheckStoriesTest, MapWithoutACameraGivesAWarningIfOtherMapsHaveOne) {
    for (const char* map : {"Town", "Moor"}) {
        Source(fmt::format("scenemap/{}/config.ab/config.mapconfig.json", map),
               fmt::format(R"({{"name": "{0}", "assetBundleName": "{0}.ab"}})", map));
        Source(fmt::format("{0}.ab/{0}.scene.json", map),
               R"({"objects": [{"tag": "MapResInfoNode", "components": {"MapResInfo": {}}}]})");
    }
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    Source("Town.ab/Town.scene.json", R"({"objects": [{"components": {"CineMapCamera": {}}},
        {"tag": "MapResInfoNode", "components": {"MapResInfo": {}}}]})");
    EXPECT_EQ(Complaint(), "none");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("Moor.ab/Moor.scene.json: players won't see this map")));
}

TEST_F(CheckStoriesTest, TeleportsThatBeginOrEndWhereNobodyCanWalkGiveAWarning) {
    Source("yard.ab/Yard.scene.json", R"({"objects": [{"layer": "NavMeshLayer", "position": [10, 0, 10],
        "components": {"BoxCollider": {"size": [20, 1, 20]}}}]})");
    Source("scenemap/1/scene_data.ab/scene_data.scenedata.json", R"({"sceneName": "Yard"})");
    Source("config/rawdata/sceneconfig.json", R"([{"id": 1, "scenedataname": 1}])");
    const std::pair<const char*, const char*> cases[] = {
        {R"("posType": 2, "posx": 21, "posy": 5, "toPosx": 5, "toPosy": 5)", ""},
        {R"("posType": 2, "posx": 25, "posy": 5, "toPosx": 5, "toPosy": 5)", "the row 7 begins at 25, 5 on the map 1"},
        {R"("posType": 2, "posx": 5, "posy": 5, "toPosx": 5, "toPosy": 30)", "the row 7 leads to 5, 30 on the map 1"},
        {R"("posx": 25)", ""},  // started by a script, and the server decides where it ends
    };
    for (const auto& [places, complaint] : cases) {
        Source("config/rawdata/teleportconfig.json",
               fmt::format(R"([{{"id": 7, "fromSceneid": 1, "toSceneid": 1, {}}}])", places));
        EXPECT_EQ(Complaint(), "none");
        const std::vector<std::string> complaints = world.TakeComplaints();
        EXPECT_EQ(complaints.size(), *complaint ? 1u : 0u) << places;
        for (const std::string& each : complaints) EXPECT_THAT(each, HasSubstr(complaint));
    }
}

TEST_F(CheckStoriesTest, MissingTemplateIsReportedBeforeItsParts) {
    Source("a.ab/x.template.json",
           R"({"template": "@b.ab:Frame", "components": {"SliderWithText": {"_slider": "Bar"}}})");
    EXPECT_THAT(Complaint(), HasSubstr("there is no engine.Template \"@b.ab:Frame\""));
}

TEST_F(CheckStoriesTest, BundlesThatTheClientOpensAreAlwaysPacked) {
    Source("base/main.lua", "function Main() end");
    EXPECT_EQ(Complaint(), "none");
    const auto list = client::AssetBundleInfoList::Read(ReadFile(folder / "out/assetbundleServerInfo.bytes"), "list");
    for (const char* each : {"binary.ab", "config.ab", "data.ab", "actions.ab", "behavior.ab", "ballistics.ab"})
        EXPECT_TRUE(list.Find(each)) << each;
}

}  // namespace
}  // namespace packing
