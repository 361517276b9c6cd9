// A picture loaded from a file, a letter that burns away, badges with the number of news, and a tooltip that finds room
// beside its coin.
#include <filesystem>

#include "client/gui/GUITypes.h"
#include "client/gui/blur/CSGUIRenderTextureBurn.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "client/gui/layout/CSGUIAutoLayout.h"
#include "client/gui/widgets/CSGUIRedDot.h"
#include "client/ui/UITypes.h"
#include "engine/ui/events/EventSystem.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

RawImage& Picture(Transform& panel, const char* name) {
    RawImage& picture = SceneObject::Create(name, &panel).AddComponent<RawImage>();
    Lay(picture, {16, 56, 268, 200});
    return picture;
}

void MakeFile(Transform& panel) {
    auto& loader = Picture(panel, "File").sceneObject().AddComponent<CSGUIRawImageLoader>();
    const std::string file = "file://" + std::filesystem::absolute("sample/village.jpg").string();
    EachFrame(panel.sceneObject(), [&loader, file, turn = 0](float time) mutable {
        if (time < float(turn) * 4) return;
        ++turn;
        loader.LoadTexture(client::PathType::absoluteURL, file, "", 0, 1);
    });
}

void MakeBurning(Transform& panel) {
    RawImage& letter = Picture(panel, "Letter");
    letter.SetTexture(&Checks());
    auto& burn = letter.sceneObject().AddComponent<CSGUIRenderTextureBurn>(
        [](CSGUIRenderTextureBurn& made) { made.m_SrcMaterial = Paint("Interface/Burn"); });
    EachFrame(panel.sceneObject(), [&burn](float time) { burn.m_BurnAmount = 0.5f - 0.5f * std::cos(time * 0.8f); });
}

void MakeNews(Transform& panel) {
    std::vector<CSGUIRedDot*> dots;
    for (const char* name : {"Mail", "Tasks", "Friends"}) {
        UIImage& row = Box(panel, {20, 60 + float(dots.size()) * 64, 248, 52}, Skin::slate);
        Words(row.transform(), {18, 0, 180, 52}, name, 17);
        UIImage& disc = Box(row.transform(), {236, -8, 28, 28}, Skin::rose, &Skin::disc());
        Text& number = Words(disc.transform(), {0, 0, 28, 28}, "", 14, Skin::paper, TextAnchor::MiddleCenter);
        dots.push_back(&disc.sceneObject().AddComponent<CSGUIRedDot>([&](CSGUIRedDot& made) {
            made.redDotType = RedDotType::Number;
            made.image = &disc;
            made.numLabel = &number;
        }));
        dots.back()->SetVisible(false, true);
    }
    EachFrame(panel.sceneObject(), [dots, turn = 0](float time) mutable {
        if (time < float(turn) * 0.8f) return;
        ++turn;
        for (size_t i = 0; i < dots.size(); ++i) dots[i]->SetRedDotNum(turn * int(i + 1) % 7);
    });
}

void MakeNote(Transform& stage) {
    UIImage& coin = Box(stage, {0, 0, 56, 56}, Color::white, Skin::signs().GetSprite("coin"));
    coin.rectTransform().SetPivot({0.5f, 0.5f});
    Transform& note = Box(stage, {0, 0, 230, 96}, Skin::ink).transform();
    Words(note, {18, 10, 200, 30}, "A coin", 18, Skin::gold);
    Words(note, {18, 44, 200, 40}, "Old, and warm to the touch.", 14, Skin::mist);
    auto& layout = stage.sceneObject().AddComponent<CSGUIAutoLayout>([&](CSGUIAutoLayout& made) {
        made.self_transform = &RectTransform::Of(note.sceneObject());
        made.self_transform->SetPivot({0.5f, 0.5f});
        made.IsShowLinkPanel = false;
        made.IconWidth = made.IconHeight = 72;
    });
    EachFrame(stage.sceneObject(), [&](float time) {
        coin.rectTransform().SetAnchoredPosition(
            {480 - 430 * std::cos(time * 0.6f), -480 + 50 * std::sin(time * 1.7f)});
        const Vec2 place = ScreenPlace::Of(coin.transform().position(), nullptr);
        layout.AutoLayoutByPosition({place.x, place.y, 0});
    });
}

void Build() {
    RegisterUITypes();
    RegisterGUITypes();
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = Screen();
    RectTransform& stage = Board(screen);
    MakeFile(Panel(stage, {18, 18, 300, 274}, "Out of a file"));
    MakeBurning(Panel(stage, {330, 18, 300, 274}, "A letter burns"));
    MakeNews(Panel(stage, {642, 18, 300, 274}, "News"));
    MakeNote(stage);
}

}  // namespace

void AddPaperScene() {
    SampleScenes::Add("paper", "A picture out of a file, a letter that burns, news, a note that finds room", Build);
}

}  // namespace sample
