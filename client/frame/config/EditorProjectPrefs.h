// A developer's settings for this project, in a JSON file that is written at each change.
//
//     EditorProjectPrefs::SetBool("playFromFirstScene", true);
#pragma once

#include "client/Common.h"

namespace client {

class EditorProjectPrefs {
public:
    static inline const std::string s_Path = "ProjectSettings/EditorProjectPrefs.json";

    static bool GetBool(std::string_view key, bool otherwise = false);
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetString(std::string_view key, std::string otherwise = {});
    static void SetBool(std::string_view key, bool value);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, const std::string& value);
};

// The folders that a run inside the editor uses, relative to the project.
class ProjectExtensionSettings {
public:
    struct EditorCustom {
        std::string writablePath = "LocalFile", logPath = "LocalFile", cachePath = "Cache";
    };
    static inline const std::string editorCustomPath = "ProjectSettings/ProjectExtensionSettings.EditorCustom.json";

    static const EditorCustom& editorCustom();  // read on first use
    // Creates the file with the default values if it is missing or can't be read.
    static EditorCustom LoadOrCreateIfNoExit(const std::string& path);
};
BOOST_DESCRIBE_STRUCT(ProjectExtensionSettings::EditorCustom, (), (writablePath, logPath, cachePath))

}  // namespace client
