// Colours and sprites of the sample windows, and short functions that create and place widgets.
//
//     Transform& window = Panel(screen, {40, 40, 300, 200});     // from the parent's upper left corner
//     Words(window, {16, 12, 200, 24}, "Letters", 18);
//     PushButton(window, {180, 150, 100, 34}, "Send").onClick.Add([] { ... });
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "sample/scenes/Kit.h"

namespace sample {

struct Skin {
    static constexpr Color ink{0.11f, 0.13f, 0.19f, 0.96f}, slate{0.18f, 0.21f, 0.29f, 1}, line{0.31f, 0.35f, 0.45f, 1},
        gold{0.95f, 0.77f, 0.43f, 1}, paper{0.91f, 0.92f, 0.95f, 1}, mist{0.62f, 0.67f, 0.76f, 1},
        jade{0.36f, 0.74f, 0.6f, 1}, rose{0.87f, 0.42f, 0.42f, 1}, well{0.08f, 0.1f, 0.14f, 1};
    static Sprite& round();  // a white box with round corners, which can be stretched
    static Sprite& shade();  // the soft shadow of a box
    static Sprite& disc();
    static SpriteAtlas& signs();  // icons: "coin", "gem", "heart", then 8 frames of a turning star
};

// Creates a canvas with a design size of 960 x 600 that covers the screen and receives input. Creates the event system
// if there is none.
Transform& Screen(const std::string& name = "Screen");

RectTransform& Lay(Graphic& graphic, const Rect& place);
UIImage& Box(Transform& parent, const Rect& place, const Color& color, Sprite* sprite = &Skin::round());
Transform& Panel(Transform& parent, const Rect& place, const std::string& title = {});  // a box with a shadow
RectTransform& Board(Transform& screen);  // an area of 960 x 600 in the middle of a blue screen, for panels
Text& Words(Transform& parent, const Rect& place, const std::string& text, int size = 15,
            const Color& color = Skin::paper, TextAnchor alignment = TextAnchor::MiddleLeft);
TextMeshGraphic& RichWords(Transform& parent, const Rect& place, const std::string& text, float size = 15);
Button& PushButton(Transform& parent, const Rect& place, const std::string& text, const Color& color = Skin::gold);

}  // namespace sample
