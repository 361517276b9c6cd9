// What content with the weight of a shipped game costs the player: memory, time on the main thread, and the longest frame.
// The cases take a few seconds, and at first a minute to generate their content, so `./test` leaves them out:
//
//     build/release/bench --benchmark_filter=Media
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <mutex>
#include <thread>

#include "bench/HeavyMedia.h"
#include "client/files/DataLoader.h"
#include "client/files/RawFileWritter.h"
#include "client/frame/config/GamePath.h"
#include "client/tables/SharedTable.h"
#include "client/tables/SkillTables.h"
#include "client/tables/TableHost.h"
#include "engine/Engine.h"
#include "engine/animation/AnimationClip.h"
#include "engine/content/Bundle.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/SpriteAtlas.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "engine/video/VideoPlayer.h"
#include "sample/server/Listener.h"
#include "tests/engine/content/PackBundle.h"

namespace client {
namespace {

// Draws nothing, but keeps the pixels of textures as a graphics device would, so that their memory is counted, too.
class StoringDevice : public NullDevice {
public:
    // Grows in MakeTexture and shrinks in FreeTexture by the size of the stored copy, so it
    // matches what textures_ holds.
    size_t bytes = 0;  // of all textures

    GpuId MakeTexture(const TextureForm& form, std::span<const uint8_t> pixels) override {
        const GpuId id = NullDevice::MakeTexture(form, pixels);
        const size_t size = BytesOf(form.format, form.width, form.height);
        std::vector<uint8_t>& stored = textures_[id];
        // A full chain of mipmaps adds about a third to the largest level: 3,000,000 bytes become
        // 4,000,000. The maximum with the given pixels makes sure that the copy below fits, also
        // when they already contain smaller levels.
        stored.resize(std::max(pixels.size(), form.mipmaps ? size * 4 / 3 : size));
        bytes += stored.size();
        std::copy(pixels.begin(), pixels.end(), stored.begin());
        return id;
    }
    void FreeTexture(GpuId id) override {
        // The size has to be read before the entry goes. An unknown id subtracts 0, because the
        // lookup makes an empty entry.
        bytes -= textures_[id].size();
        textures_.erase(id);
        NullDevice::FreeTexture(id);
    }

private:
    std::unordered_map<GpuId, std::vector<uint8_t>> textures_;
};

// Adds the blocks in use on the heap and those that the allocator mapped separately. Freed memory
// that the process keeps isn't counted, so the memory warmed up in advance doesn't show.
size_t UsedMemory() {
    const struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

// Makes the process keep half a gigabyte of memory that it has touched. On virtual machines, the first use of a memory page
// can take longer than all that is measured here.
void WarmMemoryUp() {
    // Large blocks would otherwise get mappings of their own, which go back to the system when
    // freed. The next two settings keep the end of the heap from being returned, and make all
    // threads share this one heap.
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    mallopt(M_ARENA_MAX, 1);
    // Writes to 524,288,000 bytes and frees them at once. With the settings above, the touched
    // pages stay with the process for later allocations.
    benchmark::DoNotOptimize(std::vector<uint8_t>(500 << 20, 1).data());
}

// A world whose frames are timed.
class Stage {
public:
    explicit Stage(std::unique_ptr<Device> device = std::make_unique<StoringDevice>()) : device_(std::move(device)) {
        static std::once_flag once;
        std::call_once(once, WarmMemoryUp);
        InstallEngine(world_, *device_, AudioMixer::Output::Memory);
        Frame();
        // The first frame takes the one-time work of a new world, so its time is dropped. The
        // memory is read last, so that megabytes() tells what the case itself adds.
        longest = total = 0;
        before_ = UsedMemory();
    }
    ~Stage() {
        // The requests go first, then the bundles with their assets, then the mixer. All of this
        // happens while the world and the device still exist, since members are destroyed after
        // this body.
        requests_.clear();
        // one at a time: the end of an asset can close other bundles
        while (!Bundle::All().empty()) Bundle::All()[0]->Unload(UnloadAssets::Yes);
        AudioMixer::Shutdown();
    }

    double longest = 0, total = 0;  // seconds of the main thread in the longest frame, and in all
    // Subtracts as floating point, because a case can end with less memory than it began with, and
    // an unsigned difference would wrap around.
    double megabytes() const { return (double(UsedMemory()) - double(before_)) / 1e6; }

    // Runs the work and one step of the world as a single timed frame. Whatever a case does
    // outside of this method, such as opening a bundle, counts neither in longest nor in total.
    void Frame(const std::function<void()>& work = [] {}) {
        const double begin = Time::realTime();
        work();
        world_.Frame(0.02f);
        const double seconds = Time::realTime() - begin;
        longest = std::max(longest, seconds);
        total += seconds;
        // Mixes the sound of this frame's 0.02 seconds after the clock was read, so mixing isn't
        // charged to the main thread.
        AudioMixer::Render(0.02f);
    }
    // Has no time limit, so a condition that can fail must also become true on failure, as in
    // Film. The pause between frames lets other threads work and isn't counted.
    void Until(const std::function<bool()>& isDone) {
        while (!isDone()) {
            Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    Bundle& Open(const std::string& name) { return *Bundle::Open(HeavyMedia::Release() / name); }
    void BeginLoading(const std::function<std::vector<std::shared_ptr<AssetRequest>>()>& begin) {
        // The calls that start loading are timed as part of a frame. The new requests replace
        // those of an earlier call.
        Frame([&] { requests_ = begin(); });
    }
    // Waits for the requested assets, and returns them.
    template <class T>
    std::vector<T*> Loaded() {
        std::vector<T*> all;
        for (const auto& request : requests_) {
            Until([&] { return request->isDone(); });
            // Keeps one entry for each request, in order. An asset that isn't a T becomes a null
            // pointer.
            all.push_back(dynamic_cast<T*>(request->asset()));
        }
        return all;
    }
    template <class T>
    std::vector<T*> LoadAll(Bundle& bundle) {
        BeginLoading([&] { return bundle.LoadAllAsync(typeid(T)); });
        return Loaded<T>();
    }

private:
    // Declared before the world, so it is destroyed after it and the world can still free its
    // textures.
    std::unique_ptr<Device> device_;
    World world_;
    size_t before_ = 0;
    std::vector<std::shared_ptr<AssetRequest>> requests_;
};

// Runs one case in a stage of its own. Its time is that of the main thread.
void Tell(benchmark::State& state, Stage& stage) {
    // Has to be called while the stage still holds its assets, or their memory would be missing
    // from the result.
    state.SetIterationTime(stage.total);
    state.counters["longest_ms"] = stage.longest * 1000;
    state.counters["MB"] = stage.megabytes();
}

void Animations(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage;
        if (stage.LoadAll<AnimationClip>(stage.Open("actor/moves.ab")).size() != HeavyMedia::clips)
            return state.SkipWithError("animations are missing");
        Tell(state, stage);
    }
}

void SmallAssetWhileLargeOnesAreRead(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage;
        Bundle& bundle = stage.Open("actor/skins.ab");
        stage.BeginLoading([&] { return bundle.LoadAllAsync(typeid(Texture)); });
        // Gives the reading of the large textures time to get under way, so that the small asset
        // really has to compete with it.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        stage.Frame([&] { bundle.Load<TextAsset>("Note"); });
        // Reports before waiting for the textures, so the frames spent on them don't count. Loaded
        // then lets the requests finish before the stage ends.
        Tell(state, stage);
        stage.Loaded<Texture>();
    }
}

void Skins(benchmark::State& state, std::unique_ptr<Device> device) {
    for (auto _ : state) {
        // The device is moved away here, so a call can serve a single iteration, which is what
        // Register asks for.
        Stage stage(std::move(device));
        Camera& camera = SceneObject::Create("Eye").AddComponent<Camera>();
        camera.transform().SetPosition({0, 0, -20});
        float x = -10;
        for (Texture* skin : stage.LoadAll<Texture>(stage.Open("actor/skins.ab"))) {
            MeshRenderer& renderer = SceneObject::Create("Figure").AddComponent<MeshRenderer>();
            // The first figure stands at -8 and each further one 2 to the right, so the eleventh
            // is at 12.
            renderer.transform().SetPosition({x += 2, 0, 0});
            renderer.SetMesh(&Mesh::cube());
            Strong<Material> material = MakeAsset<Material>(Shader::Find("Texture"));
            material->SetTexture("_MainTex", skin);
            renderer.SetSharedMaterial(material.get());
        }
        // Showing the figures is part of the cost, not just loading their textures.
        for (int i = 0; i < 30; ++i) stage.Frame();
        Tell(state, stage);
    }
}

void Icons(benchmark::State& state) {
    for (auto _ : state) {
        Stage stage;
        for (SpriteAtlas* atlas : stage.LoadAll<SpriteAtlas>(stage.Open("ui/icons.ab")))
            stage.Frame([&] {
                // The result isn't needed: the call is made to bring the texture to the device,
                // within a timed frame for each atlas.
                for (const Strong<Sprite>& icon : atlas->sprites()) icon->texture()->gpu();
            });
        Tell(state, stage);
    }
}

// Tells how many megabytes the pictures of a bundle take on a phone's graphics device, where every app has to share them
// with the system. Above a gigabyte, cheap phones end the game.
void OnPhones(benchmark::State& state, const char* bundle) {
    for (auto _ : state) {
        auto device = std::make_unique<StoringDevice>();
        // Taken before the move, since the stage owns the device afterwards. The object itself
        // stays where it is.
        const StoringDevice& phone = *device;
        Stage stage(std::move(device));
        // Leaves out the textures that the engine made for itself when the stage was set up.
        const size_t before = phone.bytes;
        for (Texture* picture : stage.LoadAll<Texture>(*Bundle::Open(HeavyMedia::Release("Android") / bundle)))
            picture->gpu();
        Tell(state, stage);
        state.counters["device_MB"] = double(phone.bytes - before) / 1e6;
    }
}

// Plays the sounds NAME0, NAME1 and so on for a moment, as many at once as `together`.
void Play(benchmark::State& state, const char* bundle, const std::string& name, int count, size_t together) {
    for (auto _ : state) {
        Stage stage;
        Bundle& sounds = stage.Open(bundle);
        stage.BeginLoading([&] {
            std::vector<std::shared_ptr<AssetRequest>> requests;
            for (int i = 0; i < count; ++i)
                requests.push_back(sounds.LoadAsync(fmt::format("{}{}", name, i), typeid(AudioClip)));
            return requests;
        });
        const std::vector<AudioClip*> clips = stage.Loaded<AudioClip>();
        SceneObject::Create("Ear").AddComponent<AudioListener>();
        // Plays the clips in groups: 500 clips with 25 together make 20 groups of 21 frames each.
        // The last group may be smaller. A value of 0 for together would never end.
        for (size_t first = 0; first < clips.size(); first += together) {
            SceneObject& player = SceneObject::Create("Player");
            stage.Frame([&] {
                for (size_t i = first; i < std::min(clips.size(), first + together); ++i)
                    player.AddComponent<AudioSource>().PlayOneShot(clips[i]);
            });
            for (int i = 0; i < 20; ++i) stage.Frame();
            // Ends the sources of this group, so that no more than `together` of them play at
            // once.
            Destroy(player);
        }
        Tell(state, stage);
    }
}

void Film(benchmark::State& state, const std::string& url) {
    for (auto _ : state) {
        Stage stage;
        // Real time, including the pauses between frames: what the player waits for a picture,
        // unlike the total, which counts the main thread alone.
        const double begin = Time::realTime();
        VideoPlayer& player = SceneObject::Create("Screen").AddComponent<VideoPlayer>();
        player.url = url;
        player.Play();
        stage.Until([&] { return player.texture() || player.hasFailed(); });
        state.counters["first_picture_ms"] = (Time::realTime() - begin) * 1000;
        // Plays past the second second of the film, so that steady decoding is measured along with
        // the start.
        stage.Until([&] { return player.time() > 2 || player.hasFailed(); });
        if (player.hasFailed()) return state.SkipWithError("the film can't be played");
        Tell(state, stage);
    }
}

// From a server that sends four megabytes a second.
void FilmFromTheWeb(benchmark::State& state) {
    const std::string film(AsText(ReadFile(HeavyMedia::Film())));
    sample::Listener server(0, [&](sample::Connection& connection) {
        const std::string request = connection.Read(), range = "Range: bytes=";
        // Reads the number after "bytes=" up to the first other character, so "bytes=100-" starts
        // the answer at byte 100. This lets the player jump within the film.
        const size_t begin = size_t(std::atoll(request.c_str() + request.find(range) + range.size()));
        connection.Write(fmt::format("HTTP/1.1 206 Partial Content\r\nContent-Range: bytes {}-{}/{}\r\n\r\n", begin,
                                     film.size() - 1, film.size()));
        // 40,000 bytes every 10 ms make four megabytes a second. The pace is set after the header.
        connection.SetPace({.pieceSize = 40'000, .pauseMs = 10});
        connection.Write(std::string_view(film).substr(begin));
    });
    // Port 0 above lets the system choose a free port, so the address has to be asked from the
    // server.
    Film(state, fmt::format("http://127.0.0.1:{}/film.mp4", server.port()));
}

// A chat window that shows 5,000 different letters in the end. A line of them is added in each frame.
template <class Line>
void Chat(benchmark::State& state) {
    Font::standard().Has(U'一');  // reads the font, which the first text of any game needs anyway
    for (auto _ : state) {
        Stage stage;
        Canvas& canvas = SceneObject::Create("Chat").AddComponent<Canvas>();
        // Each line takes the next 25 letters, which makes 200 lines in 200 frames. No letter
        // comes twice, so glyphs of earlier lines are of no help.
        for (char32_t letter = 0x4E00; letter < 0x4E00 + 5000;) {
            std::string words;
            for (int i = 0; i < 25; ++i) AppendUtf8(words, letter++);
            stage.Frame([&] {
                Line& line = SceneObject::Create("Line", &canvas.transform()).template AddComponent<Line>();
                line.rectTransform().SetSizeDelta({800, 30});
                line.SetFontSize(16);
                line.SetText(words);
            });
        }
        Tell(state, stage);
    }
}

// The bundles of tables and scripts, as they are shipped.
class ShippedData {
public:
    // The paths are global and lead into the folder of this object, so it has to live as long as
    // anything is loaded through them.
    ShippedData() {
        Register<DataLoader>("ConfigData.DataLoader");
        GamePath::writablePath = (folder_ / "user").string();
        GamePath::streamingAssetsAssetBundlePath = folder_.path().string();
    }
    void Ship(const std::string& bundle, const std::vector<PackedItem>& files) {
        WriteAtomically(folder_ / bundle, PackBundle(bundle, files));
    }
    template <class Row, class Fill>
    static PackedItem Table(int rows, Fill fill) {
        RawFile file;
        file.StartWrite(1 << 20);
        // The header is written from these three fields, so they must be set before WriteHeader.
        file.MaxKeys = Row::MAXKEY;
        file.CRC = Row::CRC;
        file.EntryCount = rows;
        file.WriteHeader();
        for (int id = 1; id <= rows; ++id) {
            Row row;
            row.id = id;
            fill(row);
            RawFileWritter::Write(file, row);
        }
        return {fs::path(Row::URL).filename().string(), "text", std::string(AsText(file.written()))};
    }

private:
    ScratchFolder folder_;
};

// The first skill of a game with 50,000 of them.
void Tables(benchmark::State& state) {
    constexpr int rows = 50'000;
    ShippedData data;
    PackedItem actions = ShippedData::Table<skillaction>(rows, [](skillaction& row) {
        row.RangeParam = {280 + row.id % 50, 150};
        row.distance = 150 + row.id % 700;
        row.hitact = {1};
        row.hiteff = {0, row.id % 900};
        row.resultType = 3;
    });
    PackedItem skills = ShippedData::Table<skillconfig>(rows, [](skillconfig& row) {
        row.name = fmt::format("反撩{}", row.id);
        row.AITags = {1};
        // The remainder is taken first, then multiplied: id 207 gives 300 + 7 * 50 = 650.
        row.cooldownTime = {300 + row.id % 100 * 50};
        row.delayTime = {{0, 220 + row.id % 30}};
        // Skill n refers to action n, and both tables have the same number of rows, so each skill
        // finds its action.
        row.behaviorid = row.mActionId = row.id;
        row.jsonData = fmt::format("{{\"power\":{}}}", row.id % 300);
    });
    // Goes through pointers, so that the items themselves are renamed and not copies of them.
    for (PackedItem* table : {&actions, &skills}) table->name = "rawdata." + table->name;
    data.Ship("config.ab", {actions, skills});
    data.Ship("data.ab", {});
    for (auto _ : state) {
        Stage stage;
        // Lets skills find their actions in the shipped table. The hook is global, so the earlier
        // one is kept and put back after the case.
        const auto asked = std::exchange(TableHost::GetSkillAction, [](int id) { return FindRow<skillaction>(id); });
        DataLoader& loader = SceneObject::Create("Loader").AddComponent<DataLoader>();
        loader.LoadConfigBundle();
        stage.Frame([&] {
            // Asks for the last row, and for its action, within the timed frame. Loading the
            // bundle came before and isn't counted.
            if (!FindRow<skillconfig>(rows)->mainAction) state.SkipWithError("the action is missing");
        });
        Tell(state, stage);
        TableHost::GetSkillAction = asked;
        TableOf<skillaction>().CreateData(0);
        TableOf<skillconfig>().CreateData(0);
    }
}

// Opens the bundle of scripts, 20 MB in 3,300 files.
void Scripts(benchmark::State& state) {
    std::vector<PackedItem> scripts;
    for (int i = 0; i < 3300; ++i) {
        std::string text;
        for (int line = 0; line < 120; ++line)
            text += fmt::format("local value{} = Find(\"Panel{}/Button\", {})\n", line, i % 70, i * line);
        // The dots in the name stand for folders: "windows.shop.window7" is asked for below as
        // "lua/windows/shop/window7".
        scripts.push_back({fmt::format("windows.shop.window{}", i), "text", text});
    }
    ShippedData data;
    data.Ship("binary.ab", scripts);
    for (auto _ : state) {
        Stage stage;
        DataLoader& loader = SceneObject::Create("Loader").AddComponent<DataLoader>();
        stage.Frame([&] { loader.LoadBinaryBundle(); });
        if (DataLoader::ReadData("lua/windows/shop/window7").empty()) state.SkipWithError("a script is missing");
        Tell(state, stage);
    }
}

void Packing(benchmark::State& state, const char* platform) {
    for (auto _ : state) {
        const ScratchFolder target;
        const HeavyMedia::Packing packing = HeavyMedia::Pack(target.path(), platform);
        // Pack measures its own time and size, so this case needs no stage.
        state.SetIterationTime(packing.seconds);
        state.counters["MB"] = packing.megabytes;
    }
}

void Register(const char* name, const std::function<void(benchmark::State&)>& run) {
    // Registers at run time, since the cases take arguments. The prefix in the name is what the
    // filter for these cases matches.
    benchmark::RegisterBenchmark(fmt::format("Media: {}", name).c_str(), run)
        ->Iterations(1)
        ->UseManualTime()
        ->Unit(benchmark::kMillisecond);
}
// The value itself isn't used. Its initialization runs the registrations before main starts the
// benchmarks.
const bool areRegistered = [] {
    Register("150 animations", Animations);
    Register("a small asset while large ones are read", SmallAssetWhileLargeOnesAreRead);
    // The device is made inside the lambda, so it comes into being when the case runs and not at
    // registration.
    Register("eleven new models, drawn in software", [](auto& state) { Skins(state, Device::OffScreen(1280, 720)); });
    Register("eleven new models", [](auto& state) { Skins(state, std::make_unique<StoringDevice>()); });
    Register("500 icons", Icons);
    Register("walls and lightmaps on phones", [](auto& state) { OnPhones(state, "map/city.ab"); });
    Register("500 icons on phones", [](auto& state) { OnPhones(state, "ui/icons.ab"); });
    Register("500 short sounds", [](auto& state) { Play(state, "sound/short.ab", "Sound", HeavyMedia::sounds, 25); });
    Register("a song", [](auto& state) { Play(state, "sound/songs.ab", "Song", 1, 1); });
    Register("eight songs at once",
             [](auto& state) { Play(state, "sound/songs.ab", "Song", HeavyMedia::songs, HeavyMedia::songs); });
    Register("a film", [](auto& state) { Film(state, "file://" + HeavyMedia::Film().string()); });
    Register("a film from the web", FilmFromTheWeb);
    Register("a chat of 5,000 letters", Chat<Text>);
    Register("a chat of 5,000 letters with outlines", Chat<TextMeshGraphic>);
    Register("tables of 50,000 skills", Tables);
    Register("3,300 scripts", Scripts);
    Register("packing", [](auto& state) { Packing(state, "Windows"); });
    Register("packing for phones", [](auto& state) { Packing(state, "Android"); });
    return true;
}();

}  // namespace
}  // namespace client
