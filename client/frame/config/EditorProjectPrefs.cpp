/*
 * Keeps a developer's preferences as one JSON object in memory, read from the file on first use
 * and written back whole by each setter. The typed getters and setters only choose the type for
 * ReadPref and WritePref. The editor's folders are loaded separately, from a file of their own.
 */
#include "client/frame/config/EditorProjectPrefs.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"

namespace client {
namespace {

boost::json::object& s_EditorProjectPrefs() {
    // Read once per run, so later edits to the file by hand aren't seen and the next setter
    // overwrites them. If parsing throws, the static stays uninitialized and the next access reads
    // the file again.
    static boost::json::object prefs = [] {
        const std::string& path = EditorProjectPrefs::s_Path;
        return fs::exists(path) ? ParseJson(ReadTextFile(path), path).as_object() : boost::json::object();
    }();
    return prefs;
}

template <class T>
T ReadPref(std::string_view key, T otherwise) {
    // `otherwise` serves as both default and result: it goes in with the caller's default and is
    // returned after the lookup.
    ReadMember(s_EditorProjectPrefs(), key, otherwise);
    return otherwise;
}

template <class T>
void WritePref(std::string_view key, const T& value) {
    // Memory changes before the file does, so if the write throws, getters already return the new
    // value.
    s_EditorProjectPrefs()[key] = value;
    WriteAtomically(EditorProjectPrefs::s_Path, WriteJson(s_EditorProjectPrefs()));
}

}  // namespace

bool EditorProjectPrefs::GetBool(std::string_view key, bool otherwise) {
    return ReadPref(key, otherwise);
}
int EditorProjectPrefs::GetInt(std::string_view key, int otherwise) {
    return ReadPref(key, otherwise);
}
float EditorProjectPrefs::GetFloat(std::string_view key, float otherwise) {
    return ReadPref(key, otherwise);
}
std::string EditorProjectPrefs::GetString(std::string_view key, std::string otherwise) {
    return ReadPref(key, std::move(otherwise));
}
void EditorProjectPrefs::SetBool(std::string_view key, bool value) {
    WritePref(key, value);
}
void EditorProjectPrefs::SetInt(std::string_view key, int value) {
    WritePref(key, value);
}
void EditorProjectPrefs::SetFloat(std::string_view key, float value) {
    WritePref(key, value);
}
void EditorProjectPrefs::SetString(std::string_view key, const std::string& value) {
    WritePref(key, value);
}

const ProjectExtensionSettings::EditorCustom& ProjectExtensionSettings::editorCustom() {
    static const EditorCustom settings = LoadOrCreateIfNoExit(editorCustomPath);
    return settings;
}

ProjectExtensionSettings::EditorCustom ProjectExtensionSettings::LoadOrCreateIfNoExit(const std::string& path) {
    if (fs::exists(path)) try {
            return ReadJson<EditorCustom>(ReadTextFile(path), path);
        } catch (const std::exception& e) {
            // Execution goes on below the catch block, so an unreadable file is replaced by one
            // with the defaults.
            LogException(e, "the editor's default folders are used");
        }
    EditorCustom settings;
    WriteAtomically(path, WriteJson(settings, JsonStyle::Indented));
    return settings;
}

}  // namespace client
