// Lets scripts replace the video that a cut-scene or the login screen's background would play:
//
//     VideoSettingFromLua.Set("pathType", "localFiles")
//     VideoSettingFromLua.Set("needPlaySourcePath", "films/spring.mp4")
#pragma once

#include "client/Common.h"
#include "engine/core/Describe.h"

namespace client {

class VideoSettingFromLua {
public:
    static void Set(const std::string& key, const std::string& value) { settings_[key] = value; }
    static std::string Get(const std::string& key) {
        auto found = settings_.find(key);
        return found == settings_.end() ? "" : found->second;
    }
    static void Clear() { settings_.clear(); }

    BOOST_DESCRIBE_CLASS(VideoSettingFromLua, (), (Set, Get, Clear), (), ())

private:
    static inline std::map<std::string, std::string> settings_;
};

}  // namespace client
