// Factors from the units of the skill tables, centimetres and milliseconds, to metres and seconds.
#pragma once

namespace client {

constexpr float TOMETER = 0.01f, TOSEC = 0.001f;

}  // namespace client
