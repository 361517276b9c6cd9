// The packer's command line. The packer turns a folder of content sources into the bundles that the client loads.
#include <cstdio>

#include "tools/packing/Packer.h"

int main(int count, char** arguments) {
    packing::Order order;
    std::vector<std::string> plain;
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        const bool hasValue = i + 1 < count && *arguments[i + 1];
        if (argument == "--earlier" && hasValue)
            order.earlierList = arguments[++i];
        else if (argument == "--platform" && hasValue)
            order.platform = arguments[++i];
        else if (argument == "--component" && hasValue)
            order.ownComponents.insert(arguments[++i]);
        else
            plain.push_back(argument);
    }
    const bool ship = plain.size() > 3 && plain[0] == "--ship";
    // An empty argument is often a variable that a script hasn't set.
    const auto isMistake = [](const std::string& each) { return each.empty() || each.starts_with("--"); };
    if ((!ship && plain.size() != 2) || std::any_of(plain.begin() + ship, plain.end(), isMistake)) {
        std::fputs(
            "packer SOURCE TARGET [--earlier LIST] [--platform NAME] [--component NAME]...\n"
            "  Turns a folder of content sources into bundles, their manifest and the file list.\n"
            "  --earlier LIST   the file list of the last release; default: the one in TARGET\n"
            "  --platform NAME  Windows (default), or Android or iOS, which get compressed pictures\n"
            "  --component NAME a component class that only the game's program registers; templates may use it\n"
            "packer --ship RELEASE TARGET BUNDLE...\n"
            "  Copies the bundles that are shipped with the program, and writes a file list of them.\n",
            stderr);
        return 2;
    }
    try {
        if (ship) {
            packing::Ship(plain[1], plain[2], {plain.begin() + 3, plain.end()});
            return 0;
        }
        order.source = plain[0];
        order.target = plain[1];
        packing::Result result = packing::Pack(order);
        std::printf("release %d: %zu bundles, %zu changed, %.1f MB; file list %s\n", result.number, result.bundles,
                    result.changed, double(result.bytes) / 1e6, result.listMd5.c_str());
        if (!result.missingList.empty())
            std::printf(
                "There is no earlier file list %s, so this is release 1.\n"
                "Clients with a later release won't download it. To continue from the last release,\n"
                "pass its file list with --earlier.\n",
                result.missingList.c_str());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "packer: %s\n", error.what());
        return 1;
    }
}
