// A world with a canvas that covers a screen of 800 x 600 pixels, rendered off screen.
//
//     TestScreen screen;
//     UIImage& image = screen.Add<UIImage>("Icon", {100, 100, 50, 50});   // pixels from the lower left
//     screen.Frame();
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/UIImage.h"
#include "tests/engine/render/Stage.h"

namespace engine {

struct TestScreen : Picture {
    explicit TestScreen(int width = 800, int height = 600) : Picture(width, height) {
        InstallInterface(world);
        canvas = &SceneObject::Create("Canvas").AddComponent<Canvas>();
    }

    Canvas* canvas;

    // Adds an element, placed relative to the parent's lower left corner.
    template <class T>
    T& Add(const std::string& name, const Rect& place, Transform* parent = nullptr) {
        T& added = SceneObject::Create(name, parent ? parent : &canvas->transform()).AddComponent<T>();
        SetPlace(RectTransform::Of(added.sceneObject()), place);
        return added;
    }
    static void SetPlace(RectTransform& rect, const Rect& place) {
        rect.SetAnchors({}, {});
        rect.SetPivot({});
        rect.SetAnchoredPosition(place.min());
        rect.SetSizeDelta(place.size());
    }
};

}  // namespace engine
