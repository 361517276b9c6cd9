// Reading a data table of 10,000 rows and 10 columns, compared with simdjson reading the same rows from JSON into the
// same records.
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "client/files/DataLoader.h"
#include "client/files/RawDataDictionary.h"
#include "client/files/RawFileWritter.h"
#include "engine/files/Files.h"

namespace client {
namespace {

constexpr int rows = 10'000;

struct Row : RawData<int> {
    std::string bundle;
    int level = 0, group = 0, range = 0, delay = 0;
    float speed = 0, height = 0;
    bool visible = false;
    std::string text;
    BOOST_DESCRIBE_CLASS(Row, (RawData<int>), (bundle, level, group, range, delay, speed, height, visible, text), (),
                         ())
};

using Table = RawDataIntDictionary<Row>;

// The same rows as a data table and as JSON, written once for all benchmarks.
struct Files {
    ScratchFolder folder;
    std::string table = (folder / "rows.data").string(), json = (folder / "rows.json").string();

    Files() {
        DataLoader::loadFromBundle = false;
        RawDataConfig::rootPath = folder.path().string();
        RawFile out;
        out.StartWrite(1 << 20);
        for (int head : {1, 1, 1, 10}) out.WriteInt(head);
        out.WriteString("crc");
        out.WriteInt(rows);
        std::string text = "[";
        for (int i = 0; i < rows; ++i) {
            std::string bundle = fmt::format("character/monster_{}.ab", i), words = fmt::format("怪物{}", i % 100);
            RawFileWritter::Write(out, i * 7 + 1000);
            RawFileWritter::Write(out, bundle);
            for (int value : {i % 80, i % 12, i * 10, 300}) RawFileWritter::Write(out, value);
            RawFileWritter::Write(out, i * 0.25f);
            RawFileWritter::Write(out, 1.8f);
            RawFileWritter::Write(out, i % 2 == 0);
            RawFileWritter::Write(out, words);
            text += fmt::format(
                "{}{{\"id\":{},\"bundle\":\"{}\",\"level\":{},\"group\":{},\"range\":{},\"delay\":300,"
                "\"speed\":{},\"height\":1.8,\"visible\":{},\"text\":\"{}\"}}",
                i ? "," : "", i * 7 + 1000, bundle, i % 80, i % 12, i * 10, i * 0.25, i % 2 == 0, words);
        }
        WriteAtomically(table, out.written());
        WriteAtomically(json, text + "]");
    }
};

Files& files() {
    static Files files;
    return files;
}

int64_t Sum(const RecordStore<int, Row>& records) {
    int64_t sum = 0;
    for (const Row& row : records)
        sum += row.id + row.range + int64_t(row.speed * 4) + row.visible + row.bundle.size() + row.text.size();
    return sum;
}

void ReadJson(const std::string& path, RecordStore<int, Row>& records) {
    static simdjson::ondemand::parser parser;
    simdjson::padded_string text = simdjson::padded_string::load(path);
    simdjson::ondemand::document document = parser.iterate(text);
    records.Reserve(rows);
    for (simdjson::ondemand::object object : document.get_array()) {
        records.Add([&](Row& row) {
            row.id = int(object.find_field("id").get_int64());
            row.bundle = std::string_view(object.find_field("bundle"));
            row.level = int(object.find_field("level").get_int64());
            row.group = int(object.find_field("group").get_int64());
            row.range = int(object.find_field("range").get_int64());
            row.delay = int(object.find_field("delay").get_int64());
            row.speed = float(object.find_field("speed").get_double());
            row.height = float(object.find_field("height").get_double());
            row.visible = object.find_field("visible").get_bool();
            row.text = std::string_view(object.find_field("text"));
        });
    }
}

void TableOurs(benchmark::State& state) {
    Files& made = files();
    int64_t sum = 0;
    for (auto _ : state) {
        Table table("rows", 10, 1, "crc");
        table.ReadAll();
        sum = Sum(table.GetData());
    }
    RecordStore<int, Row> same;
    ReadJson(made.json, same);
    if (sum != Sum(same)) state.SkipWithError("the rows differ");
}

void TableSimdjson(benchmark::State& state) {
    Files& made = files();
    for (auto _ : state) {
        RecordStore<int, Row> records;
        ReadJson(made.json, records);
        benchmark::DoNotOptimize(Sum(records));
    }
}

void KeyOurs(benchmark::State& state) {
    files();
    Table table("rows", 10, 1, "crc");
    int key = 0;
    for (auto _ : state) benchmark::DoNotOptimize(table.Get(1000 + (key = (key + 4093) % rows) * 7));
}

void KeyHashMap(benchmark::State& state) {
    std::unordered_map<int, Row*> map;
    files();
    Table table("rows", 10, 1, "crc");
    for (Row& row : table.GetData()) map[row.id] = &row;
    int key = 0;
    for (auto _ : state) benchmark::DoNotOptimize(map.find(1000 + (key = (key + 4093) % rows) * 7)->second);
}

BENCHMARK(TableOurs);
BENCHMARK(TableSimdjson);
BENCHMARK(KeyOurs);
BENCHMARK(KeyHashMap);

}  // namespace
}  // namespace client
