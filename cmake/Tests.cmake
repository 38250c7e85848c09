# The test programs and the benchmarks. CTest runs each test suite by itself and calls it
# PROGRAM/SUITE, for example engine/Log.

find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
enable_testing()

# Only one file knows where the clone lies; the others are the same in every clone, and ccache finds them again.
set_source_files_properties(tests/main.cpp PROPERTIES COMPILE_DEFINITIONS KITE_SOURCE_DIR="${CMAKE_SOURCE_DIR}")

# Makes the program NAME-tests.
function(add_test_program name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "SOURCES;LIBRARIES")
    set(program ${name}-tests)
    add_executable(${program} ${arg_SOURCES} tests/main.cpp)
    target_include_directories(${program} PRIVATE . src)
    target_link_libraries(${program} PRIVATE ${arg_LIBRARIES} GTest::gtest)
    # Or the shared cache of the compiler would tell a failure with the path of another clone.
    target_compile_options(${program} PRIVATE -fmacro-prefix-map=${CMAKE_SOURCE_DIR}/=)

    # The program itself says which suites it has, once it is built.
    set(suites ${CMAKE_BINARY_DIR}/${name}-suites.cmake)
    add_custom_command(TARGET ${program} POST_BUILD VERBATIM
        COMMAND ${CMAKE_SOURCE_DIR}/cmake/list-suites $<TARGET_FILE:${program}> ${name} ${suites})
    file(WRITE ${CMAKE_BINARY_DIR}/${name}-include.cmake "include([=[${suites}]=] OPTIONAL)\n")
    set_property(DIRECTORY ${CMAKE_SOURCE_DIR} APPEND PROPERTY
        TEST_INCLUDE_FILES ${CMAKE_BINARY_DIR}/${name}-include.cmake)
endfunction()

set(threadTests "tests/.*ThreadTests\\.cpp")

find_sources(engineTests tests/engine EXCEPT ${threadTests} JOINED)
add_test_program(engine SOURCES ${engineTests} LIBRARIES engine PkgConfig::ServerLibraries)

find_sources(gameTests tests EXCEPT tests/main.cpp tests/engine/ tests/server/ tests/journeys/ ${threadTests} JOINED)
add_test_program(game SOURCES ${gameTests} LIBRARIES game)

find_sources(serverTests tests/server EXCEPT ${threadTests} JOINED)
add_test_program(server SOURCES ${serverTests} tests/Allocations.cpp LIBRARIES server-lib)
use_precompiled(TestLibraries.h TARGETS engine-tests game-tests server-tests)

# The real client against the real server.
function(add_journey name file)
    add_test(NAME journeys/${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
        COMMAND tools/play-journey ${CMAKE_BINARY_DIR} ${file} ${ARGN})
    set_tests_properties(journeys/${name} PROPERTIES TIMEOUT 1200 COST 100)
endfunction()

file(GLOB journeys CONFIGURE_DEPENDS ${CLONE_PATTERN}/tests/journeys/*.txt)
foreach(journey ${journeys})
    cmake_path(GET journey STEM name)
    add_journey(${name} ${journey})
endforeach()

# What everybody sees also fits, and is translated, in the other languages.
foreach(language ru ar)
    foreach(name Hub Hangar Settings Tutorial)
        add_journey(${name}-${language} tests/journeys/${name}.txt --language ${language})
    endforeach()
endforeach()

add_test(NAME house/Floors COMMAND ${CMAKE_SOURCE_DIR}/tools/check-floors)
add_test(NAME house/Format COMMAND ${CMAKE_SOURCE_DIR}/tools/format --check)

# What several threads share is also tested with the thread sanitizer, which needs objects of its own.
find_sources(threadTestSources tests)
list(FILTER threadTestSources INCLUDE REGEX "ThreadTests\\.cpp$")
# A library, so that only what the tests use is linked.
find_sources(threadedSources src/engine/base src/engine/net src/net/taurel)
add_library(threaded STATIC EXCLUDE_FROM_ALL ${threadedSources}
    src/engine/keeping/KeptFile.cpp src/engine/keeping/Preferences.cpp)
target_include_directories(threaded PUBLIC src)
target_link_libraries(threaded PUBLIC PkgConfig::EngineLibraries Threads::Threads)
target_compile_options(threaded PUBLIC -fno-sanitize=all -fsanitize=thread)
target_link_options(threaded PUBLIC -fno-sanitize=all -fsanitize=thread)
add_test_program(thread SOURCES ${threadTestSources} LIBRARIES threaded)

# ./test compiles the benchmarks, so that nobody breaks them unseen; only ./test --bench links and runs them.
find_sources(benchmarkSources bench JOINED)
add_library(benchmark-objects OBJECT ${benchmarkSources})
target_include_directories(benchmark-objects PRIVATE .)
target_link_libraries(benchmark-objects PUBLIC server-lib benchmark::benchmark_main GTest::gtest)
add_executable(benchmarks EXCLUDE_FROM_ALL tests/Allocations.cpp tests/data/GameServerTest.cpp
    tests/server/LocalServer.cpp)
target_include_directories(benchmarks PRIVATE .)
target_link_libraries(benchmarks PRIVATE benchmark-objects)
use_precompiled(TestLibraries.h TARGETS benchmark-objects benchmarks)
