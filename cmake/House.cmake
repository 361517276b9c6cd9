# The project's own functions for adding targets. Each folder is a target, and its sources are found automatically, so
# that there are no lists of files to maintain.

include(GoogleTest)

# Includes only the precompiled header. CMake's default also adds -include with a path that contains the build folder,
# which would become part of ccache's key.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
set(CMAKE_PCH_PROLOGUE "")  # CMake's default would suppress warnings in our own headers

# house_precompile(target headers...): precompiles the headers that most files of the target include. Without headers,
# reuses those of the library `precompiled_by`.
set(precompiled_by engine)
function(house_precompile target)
  if(NOT ARGN)
    target_precompile_headers(${target} REUSE_FROM ${precompiled_by})
    return()
  endif()
  set(headers ${ARGN})
  list(TRANSFORM headers PREPEND ${CMAKE_SOURCE_DIR}/)
  target_precompile_headers(${target} PRIVATE ${headers})
  # With CCACHE_PCH_EXTSUM, ccache hashes this file instead of the precompiled header, whose contents differ between
  # build folders. So this file contains the preprocessed text of all included headers, with paths relative to the build
  # folder.
  set(header ${CMAKE_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx)
  set(sum ${header}.pch.sum)
  set(folders "$<TARGET_PROPERTY:${target},INCLUDE_DIRECTORIES>")
  file(RELATIVE_PATH top ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
  set(named ${ARGN})
  list(TRANSFORM named PREPEND "-include;")
  # The source file itself is the empty one that CMake creates for each precompiled header. /dev/null wouldn't do: its
  # timestamp changes when the machine restarts, which would rebuild everything.
  add_custom_command(OUTPUT ${sum} DEPFILE ${sum}.d VERBATIM COMMAND_EXPAND_LISTS
                     COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -x c++ -E -MD -MF ${sum}.d -MQ ${sum} -o ${sum}
                             -I${top} "$<$<BOOL:${folders}>:-I$<JOIN:${folders},;-I>>" ${named}
                             CMakeFiles/${target}.dir/cmake_pch.hxx.cxx)
  # a separate target, so that the `sum` file can be created before the libraries are built
  add_custom_target(${target}_sum DEPENDS ${sum})
  add_dependencies(${target} ${target}_sum)
  # CMake gives the generated list of headers an old timestamp, so only the dependency on the `sum` file triggers the
  # rebuild.
  set_source_files_properties(${header}.cxx PROPERTIES OBJECT_DEPENDS ${sum})
endfunction()

# Parsing headers takes most of the build time. Release builds compile each folder as a single file, so that its headers
# are parsed only once. Development builds compile each file separately: an edit recompiles only one file, and missing
# includes are detected.
option(JOIN_FOLDERS "compile all files of a folder as one" OFF)

# house_library(name [APART] [FOLDER folders...] [WITHOUT folders...] [PRECOMPILE headers...] LINK libraries...):
# creates a static library from all sources below the folders; the default is the folder `name`. With APART, files are
# never joined, since they define the same names in anonymous namespaces.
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

# house_program(name FOLDER folder LINK libraries...): creates a program from all sources below a folder.
function(house_program name)
  cmake_parse_arguments(arg "" "FOLDER" "LINK" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${arg_FOLDER}/*.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE ${arg_LINK})
  house_precompile(${name})
endfunction()

# house_tests: creates one test program per folder below tests/, for example test_engine_core for tests/engine/core. The
# names of its tests begin with the folder, so that `./test net/` runs the tests of the network code. TEST_FOLDERS, a
# regular expression, limits the folders that are built. Each call creates the programs for the folders that match the
# regular expression FOLDERS; the last call takes the remaining folders. Thus the tests of lower modules link only lower
# modules, and aren't rebuilt when a higher module changes. WORLD is the fixture that most tests of the call use, such
# as engine/core/TestWorld; its header is precompiled. The target `tests` builds all test programs.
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
    if(TARGET TestWorld AND NOT world STREQUAL TestWorld)  # all further fixtures are based on this one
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
                         # With threads of its own, the software renderer causes false reports of the leak check.
                         ENVIRONMENT LP_NUM_THREADS=0 ENVIRONMENT_MODIFICATION MESA_SHADER_CACHE_DISABLE=set:true)
  endforeach()
endfunction()

# house_fuzz_targets: creates a target for each parser of untrusted data, for example from fuzz/RichTextFuzz.cpp with
# the inputs in fuzz/corpus/RichText. Normally, these programs replay their inputs as a test. With FUZZ=ON (clang only),
# they search for new failing inputs.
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

# house_benchmarks: creates one program with all benchmarks. Each file compares our code with a plain baseline. The test
# only checks that the program runs, without the cases that take long.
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
  add_test(NAME ${TEST_PREFIX}bench COMMAND bench --benchmark_min_time=0.001 --benchmark_filter=-^Media WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  # The benchmark library exits with 0 even if a case reports an error.
  set_tests_properties(${TEST_PREFIX}bench PROPERTIES FAIL_REGULAR_EXPRESSION "ERROR OCCURRED")
endfunction()
