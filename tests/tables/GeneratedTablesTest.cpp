#include <gmock/gmock.h>

#include "client/files/DataLoader.h"
#include "client/files/RawFileWritter.h"
#include "client/tables/AllTables.h"
#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

// Fill() writes a value that depends on the seed, and returns a letter for the column's type.
char Fill(int& value, int seed) {
    value = seed;
    return 'i';
}
char Fill(float& value, int seed) {
    value = seed + 0.25f;
    return 'f';
}
char Fill(bool& value, int seed) {
    value = seed % 2;
    return 'b';
}
char Fill(std::string& value, int seed) {
    value = "text " + std::to_string(seed);
    return 's';
}
char Fill(SharedList<int>& value, int seed) {
    value = {seed, 2, 3};
    return 'I';
}
char Fill(SharedList<float>& value, int seed) {
    value = {float(seed), 0.5f};
    return 'F';
}
char Fill(SharedList<std::string>& value, int seed) {
    value = {"a", std::to_string(seed)};
    return 'S';
}
char Fill(SharedList<SharedList<int>>& value, int seed) {
    value = {{seed}, {1, 2, 3}};
    return 'L';
}
char Fill(SharedList<strIntData>& value, int seed) {
    value = {{"p", seed}};
    return 'P';
}
char Fill(SharedList<skill_behavior_config_intParam>& value, int seed) {
    value = {{"n", seed}};
    return 'N';
}
char Fill(SharedList<skill_behavior_config_floatParam>& value, int seed) {
    value = {{"m", seed * 0.5f}};
    return 'M';
}

char Fill(SharedList<bool>& value, int seed) {
    value = {seed % 2 == 0, true};
    return 'B';
}
char Fill(SharedList<SharedList<SharedList<float>>>& value, int seed) {
    value = {{{float(seed)}}};
    return 'W';
}
char Fill(SharedList<SharedList<SharedList<int>>>& value, int seed) {
    value = {{{seed}, {4, 5, 6}}};
    return 'X';
}
char Fill(SharedList<entity_hud_option_mt_conf>& value, int seed) {
    value = {{seed, 1, 2}};
    return 'T';
}
char Fill(SharedList<entity_hud_option_entity_conf>& value, int seed) {
    value = {{seed, 3, 4}};
    return 'E';
}
char Fill(SharedList<shaderconfig_color>& value, int seed) {
    value = {{"c", {float(seed), 2, 3}}};
    return 'C';
}
char Fill(SharedList<shaderconfig_floats>& value, int seed) {
    value = {{"f", float(seed)}};
    return 'D';
}
char Fill(SharedList<shaderconfig_vectors>& value, int seed) {
    value = {{"v", float(seed), 1, 2, 3}};
    return 'V';
}

template <class Row, class Visit>
void ForEachColumn(Visit visit) {
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<Row, mod_public | mod_inherited>>(visit);
}

struct GeneratedTablesTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    GeneratedTablesTest() {
        DataLoader::loadFromBundle = false;
        RawDataConfig::rootPath = folder.path().string();
    }
    ~GeneratedTablesTest() { DataLoader::loadFromBundle = true; }

    // Packs two rows and reads them through the type's own table. `columns` lists the column types of existing files, a
    // letter for each column.
    int checked = 0;
    template <class Row>
    void Check(const std::string& columns) {
        SCOPED_TRACE(Row::URL);
        ++checked;
        RawFile file;
        file.StartWrite(1024);
        file.MaxKeys = Row::MAXKEY;
        EXPECT_EQ(columns.size(), Row::MAXKEY + (std::is_same_v<Row, skilllookup> ? 1 : 0));
        file.CRC = Row::CRC;
        file.EntryCount = 2;
        file.WriteHeader();
        std::array<Row, 2> rows;
        std::string found;
        for (int i = 0; i < 2; ++i) {
            int seed = 100 * i;
            ForEachColumn<Row>([&](auto column) {
                char kind = Fill(rows[i].*column.pointer, ++seed);
                if (i == 0) found += kind;
            });
            RawFileWritter::Write(file, rows[i]);
        }
        EXPECT_EQ(found, columns);
        WriteAtomically(JoinPath(folder.path().string(), Row::URL) + ".data", file.written());

        // Rows that compute values after reading are compared in their packed form.
        if constexpr (requires(Row row) { row.DoneRead(""); }) {
            RawFile in;
            in.ReadFile(file.written());
            for (const Row& row : rows) {
                Row read;
                RawFileReaderUtils::ReadColumns(in, read);
                EXPECT_EQ(Packed(read), Packed(row));
            }
            EXPECT_TRUE(in.EndOfFile());
        } else {
            auto table = [] {
                if constexpr (std::is_same_v<decltype(Row::id), int>)
                    return Row::CreateRawDataIntDictionary();
                else
                    return Row::CreateRawDataDictionary();
            }();
            for (const Row& row : rows) {
                Row* read = table->Get(row.id);
                ASSERT_TRUE(read);
                EXPECT_EQ(Packed(*read), Packed(row));
            }
        }
    }
    template <class Row>
    static Bytes Packed(const Row& row) {
        RawFile file;
        file.StartWrite(1024);
        RawFileWritter::Write(file, row);
        return file.written();
    }
};

