// Divides the ground into cells, and lists and draws the visibility spheres of the open scene that overlap each cell.
//
//     grid.CellSize = 16;
//     grid.Fetch();                     // fills grid.RectList; lines lead from each cell to its objects
#pragma once

#include "client/Common.h"
#include "client/entity/hits/EasyCollider2D.h"
#include "engine/core/Component.h"

namespace client {

struct SEVisibleRect : EasyCollider2D::Rectangle {
    int index = 0;
    std::vector<std::string> Childrens;
};

class SEVisibleGrid : public Component {
public:
    int Row = 4, Column = 4;
    int CellSize = 1;  // metres
    std::vector<SEVisibleRect> RectList;

    void Fetch();
    void Update() override;

    BOOST_DESCRIBE_CLASS(SEVisibleGrid, (Component), (Row, Column, CellSize, Fetch), (), ())
};

}  // namespace client
