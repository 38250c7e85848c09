# use_precompiled(HEADER TARGETS ... [OPTIONS ...]): the targets are compiled with the options and with a header of this
# folder, precompiled. The result lies outside the clone and is named after all that it is made from, so that ccache
# finds its objects again in every other clone, which it doesn't with CMake's own precompiled headers.
function(use_precompiled header)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "TARGETS;OPTIONS")
    string(TOUPPER ${CMAKE_BUILD_TYPE} kind)
    separate_arguments(flags NATIVE_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${kind}} -std=c++20 -pthread")
    list(APPEND flags ${arg_OPTIONS})

    set(headers ${CMAKE_SOURCE_DIR}/cmake/Libraries.h ${CMAKE_SOURCE_DIR}/cmake/TestLibraries.h)
    execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${flags} -M -x c++-header ${CMAKE_SOURCE_DIR}/cmake/${header}
        OUTPUT_VARIABLE included COMMAND_ERROR_IS_FATAL ANY)
    string(REGEX MATCHALL "/usr/[^ \n]+" included "${included}")
    set(ingredients "${flags}")
    foreach(file ${headers} ${included} ${CMAKE_CXX_COMPILER})
        file(MD5 ${file} hash)
        string(APPEND ingredients ${hash})
    endforeach()
    string(MD5 name "${ingredients}")

    set(folder $ENV{HOME}/.cache/falvora/${name})
    set(result ${folder}/${header}.pch)
    file(LOCK ${folder} DIRECTORY GUARD FUNCTION)
    if(NOT EXISTS ${result}.sum)
        file(COPY ${headers} DESTINATION ${folder})
        execute_process(COMMAND_ERROR_IS_FATAL ANY COMMAND ${CMAKE_CXX_COMPILER} ${flags} -fpch-instantiate-templates
            -Xclang -fno-pch-timestamp -x c++-header ${folder}/${header} -o ${result})
        file(WRITE ${result}.sum ${name})
    endif()
    # A new compiler or library makes it useless, so CMake runs again when packages change.
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${headers} ${result}.sum /var/lib/dpkg/status)

    foreach(target ${arg_TARGETS})
        target_compile_options(${target} PRIVATE ${arg_OPTIONS} "SHELL:-include-pch \"${result}\"")
    endforeach()
endfunction()
