// The window in which players prove their name. Its page says when it is done: "0" ends the game, "2" closes it.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class GameQuarrin_ShiMingWin : public Component {
public:
    void Start() override;
    BOOST_DESCRIBE_CLASS(GameQuarrin_ShiMingWin, (Component), (), (), ())
};

}  // namespace client
