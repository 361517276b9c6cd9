#include "engine/core/Naming.h"

#include "engine/core/Errors.h"

namespace engine {
namespace {

std::set<std::string>& tags() {
    static auto* tags = new std::set<std::string>{"Untagged", "MainCamera", "Player"};
    return *tags;
}

std::array<std::string, Layers::count>& layers() {
    static auto* layers = new std::array<std::string, Layers::count>{"Default"};
    return *layers;
}

}  // namespace

void Tags::Declare(std::initializer_list<std::string> declared) {
    tags().insert(declared);
}

void Tags::Check(const std::string& tag) {
    if (!tags().contains(tag)) throw BadArgument(fmt::format("tag \"{}\" was never declared", tag));
}

void Layers::Declare(std::initializer_list<std::pair<int, std::string>> declared) {
    for (auto& [number, name] : declared) layers().at(size_t(number)) = name;
}

int Layers::Number(std::string_view name) {
    if (name.empty()) return -1;
    auto found = std::find(layers().begin(), layers().end(), name);
    return found == layers().end() ? -1 : int(found - layers().begin());
}

const std::string& Layers::Name(int layer) {
    return layers().at(size_t(layer));
}

}  // namespace engine
