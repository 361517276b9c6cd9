// Until somebody's body stands, nothing tells of him: no name, no shadow.
#pragma once

namespace client {

class Creature;

bool IsBodyOnItsWay(const Creature& creature);

}  // namespace client
