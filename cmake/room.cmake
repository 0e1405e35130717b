# How every library of the project is built.

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(LLD ld.lld)
if(LLD)
  add_link_options(-fuse-ld=lld)
endif()

# Contracted or reordered float arithmetic would make two builds disagree.
add_compile_options(-Wall -Wextra -Werror -ffp-contract=off)
option(VOBRK_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
if(VOBRK_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
else()
  # A net for overflow in the shipped build; it would blind the sanitizer.
  add_compile_options(-fwrapv)
endif()

# Simulation-only builds (the golden runner) have none of the system's compiled libraries.
option(VOBRK_HEADLESS_CORE "Build only what needs no compiled library" OFF)
if(NOT VOBRK_HEADLESS_CORE)
  find_package(GTest REQUIRED)
  find_package(benchmark REQUIRED)
endif()

# room(path [USES room...] [LIBS library...])
#
# Builds the sources below `path` as the library path_with_underscores, its tests
# from tests/path and its benchmarks from bench/path. Rooms are linked whole,
# because classes register themselves where they are defined and a linker drops
# what nobody calls.
function(room path)
  cmake_parse_arguments(ROOM "" "" "USES;LIBS" ${ARGN})
  string(REPLACE "/" "_" name ${path})
  file(GLOB sources CONFIGURE_DEPENDS ${path}/*.cpp ${path}/*/*.cpp)
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
  foreach(used ${ROOM_USES})
    string(REPLACE "/" "_" used ${used})
    target_link_libraries(${name} PUBLIC $<LINK_LIBRARY:WHOLE_ARCHIVE,${used}>)
  endforeach()
  target_link_libraries(${name} PUBLIC ${ROOM_LIBS})
  if(VOBRK_HEADLESS_CORE)
    return()
  endif()

  file(GLOB tests CONFIGURE_DEPENDS tests/${path}/*.cpp)
  if(tests)
    add_executable(test_${name} ${tests})
    target_link_libraries(test_${name} $<LINK_LIBRARY:WHOLE_ARCHIVE,${name}> GTest::gmock GTest::gtest_main)
    add_test(NAME ${path} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  endif()
  file(GLOB benches CONFIGURE_DEPENDS bench/${path}/*.cpp)
  if(benches)
    add_executable(bench_${name} ${benches})
    target_link_libraries(bench_${name} $<LINK_LIBRARY:WHOLE_ARCHIVE,${name}> benchmark::benchmark_main)
  endif()
endfunction()

# program(name SOURCES file... USES room... [LIBS library...])
function(program name)
  cmake_parse_arguments(PROGRAM "" "" "SOURCES;USES;LIBS" ${ARGN})
  add_executable(${name} ${PROGRAM_SOURCES})
  foreach(used ${PROGRAM_USES})
    string(REPLACE "/" "_" used ${used})
    target_link_libraries(${name} $<LINK_LIBRARY:WHOLE_ARCHIVE,${used}>)
  endforeach()
  target_link_libraries(${name} ${PROGRAM_LIBS})
endfunction()
