#include "client/chat/ui/ChatYuLan.h"

#include "client/chat/ChatTypes.h"
#include "client/chat/service/ChatText.h"
#include "client/ui/UITypes.h"
#include "engine/content/Template.h"
#include "engine/platform/Platform.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

TEST(ChatYuLan, EmoticonPreviewShowsWhileTyping) {
    TestScreen screen;
    RegisterRenderTypes();
    RegisterInterfaceTypes();
    RegisterUITypes();
    RegisterChatTypes();
    ChatText::RegisterChatBiaoQingReplace({"#ha", ""}, {"12", "13"});
    const auto chat = Template::FromJson(R"({"components": {"RectTransform": {}}, "children": [
        {"name": "Field", "components": {"InputField": {}}},
        {"name": "Shown", "components": {"TextMeshProOspreyChatBox": {}}},
        {"name": "Preview", "components": {"RectTransform": {}, "ChatYuLan": {"InputField": "../Field", "ChatField": "../Shown",
            "OnChangeEvent": {"calls": [{"target": ".", "operation": "ChangeFunction"}]}}}},
        {"name": "Panel", "components": {"RectTransform": {}, "CSGUIChatBiaoQing": {"InputField": "../Field"}},
            "children": [{"name": "#ha", "components": {"Image": {}, "Button": {"onClick": {"calls": [
                {"target": "..", "operation": "EmotClick", "argument": {"object": "."}}]}}}}]}]})");
    SceneObject& window = Instantiate(*chat, {.parent = &screen.canvas->transform()});
    Platform::kind = PlatformKind::Android;
    screen.world.Frame(0.05f);
    auto& field = *window.GetComponentInChildren<InputField>();
    auto& shown = *window.GetComponentInChildren<TextMeshProOspreyChatBox>(true);
    field.SetText("a #ha b #ha");
    const std::string picture = ChatText::ChatBiaoQingReplace.At("#ha");
    EXPECT_EQ(shown.text(), fmt::format("a {0} b {0}", picture));
    field.SetText("");
    EXPECT_FALSE(shown.sceneObject().activeSelf());

    field.SetText("hello");
    window.GetComponentInChildren<Button>()->onClick.Fire();
    EXPECT_EQ(field.text(), "hello#ha");
    EXPECT_EQ(field.caretPosition(), 3);
    Platform::kind = PlatformKind::WindowsPlayer;
    SceneObject& desktop = Instantiate(*chat, {.parent = &screen.canvas->transform()});
    screen.world.Frame(0.05f);
    EXPECT_FALSE(desktop.transform().Find("Preview")->sceneObject().activeSelf())
        << "on desktops the input field itself shows the emoticons";
}

}  // namespace
}  // namespace client
