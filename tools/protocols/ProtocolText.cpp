// Reads the text form that ProtocolFile.h shows.
#include <charconv>

#include "engine/core/Errors.h"
#include "engine/files/Checksum.h"
#include "engine/files/Files.h"
#include "tools/protocols/ProtocolFile.h"

namespace packing {
namespace {

using namespace engine;
using client::eDataType;
using client::eSkipMethod;

constexpr std::pair<std::string_view, eDataType> plainTypes[] = {
    {"bool", eDataType::Bool},   {"char", eDataType::Char},     {"uchar", eDataType::UChar},
    {"short", eDataType::Short}, {"ushort", eDataType::UShort}, {"int", eDataType::Int},
    {"uint", eDataType::UInt},   {"int64", eDataType::Int64},   {"uint64", eDataType::UInt64},
    {"float", eDataType::Float}, {"string", eDataType::String}, {"struct", eDataType::Struct},
};

std::optional<eDataType> PlainType(std::string_view word) {
    for (auto& [name, type] : plainTypes)
        if (name == word) return type;
    return std::nullopt;
}

std::optional<int32_t> Number(std::string_view word) {
    int32_t number = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    return error == std::errc() && end == word.data() + word.size() && !word.empty() ? std::optional(number)
                                                                                     : std::nullopt;
}

class Reader {
public:
    explicit Reader(std::string_view name) : name_(name) {}

    client::NetWorkProtocolInfo Read(std::string_view text) {
        info_.protocolXMLFileMD5 = Md5(text);
        text = WithoutByteOrderMark(text);
        // The first pass collects the names of structs, so that they can be used before their definition.
        for (int pass = 0; pass < 2; ++pass) {
            collecting_ = pass == 0;
            line_ = 0;
            system_ = nullptr;
            for (size_t at = 0; at < text.size();) {
                size_t end = std::min(text.find('\n', at), text.size());
                ReadLine(text.substr(at, end - at));
                at = end + 1;
            }
            Close();
        }
        return std::move(info_);
    }

private:
    [[noreturn]] void Fail(const std::string& what) const {
        throw FormatError(fmt::format("{}, line {}: {}", name_, line_, what));
    }

    void ReadLine(std::string_view line) {
        ++line_;
        line = line.substr(0, line.find('#'));
        words_.clear();
        for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
            size_t end = std::min(line.find_first_of(" \t\r", at), line.size());
            words_.push_back(line.substr(at, end - at));
            at = end;
        }
        if (words_.empty()) return;
        if (!ReadHeading() && !collecting_) ReadField();
    }

    bool ReadHeading() {
        std::string_view word = words_[0];
        bool sent = words_.size() > 1 && words_[1] == "send";
        if (sent) words_.erase(words_.begin() + 1);
        std::optional<int32_t> id = words_.size() > 1 ? Number(words_[1]) : std::nullopt;
        if (word == "types" && words_.size() == 2 && !PlainType(words_[1])) {
            Close();
            lookup_ = std::string(words_[1]);
            return true;
        }
        if (!id) return false;
        auto open = [&](client::Protocel& group, bool send) {
            if (words_.size() != 3) Fail("expected a number and a name after " + std::string(word));
            Close();
            isAttributes_ = word == "attributes" || word == "announce";
            isMessage_ = word == "recv" || word == "send";
            length_ = Length::None;
            attributes_.clear();
            record_ = client::PFunction{.name = std::string(words_[2]), .id = *id};
            recordLine_ = line_;
            selector_ = Selector::None;
            table_ = send ? &group.send : &group.recv;
        };
        if (word == "struct") {
            open(info_.netstruct, sent);
            if (collecting_ && !structs_.emplace(record_->name, *id).second)
                Fail(fmt::format("a second struct \"{}\"", record_->name));
        } else if (word == "attributes") {
            open(info_.attrstruct, sent);
        } else if (word == "variable") {
            open(info_.gameattr, false);
        } else if (word == "system") {
            Close();
            NeedByte(*id);
            system_ = collecting_ ? &ignored_ : &info_.protos[*id];
            system_->id = *id;
        } else if (word == "send" || word == "recv" || word == "announce") {
            if (!system_) Fail("a message outside of any system");
            NeedByte(*id);
            open(*system_, word == "send");
        } else {
            return false;
        }
        return true;
    }

