# All libraries come from system packages, which tools/packages.txt lists.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)

set(ENGINE_LIBRARIES Threads::Threads)
foreach(package luajit libcurl libzip zlib openssl libpcre2-8 sdl2 epoxy egl freetype2 harfbuzz fontconfig bullet
                openal sndfile soundtouch libavcodec libavformat libavutil libswscale libswresample libpng libjpeg fmt)
  string(MAKE_C_IDENTIFIER ${package} id)
  pkg_check_modules(${id} REQUIRED IMPORTED_TARGET ${package})
  list(APPEND ENGINE_LIBRARIES PkgConfig::${id})
endforeach()
# found by file name: the pkg-config files of the first two require another version of Lua, that of FriBidi would only
# shorten the names of its headers, and the last one has none
foreach(library lua5.1-lpeg lua5.1-cjson fribidi astcenc)
  find_library(${library} ${library} REQUIRED)
  list(APPEND ENGINE_LIBRARIES ${${library}})
endforeach()
list(APPEND ENGINE_LIBRARIES Recast Detour DetourTileCache boost_json)

find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(Protobuf REQUIRED)
list(APPEND ENGINE_LIBRARIES protobuf::libprotobuf)
