// The tags and layers that a game declares once at start-up.
//
//     Tags::Declare({"Player", "MainCamera"});
//     Layers::Declare({{7, "WALL"}, {9, "NavMeshLayer"}});
//     int walls = 1 << Layers::Number("WALL");
#pragma once

#include "engine/Common.h"

namespace engine {

class Tags {
public:
    static void Declare(std::initializer_list<std::string> tags);
    static void Check(const std::string& tag);  // throws if the tag wasn't declared
};

class Layers {
public:
    static constexpr int count = 32;
    static void Declare(std::initializer_list<std::pair<int, std::string>> layers);
    static int Number(std::string_view name);  // the layer's number, or -1 if no layer has this name
    static const std::string& Name(int layer);
};

}  // namespace engine