    void NeedByte(int32_t id) const {
        if (!std::in_range<uint8_t>(id)) Fail(fmt::format("systems and messages have numbers up to 255, not {}", id));
    }

    void Close() {
        lookup_.clear();
        if (record_ && !collecting_) {
            try {
                table_->Add(std::move(*record_));
            } catch (const DuplicateKey& error) {
                line_ = recordLine_;
                Fail(error.what());
            }
        }
        record_.reset();
    }

    void ReadField() {
        size_t next = 0;
        client::ProtocelParams field;
        bool numbered = !lookup_.empty() || (record_ && isAttributes_);
        if (numbered) {
            std::optional<int32_t> id = Number(words_[next++]);
            if (!id || !std::in_range<int16_t>(*id)) Fail("expected the number of an attribute");
            field.count = int16_t(*id);
        }
        if (!lookup_.empty()) {
            std::optional<eDataType> type = words_.size() == 2 ? PlainType(words_[next]) : std::nullopt;
            if (!type) Fail("expected the number and type of an attribute");
            if (!info_.attrstruct_typelookup[lookup_].emplace(field.count, *type).second) FailTwice(field.count);
            return;
        }
        if (!record_) Fail("a field outside of any struct or message");
        const int attribute = field.count;  // copied, because ReadType overwrites `count` with the length of a list
        if (words_.size() < next + 2) Fail("a field needs a name and a type");
        field.name = words_[next++];
        ReadType(field, words_[next++]);
        while (next < words_.size()) ReadRest(field, next);
        // An attribute with a condition may be described again, for other values of the condition.
        if (numbered && field.condition == eSkipMethod::eNone && !attributes_.insert(attribute).second)
            FailTwice(attribute);
        record_->args.push_back(std::move(field));
    }
    [[noreturn]] void FailTwice(int attribute) const {
        Fail(fmt::format("the attribute {} is listed twice", attribute));
    }

    void ReadType(client::ProtocelParams& field, std::string_view word) {
        size_t bracket = word.find('[');
        const bool isList = bracket != word.npos;
        if (isList) {
            std::string_view length = word.substr(bracket + 1, word.size() - bracket - 2);
            std::optional<int32_t> count = length.empty() ? 0 : Number(length);
            if (!word.ends_with(']') || !count || !std::in_range<int16_t>(*count))
                Fail(fmt::format("\"{}\" is no list", word));
            field.count = int16_t(*count);
            word = word.substr(0, bracket);
        }
        std::optional<eDataType> type = PlainType(word);
        if (!type) {
            auto found = structs_.find(word);
            if (found == structs_.end()) Fail(fmt::format("there is no type \"{}\"", word));
            field.typename_id = found->second;
        }
        field.type = isList ? eDataType::Array : type.value_or(eDataType::Struct);
        if (isList) field.subtype = type.value_or(eDataType::None);
        if (isList && (type == eDataType::Bool || type == eDataType::Struct))
            Fail(fmt::format("lists of {} can't be read; {}", word,
                             type == eDataType::Bool ? "use uchar" : "use the name of a struct"));
        if (!type || type == eDataType::Struct) selector_ = Selector::Perhaps;
        TakeLength(field);
    }

