// How far a finger may move during a tap. Depends on the screen's resolution, since fingers are imprecise and a phone's
// pixels are small.
//
//     if (Distance(start, now) > TapDistance()) isDrag = true;
#pragma once

namespace engine {

float TapDistance();  // pixels

}  // namespace engine
