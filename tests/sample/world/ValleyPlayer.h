// A player in the sample's valley who sends and receives single messages.
//
//     ValleyPlayer player(R"([{"kind": "Hero", ...}, {"kind": "Monster", ...}])");
//     player.Cast(101, player.monster);
//     auto [skill, answer] = player.Hear<uint16_t, uint16_t>(5, 2);
//     player.Join("Friend");                                   // from now on, sends and receives as "Friend"
//     ValleyPlayer other(people, {WithRows("skillaction", R"({"id": 300, ...})")});    // in another game
//     player.Pass(10);                                         // seconds, once all messages have arrived
//
// Time passes only by Pass() and while the player waits for a message.
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "client/net/NetWorkService.h"
#include "client/net/Protocols.h"
#include "engine/files/Files.h"
#include "sample/world/GameWorld.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

// Returns one of the sample's tables with additional rows.
inline std::pair<std::string, std::string> WithRows(const std::string& table, const std::string& rows) {
    const std::string file = "config/rawdata/" + table + ".json";
    std::string text = ReadTextFile("sample/content/" + file);
    return {file, text.substr(0, text.rfind(']')) + ",\n" + rows + "]"};
}

struct ValleyPlayer {
    using Kind = std::pair<uint8_t, uint8_t>;  // a message's system and number
    using Files = std::map<std::string, std::string>;

    TestWorld world;
    ScratchFolder folder;
    sample::GameWorld valley;
    int64_t hero = 0, monster = 0;

    // `files` replace files of the sample.
    explicit ValleyPlayer(std::string_view people, const Files& files = {})
        : valley(Content(folder.path(), people, files), 0, sample::GameWorld::Clock::Given) {
        NetworkManager::Instance().onSocketReceviePacketDelegate = [this](uint8_t system, uint8_t message,
                                                                          NetPacket& packet, bool&) {
            if (Kind(system, message) == Kind(200, 8))
                --unanswered_;
            else
                heard_.emplace_back(std::pair(system, message), packet.Copy());
            return true;
        };
        Join("Tester");
        std::tie(monster) = Hear<int64_t>(0, 2);
    }
    // Writes the content into a folder and returns the path of its people.json.
    static fs::path Content(const fs::path& folder, std::string_view people, const Files& files = {}) {
        const fs::path sample = fs::absolute("sample/content"), tables = "config/rawdata";
        fs::create_directories(folder / tables);
        for (const auto& [file, text] : files) WriteAtomically(folder / file, text);
        const auto link = [&](const fs::path& file) {
            if (!fs::exists(folder / file)) fs::create_symlink(sample / file, folder / file);
        };
        for (const fs::directory_entry& table : fs::directory_iterator(sample / tables))
            link(tables / table.path().filename());
        link("scenemap");
        link("things.json");
        WriteAtomically(folder / "people.json", people);
        return folder / "people.json";
    }
    void LogIn(const std::string& name) {
        NetworkManager& manager = NetworkManager::Instance();
        manager.SetNetWorkService(&services_.emplace_back());
        manager.Connect("127.0.0.1", valley.port());
        EXPECT_TRUE(WaitUntil([&] { return manager.SocketState() == eSocketHelperState::eCommunication; },
                              [this] { Frame(); }));
        Say(200, 1, name);
    }
    void Join(const std::string& name, uint8_t whichHero = 0) {
        LogIn(name);
        Say(200, 5, whichHero);
        Say(200, 4);
        std::tie(hero) = Hear<int64_t>(0, 3);
    }
    // Breaks the connection of the player who joined last and logs in again. The server may accept the new connection
    // before it notices that the old one broke.
    void ComeBack(const std::string& name) {
        services_.back().Disconnect();
        Join(name);
    }
    // Disconnects the player who joined last, and waits until the server has noticed. `name` must be this player's
    // name.
    void Leave(const std::string& name) {
        services_.back().Disconnect();
        EXPECT_TRUE(WaitUntil([&] { return !valley.IsHere(name); }));
    }
    ~ValleyPlayer() {
        for (NetWorkService& each : services_) each.Disconnect();
        NetworkManager::Release();
    }

