// Every component and field that templates of creatures, character previews and overhead displays may name must exist.
#include "client/actor/animation/FlowObject.h"
#include "client/figures/showcase/CSGUI3DShowCase.h"
#include "client/hud/HUDTypes.h"
#include "client/hud/world/HUD3DComponent2DTitle.h"
#include "engine/content/Template.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/figures/StageWorld.h"

namespace client {
namespace {

TEST(ContentNamesTest, TemplatesCanSetAllNamedFields) {
    StageWorld world;
    RegisterHUDTypes();
    constexpr std::pair<const char*, const char*> settings[] = {
        {"ActorSystem.ActorBehavior", R"("_currentBehaviorTree": null)"},
        {"CSGUI3DShowCase", R"("m_eff3DCamera": "Eye")"},
        {"EntityBuffManager", ""},
        {"FlowObject", R"("TargetTransform": "Eye")"},
        {"SkillEditor.SkillEditorPlayerProxy", ""},
    };
    std::string children;
    for (const auto& [component, fields] : settings)
        children += fmt::format(R"({}{{"name": "{}", "components": {{"{}": {{{}}}}},
                                       "children": [{{"name": "Eye", "components": {{"Camera": {{}}}}}}]}})",
                                children.empty() ? "" : ", ", component, component, fields);
    Bundle* bundle = Bundle::Open(
        PackBundle("names.ab",
                   {{"All", "template", fmt::format(R"({{"children": [{}]}})", children)},
                    {"Titles", "data",
                     R"({"HUD3DComponent2DTitleAsset": {"m_TitleData": [{"rect": {"width": 200, "height": 50}}]}})",
                     "HUD3DComponent2DTitleAsset"}}),
        "names.ab");
    const SceneObject& all = bundle->Load<Template>("All")->root();
    const auto titles = bundle->Load<HUD3DComponent2DTitleAsset>("Titles");
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    EXPECT_EQ(all.transform().childCount(), std::ssize(settings));
    EXPECT_TRUE(all.GetComponentInChildren<FlowObject>(true)->TargetTransform);
    EXPECT_TRUE(all.GetComponentInChildren<CSGUI3DShowCase>(true)->m_eff3DCamera);
    EXPECT_EQ(titles->m_TitleData[0].rect.width, 200);
    bundle->Unload(UnloadAssets::Yes);
}

}  // namespace
}  // namespace client
