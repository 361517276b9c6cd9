// Reading JSON records by their class descriptions, compared with simdjson and hand-written reading code.
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "bench/Ratio.h"
#include "engine/json/Records.h"

namespace engine {
namespace {

struct Monster {
    // Whole numbers, fractions, a flag, strings, a list and a nested vector, so that reading needs
    // several kinds of conversion.
    int id = 0;
    std::string name;
    int level = 0, camp = 0, range = 0;
    float speed = 0, height = 0;
    bool visible = false;
    std::string bundle;
    std::vector<int> skills;
    Vec3 home;
    // ReadByHand asks for the fields in this same order.
    BOOST_DESCRIBE_CLASS(Monster, (), (id, name, level, camp, range, speed, height, visible, bundle, skills, home), (),
                         ())
};

const std::string& Text() {
    // Built once, at the first call, and then shared by both readers.
    static const std::string text = [] {
        // Monster 10 gets id 70, speed 2.5, skills 10 to 12 and home (5, 2, -1.25). Apart from the
        // height, the fractions are exact in binary.
        std::vector<Monster> monsters(2000);
        for (int i = 0; i < 2000; ++i)
            monsters[size_t(i)] = {i * 7,
                                   fmt::format("怪物{}", i),
                                   i % 80,
                                   i % 5,
                                   i * 10,
                                   i * 0.25f,
                                   1.8f,
                                   i % 2 == 0,
                                   fmt::format("character/monster_{}.ab", i),
                                   {i, i + 1, i + 2},
                                   {i * 0.5f, 2, -i * 0.125f}};
        return WriteJson(monsters);
    }();
    return text;
}

// Reduces the records to one number that both readers must agree on. Strings count in bytes: for
// monster 10 the sum is 70 + 2.5 + 12 - 1.25 + 8 + 23 = 114.25. The list of skills must not be
// empty.
double Sum(const std::vector<Monster>& monsters) {
    double sum = 0;
    for (const Monster& each : monsters)
        sum += each.id + each.speed + each.skills.back() + each.home.z + double(each.name.size() + each.bundle.size());
    return sum;
}

std::vector<Monster> ReadByHand(const simdjson::padded_string& text) {
    // Static, so that its buffers are reused by later calls. It can serve only one document at a
    // time.
    static simdjson::ondemand::parser parser;
    std::vector<Monster> monsters;
    simdjson::ondemand::document document = parser.iterate(text);
    for (simdjson::ondemand::object object : document.get_array()) {
        Monster& each = monsters.emplace_back();
        // find_field searches forward from the last field read, which is fast but needs the calls
        // in the order of the text. A missing field or a wrong type throws at the conversion.
        each.id = int(object.find_field("id").get_int64());
        // The view points into the parser's memory; the assignment copies it into the record,
        // which outlives the document.
        each.name = std::string_view(object.find_field("name"));
        each.level = int(object.find_field("level").get_int64());
        each.camp = int(object.find_field("camp").get_int64());
        each.range = int(object.find_field("range").get_int64());
        each.speed = float(object.find_field("speed").get_double());
        each.height = float(object.find_field("height").get_double());
        each.visible = object.find_field("visible").get_bool();
        each.bundle = std::string_view(object.find_field("bundle"));
        // Has to be read to its end before home, which follows it in the text.
        for (auto skill : object.find_field("skills").get_array()) each.skills.push_back(int(skill.get_int64()));
        simdjson::ondemand::object home = object.find_field("home").get_object();
        each.home.x = float(home.find_field("x").get_double());
        each.home.y = float(home.find_field("y").get_double());
        each.home.z = float(home.find_field("z").get_double());
    }
    return monsters;
}

void RecordsBesideSimdjson(benchmark::State& state) {
    // simdjson reads a little past the end of its input, so it needs a copy with padding. That
    // copy is made once, outside the timing.
    const simdjson::padded_string padded(Text());
    MeasureRatio(
        state, [] { return Sum(ReadJson<std::vector<Monster>>(Text())); }, [&] { return Sum(ReadByHand(padded)); });
    // Counts the text once per iteration although both readers go through it, because the reported
    // time is that of ReadJson alone.
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Text().size()));
}
// MeasureRatio sets the time of each iteration itself.
BENCHMARK(RecordsBesideSimdjson)->UseManualTime();

}  // namespace
}  // namespace engine
