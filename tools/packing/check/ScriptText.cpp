/*
 * Splits a script into words in one pass from front to back, without copying its text. Blanks and
 * comments are passed before each word, then the first character decides between long text, quoted
 * text, name and other sign. Everything is consumed through Take, which keeps the line count
 * right.
 */
#include "tools/packing/check/ScriptText.h"

namespace packing {
namespace {

class Reader {
public:
    explicit Reader(std::string_view script) : left_(script) {}

    std::vector<ScriptWord> All() {
        std::vector<ScriptWord> words;
        for (PassBlanks(); !left_.empty(); PassBlanks()) {
            ScriptWord& word = words.emplace_back();
            // Set before the word is taken, so a text of several lines gets the line where it
            // begins.
            word.line = line_;
            if (const size_t bracket = LongBracket()) {
                word.kind = ScriptWord::Text;
                word.text = TakeLongText(bracket);
            } else if (left_[0] == '"' || left_[0] == '\'') {
                word.kind = ScriptWord::Text;
                word.text = TakeQuoted();
            } else {
                const bool isNumber = std::isdigit(static_cast<unsigned char>(left_[0]));
                word.kind = IsNamePart(left_[0]) && !isNumber ? ScriptWord::Name : ScriptWord::Other;
                word.text = Take(LengthOfWord());
            }
        }
        return words;
    }

private:
    // A length beyond the end, even npos, takes what is left; the callers rely on this when a
    // closing sign is missing.
    std::string_view Take(size_t length) {
        const std::string_view taken = left_.substr(0, length);
        line_ += int(std::ranges::count(taken, '\n'));
        left_.remove_prefix(taken.size());
        return taken;
    }
    // "==" gives two words and "1.5" gives three, while a run of dots stays one.
    size_t LengthOfWord() const {
        size_t length = 1;
        const auto goesOn = [&](char next) {
            return IsNamePart(left_[0]) ? IsNamePart(next) : left_[0] == '.' && next == '.';  // ".." joins texts
        };
        while (length < left_.size() && goesOn(left_[length])) ++length;
        return length;
    }
    // How long "[==[" is; 0 for anything else.
    size_t LongBracket() const {
        const size_t second = left_.starts_with('[') ? left_.find_first_not_of('=', 1) : left_.npos;
        return second < left_.size() && left_[second] == '[' ? second + 1 : 0;
    }
    std::string_view TakeLongText(size_t bracket) {
        // For "[==[" the bracket is 4 long, so two "=" go into the end "]==]".
        const std::string end = "]" + std::string(bracket - 2, '=') + "]";
        Take(bracket);
        const std::string_view text = Take(left_.find(end));
        Take(end.size());
        return text;
    }
    std::string_view TakeQuoted() {
        size_t end = 1;
        while (end < left_.size() && left_[end] != left_[0]) end += left_[end] == '\\' ? 2 : 1;
        return Take(end + 1).substr(1, end - 1);
    }
    void PassBlanks() {
        for (;;) {
            Take(std::min(left_.find_first_not_of(" \t\r\n"), left_.size()));
            if (!left_.starts_with("--")) return;
            Take(2);
            if (const size_t bracket = LongBracket())
                TakeLongText(bracket);
            else
                Take(left_.find('\n'));
        }
    }

    std::string_view left_;
    int line_ = 1;
};

}  // namespace

std::vector<ScriptWord> WordsOf(std::string_view script) {
    // The bytes of a byte order mark count as name parts and would stick to the first word.
    if (script.starts_with("\xEF\xBB\xBF")) script.remove_prefix(3);
    return Reader(script).All();
}

}  // namespace packing
