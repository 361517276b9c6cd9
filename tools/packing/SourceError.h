// The error for a mistake in a source file. Its message begins with the file's path, for the author.
//
//     TellPlace("config/rawdata/petconfig.json, row 3", [&] { WriteRow(out, row); });
#pragma once

#include "engine/core/Errors.h"

namespace packing {

class SourceError : public engine::FormatError {
public:
    // `what` may begin with `place` already, since most readers name the file that they are given.
    SourceError(const std::string& place, std::string_view what)
        : FormatError(what.starts_with(place) ? std::string(what) : fmt::format("{}: {}", place, what)) {}
};

// Calls `use` and turns any exception into a SourceError at `place`. If `use` has named a more exact place, that one is
// kept.
template <class Use>
void TellPlace(const std::string& place, Use use) try {
    use();
} catch (const SourceError&) {
    throw;
} catch (const std::exception& error) {
    throw SourceError(place, error.what());
}

}  // namespace packing
