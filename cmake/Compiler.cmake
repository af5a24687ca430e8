# Warnings, sanitizers, and all that makes builds fast: one precompiled header, a compiler cache, a fast
# linker.

add_compile_options(-Wall -Wextra -Werror -Wnon-virtual-dtor -Woverloaded-virtual
    -Wno-deprecated-declarations -Wno-for-loop-analysis)
if(PALVANT_CHECK)
    # These options make a build three times as fast. Nothing is optimised, and some checks are left out: the
    # address sanitizer finds the same faults, only a little later.
    add_compile_options(-O0 -g1 -fsanitize=address,undefined -fno-sanitize=null,alignment,object-size,vptr
        -fno-sanitize-recover=all -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    # Clones of this repository that are in the same folder share what they have compiled. Only the
    # precompiled header is built by each clone, since it contains the path of its source. So that the clones
    # can still share all other files, ccache doesn't look at the bytes of the header, but at a checksum of
    # what goes into it: see the end of this file.
    cmake_path(GET CMAKE_SOURCE_DIR PARENT_PATH beside)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${beside} CCACHE_NOHASHDIR=1
        CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1 ${CCACHE})
    add_compile_options(-Xclang -fno-pch-timestamp)
endif()

# The path of the precompiled header is relative to the build folder: with an absolute path, clones could not
# share what they have compiled. ccache only recognises the file because its name ends in .pch.
add_library(palvant_pch OBJECT cmake/pch.h)
target_link_libraries(palvant_pch PUBLIC Qt6::Widgets Qt6::Network Qt6::Svg)
set_target_properties(palvant_pch PROPERTIES AUTOMOC OFF LINKER_LANGUAGE CXX CXX_COMPILER_LAUNCHER "")
set_source_files_properties(cmake/pch.h PROPERTIES LANGUAGE CXX
    COMPILE_OPTIONS "-xc++-header;-fpch-instantiate-templates")
# A package brings headers that are older than our last build, so ninja doesn't see that they have changed. But it
# sees that some package was installed, and builds this header again. If the result is the same as before, the
# other files stay as they are.
set(packages /var/lib/dpkg/status)
if(EXISTS ${packages})
    set_source_files_properties(cmake/pch.h PROPERTIES OBJECT_DEPENDS ${packages})
endif()
set(pch palvant.pch)
add_custom_command(OUTPUT ${pch} DEPENDS $<TARGET_OBJECTS:palvant_pch>
    COMMAND ${CMAKE_COMMAND} -E copy_if_different $<TARGET_OBJECTS:palvant_pch> ${pch})
add_custom_target(palvant_pch_ready DEPENDS ${pch})
if(CCACHE)
    file(READ cmake/pch.h pch_text)
    string(SHA256 pch_sum "${pch_text} ${Qt6_VERSION} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${PALVANT_CHECK}")
    file(WRITE ${CMAKE_BINARY_DIR}/${pch}.sum "${pch_sum}")
endif()

# Each file is built anew when the precompiled header has changed. clang doesn't say by itself that it needs it.
function(palvant_precompiled target)
    add_dependencies(${target} palvant_pch_ready)
    target_compile_options(${target} PRIVATE "SHELL:-include-pch ${pch} -Xclang -fdepfile-entry=${pch}")
endfunction()