    // Returns the hero of the player who joined last, as the server has him.
    sample::Being HeroOnServer() {
        const std::vector<sample::Being> all = valley.Everybody();
        return *std::ranges::find(all, hero, &sample::Being::handle);
    }

    template <class... T>
    void Say(uint8_t system, uint8_t message, const T&... fields) {
        PacketHolder packet = NetworkManager::Instance().CreatePacket(system, message);
        (Protocols::Write(*packet, fields), ...);
        NetworkManager::Instance().SendPacket(std::move(packet));
    }
    void Cast(int skill, int64_t target, Vec2 move = {-0.01f, -0.01f}) { CastBy({5, 2}, skill, target, move); }
    // `wish` is the message that requests the cast; heroes and their companions use different ones.
    void CastBy(Kind wish, int skill, int64_t target, Vec2 move = {-0.01f, -0.01f}) {
        Say(wish.first, wish.second, uint16_t(skill), target, -1, -1, int(move.x * 100), int(move.y * 100), uint16_t(0),
            uint8_t(0), uint8_t(0));
    }

    // Waits until the server has handled all messages of the player and all its answers have arrived.
    void Settle() {
        ++unanswered_;
        Say(200, 7);
        if (!WaitUntil([this] { return unanswered_ == 0; }, [this] { Frame(); }))
            throw std::runtime_error("the valley doesn't answer");
    }
    void Pass(float seconds) {
        Settle();
        valley.Advance(seconds);
    }

    // Returns the next message of this kind and drops those before it.
    template <class... T>
    std::tuple<T...> Hear(uint8_t system, uint8_t message) {
        for (int steps = 0; steps < 3000; ++steps) {
            Settle();
            for (; !heard_.empty(); heard_.pop_front())
                if (heard_.front().first == Kind(system, message) && IsAbout(about_, *heard_.front().second))
                    return Take<T...>();
            valley.Advance(0.1f);
        }
        ADD_FAILURE() << int(system) << "/" << int(message) << " never came";
        return {};
    }

    // Returns all messages of this kind that come within the next seconds of the game.
    template <class... T>
    std::vector<std::tuple<T...>> HearWithin(float seconds, uint8_t system, uint8_t message) {
        Settle();
        heard_.clear();
        valley.Advance(seconds);
        Settle();
        std::vector<std::tuple<T...>> all;
        while (!heard_.empty()) {
            if (heard_.front().first == Kind(system, message))
                all.push_back(Take<T...>());
            else
                heard_.pop_front();
        }
        return all;
    }

    // Returns whether, since the last Hear(), a message of the first kind came before the next one of the second kind.
    bool HearsBefore(Kind these, Kind those) {
        const auto next = [&](Kind kind) {
            return std::ranges::find(heard_, kind, &decltype(heard_)::value_type::first);
        };
        Settle();
        EXPECT_TRUE(next(those) != heard_.end());
        return next(these) < next(those);
    }
    // Returns how many messages of this kind have come since the last Hear(), and drops all received messages.
    int CountOf(Kind kind) {
        Settle();
        const auto come = std::exchange(heard_, {});
        return int(std::ranges::count(come, kind, &decltype(heard_)::value_type::first));
    }

    // Like Hear(), but only for messages that begin with this handle: once a second player has joined, messages about
    // both heroes arrive.
    template <class... T>
    std::tuple<T...> HearAbout(int64_t whom, uint8_t system, uint8_t message) {
        about_ = whom;
        const std::tuple<T...> fields = Hear<T...>(system, message);
        about_ = 0;
        return fields;
    }

private:
    template <class... T>
    std::tuple<T...> Take() {
        const PacketHolder packet = std::move(heard_.front().second);
        heard_.pop_front();
        std::tuple<T...> fields{};
        std::apply([&](T&... field) { (Protocols::Read(*packet, field), ...); }, fields);
        return fields;
    }
    static bool IsAbout(int64_t whom, NetPacket& packet) { return whom == 0 || packet.Copy()->ReadInt64() == whom; }
    void Frame() {
        MsgDispatcher::Instance().OnUpdate();
        services_.back().OnUpdate();
    }
    std::list<NetWorkService> services_;
    std::deque<std::pair<Kind, PacketHolder>> heard_;
    int64_t about_ = 0;
    int unanswered_ = 0;
};

}  // namespace client
