# The house's own way to add targets: a folder is a target, its sources are found, nobody keeps lists.

include(GoogleTest)

# The precompiled file alone is enough; CMake's extra -include would put this folder's path into ccache's key.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
set(CMAKE_PCH_PROLOGUE "")  # it would silence the warnings of our own headers

# house_precompile(target headers...): what most of its files read, read once; without headers, what `engine` reads.
function(house_precompile target)
  if(NOT ARGN)
    target_precompile_headers(${target} REUSE_FROM engine)
    return()
  endif()
  set(headers ${ARGN})
  list(TRANSFORM headers PREPEND ${CMAKE_SOURCE_DIR}/)
  target_precompile_headers(${target} PRIVATE ${headers})
  # With CCACHE_PCH_EXTSUM ccache compares this text of all that was read, not the file, which differs by folder: so the
  # text names its headers as seen from the build's folder.
  set(header ${CMAKE_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx)
  set(sum ${header}.pch.sum)
  set(folders "$<TARGET_PROPERTY:${target},INCLUDE_DIRECTORIES>")
  file(RELATIVE_PATH top ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
  set(named ${ARGN})
  list(TRANSFORM named PREPEND "-include;")
  add_custom_command(OUTPUT ${sum} DEPFILE ${sum}.d VERBATIM COMMAND_EXPAND_LISTS
                     COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -x c++ -E -MD -MF ${sum}.d -MQ ${sum} -o ${sum}
                             -I${top} "$<$<BOOL:${folders}>:-I$<JOIN:${folders},;-I>>" ${named} /dev/null)
  add_custom_target(${target}_sum DEPENDS ${sum})  # of its own, so that it needn't wait for the libraries
  add_dependencies(${target} ${target}_sum)
  # CMake gives the list of headers an old date; the sum tells that it changed.
  set_source_files_properties(${header}.cxx PROPERTIES OBJECT_DEPENDS ${sum})
endfunction()

# Reading headers takes most of a build: a player's reads them once for each folder. Whoever works on one file compiles
# that one alone, and hears of an include that it misses.
option(JOIN_FOLDERS "compile all files of a folder as one" OFF)

# house_library(name [APART] [FOLDER folders...] [WITHOUT folders...] [PRECOMPILE headers...] LINK libraries...): the
# static library of some folders, by default of the one called `name`. APART: its files have private names in common.
function(house_library name)
  cmake_parse_arguments(arg "APART" "" "FOLDER;WITHOUT;PRECOMPILE;LINK" ${ARGN})
  if(NOT arg_FOLDER)
    set(arg_FOLDER ${name})
  endif()
  list(TRANSFORM arg_FOLDER APPEND "/*.cpp")
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${arg_FOLDER})
  foreach(folder ${arg_WITHOUT})
    list(FILTER sources EXCLUDE REGEX "^${folder}/")
  endforeach()
  if(NOT sources)
    add_library(${name} INTERFACE)
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC ${arg_LINK})
  house_precompile(${name} ${arg_PRECOMPILE})
  if(JOIN_FOLDERS AND NOT arg_APART)
    set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
    foreach(source ${sources})
      get_filename_component(folder ${source} DIRECTORY)
      string(MAKE_C_IDENTIFIER ${folder} folder)
      set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder})
    endforeach()
  endif()
endfunction()

