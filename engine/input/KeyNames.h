// The names that keys have in files. Only needed to describe classes with a field of type KeyCode; it is separate from
// KeyCode.h, since that is included by half of the client.
#pragma once

#include "engine/core/Describe.h"
#include "engine/input/KeyCode.h"

namespace engine {

BOOST_DESCRIBE_ENUM(KeyCode, None, Backspace, Tab, Clear, Return, Pause, Escape, Space, Quote, Comma, Minus, Period,
                    Slash, Alpha0, Alpha1, Alpha2, Alpha3, Alpha4, Alpha5, Alpha6, Alpha7, Alpha8, Alpha9, Semicolon,
                    Equals, LeftBracket, Backslash, RightBracket, BackQuote, A, B, C, D, E, F, G, H, I, J, K, L, M, N,
                    O, P, Q, R, S, T, U, V, W, X, Y, Z, Delete, Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5,
                    Keypad6, Keypad7, Keypad8, Keypad9, KeypadPeriod, KeypadDivide, KeypadMultiply, KeypadMinus,
                    KeypadPlus, KeypadEnter, KeypadEquals, UpArrow, DownArrow, RightArrow, LeftArrow, Insert, Home, End,
                    PageUp, PageDown, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, F13, F14, F15, Numlock,
                    CapsLock, ScrollLock, RightShift, LeftShift, RightControl, LeftControl, RightAlt, LeftAlt, Menu,
                    Mouse0, Mouse1, Mouse2, Mouse3, Mouse4, Mouse5, Mouse6)

}  // namespace engine
