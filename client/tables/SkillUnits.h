// Skill tables count in centimetres and milliseconds.
#pragma once

namespace client {

constexpr float TOMETER = 0.01f, TOSEC = 0.001f;

}  // namespace client
