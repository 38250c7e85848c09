# The folder of the clone in patterns: its name may have brackets.
string(REPLACE "[" "[[]" CLONE_PATTERN "${CMAKE_SOURCE_DIR}")

# find_sources(RESULT FOLDER... [EXCEPT PATTERN...] [JOINED]): all .cpp files below the folders, but those whose path
# matches a pattern.
#
# With JOINED, the files of a folder are compiled as one, which takes a third of the time. So two of them can't use one
# name for different things. A file may also lack an include that one before it brings. A draft's are compiled one by one
# all the same, which shows this; with -DJOIN_SOURCES=ON they aren't. And what players get has them the other way round,
# so that ./test, which builds both ways, notices four of five; .ci/run notices the last.
if(CMAKE_BUILD_TYPE STREQUAL Draft)
    option(JOIN_SOURCES "Compile the files of a folder as one" OFF)
else()
    option(JOIN_SOURCES "Compile the files of a folder as one" ON)
endif()

function(find_sources result)
    cmake_parse_arguments(PARSE_ARGV 1 arg "JOINED" "" "EXCEPT")
    list(TRANSFORM arg_UNPARSED_ARGUMENTS REPLACE "(.+)" "${CLONE_PATTERN}/\\1/*.cpp" OUTPUT_VARIABLE patterns)
    file(GLOB_RECURSE sources RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${patterns})
    foreach(pattern ${arg_EXCEPT})
        list(FILTER sources EXCLUDE REGEX "^${pattern}")
    endforeach()
    if(arg_JOINED AND JOIN_SOURCES)
        join_sources(sources ${CMAKE_BINARY_DIR}/joined/${result} ${arg_UNPARSED_ARGUMENTS})
    endif()
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# Puts files in the place of the sources that include those of one folder each. They say the same in every clone, so
# that ccache finds their objects again.
function(join_sources list target)
    set(most 16)  # files in one
    cmake_path(RELATIVE_PATH CMAKE_SOURCE_DIR BASE_DIRECTORY ${target} OUTPUT_VARIABLE root)
    set(joined)
    set(folders ${ARGN})
    while(folders)
        list(POP_FRONT folders folder)
        set(files ${${list}})
        list(FILTER files INCLUDE REGEX "^${folder}/")
        list(LENGTH files count)
        if(count GREATER ${most})
            file(GLOB inner RELATIVE ${CMAKE_SOURCE_DIR} ${CLONE_PATTERN}/${folder}/*)
            list(FILTER inner EXCLUDE REGEX "\\.[a-z]+$")
            list(APPEND folders ${inner})
            list(FILTER files INCLUDE REGEX "^${folder}/[^/]+$")
        endif()
        if(CMAKE_BUILD_TYPE STREQUAL Play)
            list(REVERSE files)
        endif()
        string(REPLACE / . name ${folder})
        set(number "")
        while(files)  # in parts of nearly the same length
            list(LENGTH files count)
            math(EXPR length "${count} / ((${count} + ${most} - 1) / ${most})")
            list(SUBLIST files 0 ${length} part)
            list(REMOVE_ITEM files ${part})
            list(TRANSFORM part REPLACE "(.+)" "#include \"${root}/\\1\"\n")
            list(JOIN part "" text)
            set(file ${target}/${name}${number}.cpp)
            file(CONFIGURE OUTPUT ${file} CONTENT "${text}" @ONLY)
            list(APPEND joined ${file})
            math(EXPR number "${number} + 1")
        endwhile()
    endwhile()
    set(${list} ${joined} PARENT_SCOPE)
endfunction()
