// A script as checks read it: word by word, without running it.
//
//     script.Chain(i)              "Lua.UIManager.ShowWindow", when the word `i` is "Lua"
//     script.locals["Windows"]     "Lua.UIManager"
#pragma once

#include "engine/core/Log.h"
#include "tools/packing/check/ScriptText.h"

namespace packing {

struct Script {
    std::string place;
    std::vector<ScriptWord> words;
    std::map<std::string_view, std::string> locals;  // local Game = Lua.GameInterface; empty for anything else

    const ScriptWord& At(size_t i) const {
        static const ScriptWord none;
        return i < words.size() ? words[i] : none;  // also before the first
    }
    // Not a part of a longer one.
    bool IsWholeText(size_t i) const {
        return At(i).kind == ScriptWord::Text && !At(i - 1).Is("..") && !At(i + 1).Is("..");
    }
    // Of "Lua.UIManager.ShowWindow" the place of the last name.
    size_t EndOfChain(size_t i) const {
        while (At(i + 1).Is(".") && At(i + 2).kind == ScriptWord::Name) i += 2;
        return i;
    }
    std::string Chain(size_t i) const {
        std::string chain;
        for (const size_t last = EndOfChain(i); i <= last; ++i) chain += At(i).text;
        return chain;
    }
    // Nothing is done with what stands there: no call, no operator.
    bool EndsValue(size_t last) const {
        const ScriptWord& next = At(last + 1);
        const bool isNextLine = next.kind == ScriptWord::Name && next.line != At(last).line;
        return last + 1 >= words.size() || next.Is(",") || next.Is(";") ||
               (isNextLine && !next.Is("and") && !next.Is("or"));
    }
    // "Name ="; "==" are two words.
    bool IsSet(size_t i) const { return At(i).kind == ScriptWord::Name && At(i + 1).Is("=") && !At(i + 2).Is("="); }
    // In a list.
    bool IsField(size_t i) const { return IsSet(i) && (At(i - 1).Is("{") || At(i - 1).Is(",") || At(i - 1).Is(";")); }
    bool IsAssigned(size_t i) const { return IsSet(i) && !IsField(i) && !At(i - 1).Is("."); }
    // "if Lua.Bag.Open then", "Lua.Bag.Open ~= nil", "eMood.Wild or 5", "type(Lua.Bag.Open)"; but not "mood == eMood.Wild
    // and". The chain begins at `first` and ends before `next`.
    bool IsAskedFor(size_t first, size_t next) const {
        const bool isCompared = At(first - 1).Is("=") && (At(first - 2).Is("=") || At(first - 2).Is("~"));
        const bool isHeldAgainstNil = (At(next).Is("=") || At(next).Is("~")) && At(next + 2).Is("nil");
        const bool isTested = At(next).Is("then") || At(next).Is("and") || At(next).Is("or");
        return (isTested && !isCompared) || isHeldAgainstNil || (At(first - 1).Is("(") && At(first - 2).Is("type"));
    }
    // "Lua.Bag.Open =" and "Lua.Bag.Open, Lua.Bag.Close =", where `next` is what follows the first name.
    bool IsGiven(size_t next) const {
        while (At(next).Is(",") && At(next + 1).kind == ScriptWord::Name) next = EndOfChain(next + 1) + 1;
        return At(next).Is("=") && !At(next + 1).Is("=");
    }
    // A name of which nothing more is wanted: no call, no member.
    bool IsLoose(size_t i) const {
        const ScriptWord& next = At(i + 1);
        return next.kind != ScriptWord::Text && !next.Is("(") && !next.Is("{") && !next.Is("[") && !next.Is(".") &&
               !next.Is(":");
    }
    // pcall(function() return Lua.Bag.Open() end)
    bool IsTried(size_t i) const {
        for (int ended = 0; i > 0; --i) {
            if (At(i).Is("end")) ++ended;
            const bool isFunction = At(i).Is("function");
            if (!isFunction && !At(i).Is("if") && !At(i).Is("do")) continue;
            if (ended == 0 && isFunction && At(i - 1).Is("(") && At(i - 2).text.ends_with("pcall")) return true;
            ended = std::max(0, ended - 1);
        }
        return false;
    }
    // By its bare name, and not where it is made.
    bool IsCalled(size_t i) const {
        static const std::set<std::string_view> ofTheLanguage{"and",      "do",     "else", "elseif", "end",
                                                              "function", "if",     "in",   "not",    "or",
                                                              "repeat",   "return", "then", "until",  "while"};
        const ScriptWord& before = At(i - 1);
        return At(i).kind == ScriptWord::Name && At(i + 1).Is("(") && !before.Is(".") && !before.Is(":") &&
               !before.Is("function") && !ofTheLanguage.contains(At(i).text);
    }
    // Behind the next comma that is in no brackets; the end when the line ends before.
    size_t NextValue(size_t i) const {
        int depth = 0;
        for (const int line = At(i).line; i < words.size() && (depth > 0 || At(i).line == line); ++i) {
            if (depth == 0 && At(i).Is(",")) return i + 1;
            if (At(i).Is("(") || At(i).Is("{") || At(i).Is("[")) ++depth;
            if (At(i).Is(")") || At(i).Is("}") || At(i).Is("]")) --depth;
        }
        return words.size();
    }
    // Scripts can make any name while they run, in ways that nobody foresees: what they name never stops a game.
    void Warn(size_t i, const std::string& what) const { engine::LogWarning("{}:{}: {}", place, At(i).line, what); }
};

}  // namespace packing
