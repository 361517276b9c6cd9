// Developer panels that are written as calls, drawn anew in every frame:
//
//     class Nodes : public ImmediateDrawer {
//         void OnGUI() override { if (Button("Hide")) SetEnabled(false); }
//     };
//
// So far they are called once a frame and draw nothing: what counts time there runs, buttons are never pressed.
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Shapes.h"

namespace engine {

class ImmediateDrawer : public Component {
public:
    virtual void OnGUI() = 0;

    void OnEnable() override;
    void OnDisable() override;
    static void RunAll();

    BOOST_DESCRIBE_CLASS(ImmediateDrawer, (Component), (), (), ())

protected:
    static void Label(const std::string& text) {}
    static void Box(const Rect& place, const std::string& text) {}
    static void Space(float pixels) {}
    static bool Button(const std::string& text) { return false; }
    static bool Toggle(bool on, const std::string& text) { return on; }
    static Vec2 BeginScrollView(const Vec2& position) { return position; }
    static void EndScrollView() {}
};

}  // namespace engine