# house_program(name FOLDER folder LINK libraries...): a program from all sources of a folder.
function(house_program name)
  cmake_parse_arguments(arg "" "FOLDER" "LINK" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${arg_FOLDER}/*.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${arg_LINK})
  house_precompile(${name})
endfunction()

# One test program for each folder below tests/, named after it: tests/engine/core -> test_engine_core. Its tests carry
# the folder in their names, so that `./test net` runs what belongs to the network. TEST_FOLDERS (a regular expression)
# leaves the other folders out. FOLDERS (one more) says for which of them a call is meant, the last one takes the rest:
# what links the engine or the lower rooms alone isn't built anew for each change above. WORLD is the fixture that most of
# them read, as engine/core/TestWorld: its header is precompiled. `tests` builds them all.
set(TEST_FOLDERS "" CACHE STRING "which test folders to build, all when empty")
set(TEST_PREFIX "" CACHE STRING "put before the names of all tests")

add_custom_target(tests)

function(house_tests)
  cmake_parse_arguments(arg "" "FOLDERS;WORLD" "LINK" ${ARGN})
  file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR}/tests/*Test.cpp)
  set(folders "")
  foreach(file ${files})
    get_filename_component(folder ${file} DIRECTORY)
    list(APPEND folders ${folder})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  if(TEST_FOLDERS)
    list(FILTER folders INCLUDE REGEX "${TEST_FOLDERS}")
  endif()
  if(arg_FOLDERS)
    list(FILTER folders INCLUDE REGEX "${arg_FOLDERS}")
  endif()
  get_filename_component(world ${arg_WORLD} NAME)
  if(folders AND NOT TARGET ${world})
    add_library(${world} STATIC ${CMAKE_SOURCE_DIR}/tests/${arg_WORLD}.cpp)
    target_link_libraries(${world} PUBLIC ${arg_LINK} GTest::gmock)
    if(TARGET TestWorld AND NOT world STREQUAL TestWorld)  # the first; all others are built upon it
      target_link_libraries(${world} PUBLIC TestWorld)
    endif()
    house_precompile(${world} ${PRECOMPILED} tests/${arg_WORLD}.h)
  endif()
  foreach(folder ${folders})
    string(REPLACE "/" "_" name test_${folder})
    if(TARGET ${name})
      continue()
    endif()
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*Test.cpp)
    add_executable(${name} ${sources})
    add_dependencies(tests ${name})
    target_link_libraries(${name} PRIVATE ${world} ${arg_LINK} GTest::gtest_main)
    target_precompile_headers(${name} REUSE_FROM ${world})
    gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 120 TEST_PREFIX "${TEST_PREFIX}${folder}/"
                         WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES TIMEOUT 600
                         # The software driver works on the test's own thread: its others upset the leak check.
                         ENVIRONMENT LP_NUM_THREADS=0 ENVIRONMENT_MODIFICATION MESA_SHADER_CACHE_DISABLE=set:true)
  endforeach()
endfunction()

# Every parser of outside bytes: fuzz/RichTextFuzz.cpp with its inputs in fuzz/corpus/RichText. The tests replay these;
# with FUZZ=ON (clang) the same files become programs that hunt for new ones.
option(FUZZ "build the fuzz targets for hunting" OFF)
function(house_fuzz_targets)
  cmake_parse_arguments(arg "" "" "LINK" ${ARGN})
  file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/fuzz/*Fuzz.cpp)
  foreach(file ${files})
    get_filename_component(name ${file} NAME_WE)
    string(REPLACE Fuzz "" corpus ${name})
    set(target fuzz_${corpus})
    if(FUZZ)
      add_executable(${target} ${file})
      target_link_options(${target} PRIVATE -fsanitize=fuzzer)
    else()
      add_executable(${target} ${file} ${CMAKE_SOURCE_DIR}/fuzz/Replay.cpp)
      add_test(NAME ${TEST_PREFIX}fuzz/${corpus} COMMAND ${target} ${CMAKE_SOURCE_DIR}/fuzz/corpus/${corpus}
               WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
      set_tests_properties(${TEST_PREFIX}fuzz/${corpus} PROPERTIES TIMEOUT 120)
    endif()
    target_link_libraries(${target} PRIVATE ${arg_LINK})
    house_precompile(${target})
  endforeach()
endfunction()

# One program for all figures: each file measures ours beside a plain baseline. The tests only see whether it runs.
function(house_benchmarks)
  cmake_parse_arguments(arg "" "" "LINK" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/*.cpp)
  if(NOT sources)
    return()
  endif()
  file(GLOB messages CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/bench/*.proto)
  add_executable(bench ${sources} ${messages})
  set(generated ${CMAKE_BINARY_DIR}/generated)
  file(MAKE_DIRECTORY ${generated})
  protobuf_generate(TARGET bench LANGUAGE cpp PROTOC_OUT_DIR ${generated})
  target_include_directories(bench PRIVATE ${generated})
  target_link_libraries(bench PRIVATE ${arg_LINK} protobuf::libprotobuf benchmark::benchmark)
  house_precompile(bench)
  add_test(NAME ${TEST_PREFIX}bench COMMAND bench --benchmark_min_time=0.001 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  # The library tells of cases that failed, and ends with 0 all the same.
  set_tests_properties(${TEST_PREFIX}bench PROPERTIES FAIL_REGULAR_EXPRESSION "ERROR OCCURRED")
endfunction()
