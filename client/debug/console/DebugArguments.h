// The words of a command line, separated by single spaces.
//
//     args.word()             // the command itself
//     args.Text(1)            // throws if it is missing
//     args.Number<float>(2)   // throws if it is missing or not a finite number
//     if (auto alpha = args.TryNumber<float>(2)) ...     // for commands that silently ignore an invalid number
#pragma once

#include "client/Common.h"
#include "engine/core/Errors.h"
#include "engine/text/Text.h"

namespace client {

class DebugArguments {
public:
    explicit DebugArguments(const std::string& line) : words_(Split(line, ' ')) {}

    const std::string& word() const { return words_.front(); }
    size_t count() const { return words_.size() - 1; }
    bool Has(size_t index) const { return index < words_.size(); }

    const std::string& Text(size_t index) const {
        if (!Has(index)) throw BadArgument(fmt::format("{} wants at least {} words after it", word(), index));
        return words_[index];
    }
    template <class T>
    std::optional<T> TryNumber(size_t index) const {
        std::optional<T> number = ParseNumber<T>(Text(index));
        if constexpr (std::is_floating_point_v<T>)
            if (number && !std::isfinite(*number)) number.reset();
        return number;
    }
    template <class T>
    T Number(size_t index) const {
        if (std::optional<T> number = TryNumber<T>(index)) return *number;
        throw FormatError(fmt::format("\"{}\" is not a number that {} can use", Text(index), word()));
    }

private:
    std::vector<std::string> words_;
};

}  // namespace client
