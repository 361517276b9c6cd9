// The window for the real-name verification of players. Its web page reports the result: "0" quits the game, "2" closes
// the window.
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
