// A graphic that shows nothing and only catches touches.
#pragma once

#include "client/Common.h"
#include "engine/ui/Graphic.h"

namespace client {

class CSGUIRect : public Graphic {
public:
    BOOST_DESCRIBE_CLASS(CSGUIRect, (Graphic), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override { mesh.Clear(); }
};
class ImageEmpty : public CSGUIRect {
    BOOST_DESCRIBE_CLASS(ImageEmpty, (CSGUIRect), (), (), ())
};

}  // namespace client
