// The controls behind one drawer's calls. They are real ones and stay from frame to frame: the fifth call finds what
// the fifth call left. What a scroll view doesn't show isn't made.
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
        std::string given;  // the field's text when it was left
        Vec2 pushed;        // how far the scroll view was then
    };

    explicit ImmediatePanel(const std::string& name);
    ~ImmediatePanel();

    void Begin();
    void End();
    // The next call's control; none where nobody could see it.
    Item* Next(Kind kind, const std::string& text, const ImmediatePlace& place);

    void Zoom(float times);
    void Space(float pixels);
    void BeginRow();
    void EndRow();
    Vec2 BeginView(const Vec2& position, const ImmediatePlace& place);
    void EndView();

private:
    // Where calls are laid out at the moment: the panel, or the content of a scroll view. Down from the upper left.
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
    bool reorder_ = false;  // somebody new stands between the old ones
};

}  // namespace engine
