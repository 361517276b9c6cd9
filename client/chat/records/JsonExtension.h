// Additional data that the server attaches to a message as JSON text. It is parsed on first access and kept until the
// text changes.
//
//     extension.SetText(R"({"msgVaild": 30})");
//     if (extension.ReadOrDefaults().msgVaild > 0) ...
//
// Other players can send any text here, so code that receives, shows or stores a message must use ReadOrDefaults.
#pragma once

#include "client/Common.h"
#include "engine/core/Errors.h"
#include "engine/json/Records.h"
#include "engine/text/DateTime.h"

namespace client {

// Destroys a pooled record and constructs it anew in the same memory, so that all fields have their defaults.
template <class Record>
void MakeAnew(Record& record) {
    std::destroy_at(&record);
    std::construct_at(&record);
}

class IChatMessageJsonData {
public:
    virtual ~IChatMessageJsonData() = default;
    virtual int serverIndex() const = 0;
    // The message is no longer shown after this time.
    std::optional<DateTime> ExpirationTime;
    virtual void SetExpirationTime() = 0;

protected:
    void ExpireIn(int seconds) {
        if (seconds >= 1)
            ExpirationTime = DateTime::Now() + std::chrono::seconds(seconds);
        else
            ExpirationTime.reset();
    }
};

template <class Data>
class JsonExtension {
public:
    const std::string& text() const { return m_JsonString; }
    void SetText(std::string_view text) {
        m_JsonString = text;
        state_ = State::Unread;
    }
    // Returns the parsed data. If the text isn't valid JSON, each call throws, and the fields have their defaults.
    const std::shared_ptr<Data>& Read() const {
        if (state_ == State::Read) return m_JsonData;
        m_JsonData->Reset();
        state_ = State::Broken;
        try {
            if (!m_JsonString.empty()) ReadJson(m_JsonString, *m_JsonData, "a chat message's JSON");
        } catch (...) {
            m_JsonData->Reset();
            throw;
        }
        state_ = State::Read;
        return m_JsonData;
    }
    Data& ReadOrDefaults() const {
        if (state_ == State::Unread) try {
                Read();
            } catch (const Failure&) {
            }
        return *m_JsonData;
    }

private:
    enum class State : uint8_t { Unread, Read, Broken };
    std::string m_JsonString;
    std::shared_ptr<Data> m_JsonData = std::make_shared<Data>();
    mutable State state_ = State::Unread;
};

}  // namespace client
