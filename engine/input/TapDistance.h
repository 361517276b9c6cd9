// How far a finger may drift on the glass and still tap: fingers are soft, and a phone's pixels are small.
//
//     if (Distance(start, now) > TapDistance()) isDrag = true;
#pragma once

namespace engine {

float TapDistance();  // pixels

}  // namespace engine