TEST_F(GeneratedTablesTest, EveryTableReadsItsPackedRows) {
    Check<actorinitconfig>("iiiiii");
    Check<aiconfig>("iiiiibiIbb");
    Check<alarmconfig>("is");
    Check<areaattributeconfig>("iiIs");
    Check<attachmentcommonconfig>("isssIsiP");
    Check<attachmentConfig>("isssssssPs");
    Check<attachmentfaceconfig>("isssssiP");
    Check<attachmenthairconfig>("isssssiP");
    Check<attachmenthatconfig>("isssssiP");
    Check<attachmenttableconfig>("i");
    Check<attachmentweaponconfig>("isssssiP");
    Check<attachmentwingconfig>("isssssiP");
    Check<buff_effect_extra_prop>("ibbi");
    Check<buff_effect_lua_should_care>("i");
    Check<charactermodelconfig>("issssIFFsfssPFFFFsFfffffiSiIIis");
    Check<common_behavior_config>("isfiISF");
    Check<commonconfig>("iisssssssssssssssSSiiiifiIIiiiiiiiiiiiii");
    Check<dropexteriorid_outfit_config>("iI");
    Check<dropobject_outfit_config>("iIiiFiIIbbs");
    Check<dropobject_outfit_lookup>("iI");
    Check<effectactiveconfig>("iI");
    Check<entity_attr_desc>("issssis");
    Check<haloconfig>("iIs");
    Check<hud_flowtypeconfig>("iiSis");
    Check<innershow_config>("isbbbibbs");
    Check<lang>("ss");
    Check<monstersoundconfig>("iii");
    Check<mountconfig>("iii");
    Check<mountoffsetconfig>("iFs");
    Check<movieconfig>("iSIs");
    Check<multimountconfig>("iS");
    Check<pet_property_base_conf>("iii");
    Check<petaiconfig>("iIiiiiiiiiiIiiiiiis");
    Check<playeraiconfig>("ii");
    Check<rolebackgroundshowconfig>("isss");
    Check<runeconfig>("iIs");
    Check<sceneareaconfig>("iIFs");
    Check<sceneconfig>("iisiiiIIIiisFbbbbs");
    Check<scenecullrule>("isiii");
    Check<scenejumpaction>("iIfifiii");
    Check<scenesoundindexconfig>("iLis");
    Check<skill_behavior_config>("isNMi");
    Check<skill_common_config>("iIII");
    Check<soundconfig>("issbiis");
    Check<textreplaceconfig>("iss");
    Check<throneconfig>("iIs");
    Check<uishaderreplayconfig>("iss");
    Check<wingshowconfig>("iIbs");
    Check<zhibaomodelconfig>("iFiiFFiIis");
    Check<buffconfig>("iiiiWiiiiiibIiiiiIiiiissIIIiisbIbibsIbbbsiisfiisi");
    Check<camera_config>("iffffFffffsFfIiFiis");
    Check<effectconfig>("isbsbFFFiss");
    Check<entity_hud_option>("iiiTEbs");
    Check<entityscriptoptions>("ibsBBibiiiIIII");
    Check<itemlookup>("isiiii");
    Check<monstertype>("iiiiiiiisiibbibis");
    Check<mountappearanceconf>("iFF");
    Check<pet_common_config>("iIiiILiifiifff");
    Check<shaderconfig>("sssbSCDVs");
    Check<skillaction>("iiiiIiiiILbiiiIiiiiIiIiIiSfssIIIIIsi");
    Check<skillconfig>("isiiiiIiiiiiiiiLiIIIiXiiiIiiiiiLiIs");
    Check<skilllookup>("iIIIs");
    Check<teleportconfig>("iiiiiiiIIiiifis");
    EXPECT_EQ(checked, boost::mp11::mp_size<AllTables>::value);
}

}  // namespace
}  // namespace client
