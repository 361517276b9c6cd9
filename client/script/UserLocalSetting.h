// Files and settings that the client keeps on the device for each player character.
//
//     UserLocalSetting settings("10012");
//     settings.Set("ShieldPrivateChat", "True");
//     settings.SaveChange();
//     WriteUserDataHelper history("10012", "10044", "PrivateChat");        // userData/10012/PrivateChat/10044
//     history.WriteAllBytes("10044", bytes);
//
// Names come from servers and scripts. A name that would lead out of the folder throws BadArgument.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/files/Bytes.h"

namespace client {

class WriteUserDataHelper {
public:
    // Stores only the names; doesn't access the disk.
    WriteUserDataHelper(std::string actorId, std::string targetActorId, std::string type)
        : _actorId(std::move(actorId)), _targetActorId(std::move(targetActorId)), _type(std::move(type)) {}

    static const std::string& WritablePath();
    // Returns the path of the folder in which this object's files are stored. The first call creates the folder.
    const std::string& StorePath();
    std::string GetDirectoryPath() const;

    void WriteAllBytes(const std::string& fileName, ByteView bytes);
    // Returns the contents of a file, or an empty value if it doesn't exist.
    std::optional<Bytes> ReadAllBytes(const std::string& fileName);

private:
    std::string _actorId, _targetActorId, _type, _storePath;
};

class UserLocalSetting {
public:
    explicit UserLocalSetting(const std::string& actorId);
    static UserLocalSetting CreateUserLoacl(const std::string& actorid) { return UserLocalSetting(actorid); }

    void LoadSetting();
    std::optional<std::string> Get(const std::string& key) const;
    // Sets a value, but only in memory; SaveChange writes the file.
    void Set(const std::string& key, const std::string& value) { _setting[key] = value; }
    void SaveChange();

private:
    OrderedMap<std::string, std::string> _setting;
    WriteUserDataHelper _helper;
};

}  // namespace client
