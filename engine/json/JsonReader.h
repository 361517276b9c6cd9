// Reads JSON text from front to back without building a document: for records and templates, which are read straight
// into their objects. For documents with free access to all members, use Json.h.
//
//     JsonReader in(text, "pets.json");
//     in.BeginObject();
//     while (in.NextMember()) {
//         if (in.key() == "level") level = in.ReadInteger();
//         else in.Skip();
//     }
//
// Every failure is a FormatError with name, line and column.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class JsonStyle { Compact, Indented };

class JsonReader {
public:
    // The text must outlive the reader.
    explicit JsonReader(std::string_view text, std::string_view name = "JSON text");

    enum class Kind { Null, Bool, Number, Text, List, Object };
    Kind Peek() {
        switch (Next()) {
            case '{':
                return Kind::Object;
            case '[':
                return Kind::List;
            case '"':
                return Kind::Text;
            case 't':
            case 'f':
                return Kind::Bool;
            case 'n':
                return Kind::Null;
            default:
                return Kind::Number;
        }
    }

    void BeginObject() { Begin('{'); }
    bool NextMember();  // moves to the next member; returns false after the last one
    // Also moves to the next member, but faster if the caller can guess its name. If the guess is right, `key` returns
    // `guess` itself.
    bool NextMember(std::string_view guess);
    std::string_view key() const { return key_; }  // valid until the next member
    void BeginList() { Begin('['); }
    bool NextItem() { return More(']'); }

    void ReadNull() { Expect("null"); }
    bool ReadBool();
    double ReadDouble();
    int64_t ReadInteger();
    uint64_t ReadUnsigned();
    std::string_view ReadText();  // valid until the next read
    // Skips a value and returns its text, which can be read later by way of `At`.
    std::string_view Skip();
    // Checks that the text ends after the last value, and throws if anything follows.
    void End();

    [[noreturn]] void Fail(std::string_view what) const;
    // Returns a reader for a part of this text, whose errors state the place in the whole text.
    JsonReader At(std::string_view part) const;
    const std::string& name() const { return name_; }
    size_t left() const { return size_t(end_ - at_); }  // bytes of the text that are left

private:
    static constexpr int deepest = 256;

    // Returns the next character that isn't a blank, or 0 at the end.
    char Next() {
        if (at_ != end_ && static_cast<unsigned char>(*at_) > ' ') [[likely]]
            return *at_;
        return NextBehindBlanks();
    }
    char NextBehindBlanks();
    void Begin(char bracket);
    bool More(char bracket) {
        const char next = Next();
        const bool isFirst = std::exchange(first_, false);
        if (next == bracket) {
            ++at_;
            --depth_;
            return false;
        }
        if (isFirst) return true;
        if (next != ',') Fail("expected \",\" or the closing bracket");
        ++at_;
        Next();
        return true;
    }
    void Expect(std::string_view word);
    template <class Int>
    Int ReadWhole();
    std::string_view ReadString(std::string& unescaped);
    void Unescape(std::string& text);

    const char *begin_, *at_, *end_;
    std::string name_;
    std::string_view key_;
    std::string keyText_, text_;  // used only for texts with escapes
    int depth_ = 0;
    bool first_ = false;
};

}  // namespace engine
