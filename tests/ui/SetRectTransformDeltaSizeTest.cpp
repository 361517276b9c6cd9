#include "client/ui/controls/SetRectTransformDeltaSize.h"

#include "client/ui/UITypes.h"
#include "engine/content/Template.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

TEST(SetRectTransformDeltaSize, ChildrenResizeWithTheirFrame) {
    TestWorld world;
    RegisterInterfaceTypes();
    RegisterUITypes();
    auto window = Template::FromJson(
        R"({"components": {"RectTransform": {"sizeDelta": [100, 50]}, "SetRectTransformDeltaSize": {"m_ResizeDataChildren": [
            {"resizeMode": 1, "rectTransform": "Border"}, {"resizeMode": 2, "rectTransform": "Picture"}, {"resizeMode": 0, "rectTransform": "Fixed", "resizeV2": [3, 1]}]}},
        "children": [{"name": "Border", "components": {"RectTransform": {"sizeDelta": [110, 54]}}}, {"name": "Picture", "components": {"RectTransform": {}}},
                     {"name": "Fixed", "components": {"RectTransform": {}}}]})");
    SceneObject& frame = Instantiate(*window);
    frame.GetComponent<SetRectTransformDeltaSize>()->SetDeltaSize(200, 100);
    EXPECT_EQ(RectTransform::Of(frame).sizeDelta(), Vec2(200, 100));
    EXPECT_EQ(RectTransform::Of(frame.transform().Find("Border")->sceneObject()).sizeDelta(), Vec2(210, 104));
    EXPECT_EQ(frame.transform().Find("Picture")->localScale(), Vec3(2, 2, 0));
    EXPECT_EQ(frame.transform().Find("Fixed")->localScale(), Vec3(6, 2, 0));
}

}  // namespace
}  // namespace client
