// Buttons of any shape: the area consists of polygons, each on an object with a PolygonCollider.
//
//     button.polygon = {&valley, &lake};        // touches outside them reach what lies below
#pragma once

#include "client/Common.h"
#include "engine/physics/PolygonCollider.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/Button.h"

namespace client {

class UIPolygon : public UIImage {
public:
    bool IsOverlapPoint = false;  // whether the last touch was inside

    PolygonCollider* polygon();
    bool IsRaycastLocationValid(const Vec2& screenPoint, Camera* eventCamera) override;
    BOOST_DESCRIBE_CLASS(UIPolygon, (UIImage), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override { mesh.Clear(); }

private:
    Ref<PolygonCollider> _polygon;
};

class UIPolygonButton : public Button {
public:
    std::vector<Ref<UIPolygon>> polygon;
    void OnPointerClick(PointerEventData& event) override;
    BOOST_DESCRIBE_CLASS(UIPolygonButton, (Button), (polygon), (), ())
};

}  // namespace client
