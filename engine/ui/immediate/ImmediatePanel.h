// Creates and keeps the UI controls for one debug panel (ImmediateDrawer), which requests them by function calls in
// every frame. The fifth call of a frame gets the control that the fifth call of the last frame has used. Controls that
// a scroll view doesn't show aren't created.
#pragma once

#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/immediate/ImmediateDrawer.h"
#include "engine/ui/text/Text.h"

namespace engine {

class ImmediatePanel {
public:
    enum Kind { None, Label, Box, Button, Toggle, Field, Picture, View };
    struct Item {
        Kind kind = None;
        Ref<Graphic> back;
        Ref<Text> words;
        Ref<engine::Button> button;
        Ref<InputField> field;
        Ref<ScrollRect> scroll;
        Ref<Graphic> tick;
        bool clicked = false;
        std::string given;  // for a text field: the text that its call returned in the last frame
        Vec2 pushed;        // for a scroll view: the position that its call returned in the last frame
    };

    explicit ImmediatePanel(const std::string& name);
    ~ImmediatePanel();

    void Begin();
    void End();
    // Returns the control for the `ImmediateDrawer` call that is being executed, or null if the control wouldn't be
    // visible.
    Item* Next(Kind kind, const std::string& text, const ImmediatePlace& place);

    void Zoom(float times);
    void Space(float pixels);
    void BeginRow();
    void EndRow();
    Vec2 BeginView(const Vec2& position, const ImmediatePlace& place);
    void EndView();

private:
    // Where controls are placed at the moment: in the panel, or in the content of a scroll view. Coordinates go down
    // from the upper left corner.
    struct Area {
        RectTransform* inside;
        Rect seen;
        Vec2 next, extent;
        float rowHeight = 0;
        bool inRow = false;
        Item* view = nullptr;
    };
    Rect Lay(const Vec2& size, const std::optional<Vec2>& at);
    void Make(Item& item, Kind kind);
    void Drop(Item& item);

    Ref<RectTransform> root_;
    std::vector<std::unique_ptr<Item>> items_;
    size_t used_ = 0;
    std::vector<Area> areas_;
    // A new control was created, so the following ones must be moved behind it in the drawing order.
    bool reorder_ = false;
};

}  // namespace engine