    void ReadRest(client::ProtocelParams& field, size_t& next) {
        std::string_view word = words_[next++];
        auto readNumbers = [&] {
            for (; next < words_.size() && Number(words_[next]); ++next)
                field.condition_args.args.push_back(*Number(words_[next]));
        };
        if (word == "counts") {
            if (field.type != eDataType::UChar && field.type != eDataType::UShort)
                Fail("only a uchar or ushort can be followed by \"counts\"");
            field.count = 1;
            length_ = Length::Marked;
        } else if (word == "end") {
            field.subtype = eDataType::EndOfAttr;
        } else if (word == "compares") {
            field.condition = eSkipMethod::eCompareValue;
            selector_ = Selector::Set;
        } else if (word == "switch") {
            field.condition = eSkipMethod::eSwitchStruct;
            readNumbers();
            CheckChoice(field);
            UseSelector();
        } else if (word == "if") {
            if (next < words_.size() && Number(words_[next])) field.condition_args.index = *Number(words_[next++]);
            std::string test(next < words_.size() ? words_[next++] : "");
            if (test == "not" && next < words_.size()) test += fmt::format(" {}", words_[next++]);
            static const std::map<std::string, eSkipMethod> tests{{"<", eSkipMethod::eLess},
                                                                  {">", eSkipMethod::eGreater},
                                                                  {"==", eSkipMethod::eEqual},
                                                                  {"in", eSkipMethod::eContain},
                                                                  {"not in", eSkipMethod::eNot_Contain}};
            if (!tests.contains(test)) Fail(fmt::format("\"{}\" is not a known comparison", test));
            field.condition = tests.at(test);
            readNumbers();
            if (field.condition_args.args.empty()) Fail("the condition has no number to compare with");
            UseSelector();
        } else {
            Fail(fmt::format("\"{}\" is not valid here", word));
        }
    }

    // A list uses up the length that a field before it has given, even if the list has a fixed length. In what clients
    // send, any uchar or ushort gives a length, even the last one of a struct; in received messages only a field marked
    // with "counts".
    void TakeLength(const client::ProtocelParams& field) {
        if (field.type == eDataType::Array) {
            const bool isReceived = isMessage_ && table_ == &system_->recv;
            const bool isKnown = length_ == Length::Marked || (length_ == Length::Perhaps && !isReceived);
            const bool needsOne = field.count == 0 && !isAttributes_ && table_ != &info_.gameattr.recv;
            if (needsOne && !isKnown) Fail("this list needs a field with \"counts\" before it, which holds its length");
            length_ = Length::None;
        } else if (field.type == eDataType::UChar || field.type == eDataType::UShort ||
                   field.type == eDataType::Struct) {
            length_ = std::max(length_, Length::Perhaps);
        }
    }

    void CheckChoice(const client::ProtocelParams& field) const {
        if (field.type != eDataType::Struct) Fail("only a struct can \"switch\"");
        constexpr int32_t first = 10001;
        for (const int32_t id : field.condition_args.args)
            if (id < first || std::ranges::none_of(structs_, [&](const auto& each) { return each.second == id; }))
                Fail(fmt::format("there is no struct {} from {} on to switch to", id, first));
    }

    // A condition uses up the value that it tests. Without such a value a message is wrong, but not a struct, which can
    // get the value from the message around it.
    void UseSelector() {
        if (selector_ == Selector::None && isMessage_) Fail("this condition needs a field with \"compares\" before it");
        if (selector_ == Selector::Set) selector_ = Selector::None;
    }

    // Whether there is a value that the next condition can test. Perhaps: there is a struct, which may contain such a
    // value.
    enum class Selector { None, Set, Perhaps };
    // Whether a field before the next list gives its length. Perhaps: a plain number, or one inside a struct. Marked: a
    // number with "counts".
    enum class Length { None, Perhaps, Marked };

    std::string name_;
    int line_ = 0, recordLine_ = 0;
    bool collecting_ = false, isAttributes_ = false, isMessage_ = false;
    std::vector<std::string_view> words_;
    client::NetWorkProtocolInfo info_;
    std::map<std::string, int32_t, std::less<>> structs_;
    client::Protocel* system_ = nullptr;
    client::Protocel ignored_;
    client::FunctionTable* table_ = nullptr;
    std::optional<client::PFunction> record_;
    std::string lookup_;
    std::set<int> attributes_;  // attribute numbers that the current record already uses, to detect duplicates
    Selector selector_ = Selector::None;
    Length length_ = Length::None;
};

}  // namespace

client::NetWorkProtocolInfo ReadProtocolText(std::string_view text, std::string_view name) {
    return Reader(name).Read(text);
}

}  // namespace packing
