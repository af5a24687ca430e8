# Warnings, sanitizers, and what makes a build quick: one precompiled header, a compiler cache, a fast linker.

add_compile_options(-Wall -Wextra -Werror -Wnon-virtual-dtor -Woverloaded-virtual
    -Wno-deprecated-declarations -Wno-for-loop-analysis)
if(PALVANT_CHECK)
    # Without optimising, and without the checks that only say sooner what the address sanitizer says, too, a
    # build takes a third of the time.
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
    # Checkouts beside each other share their results. Each builds the precompiled header itself, which holds the
    # place of its source; for the others it is known by what goes into it, not by its bytes.
    cmake_path(GET CMAKE_SOURCE_DIR PARENT_PATH beside)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${beside} CCACHE_NOHASHDIR=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1 ${CCACHE})
    add_compile_options(-Xclang -fno-pch-timestamp)
endif()

# The precompiled header is named by its place in the build folder: an absolute path would keep checkouts from
# sharing what they compile. The compiler cache knows one only by its ending.
add_library(palvant_pch OBJECT cmake/pch.h)
target_link_libraries(palvant_pch PUBLIC Qt6::Widgets Qt6::Network Qt6::Svg)
set_target_properties(palvant_pch PROPERTIES AUTOMOC OFF LINKER_LANGUAGE CXX CXX_COMPILER_LAUNCHER "")
set_source_files_properties(cmake/pch.h PROPERTIES LANGUAGE CXX
    COMPILE_OPTIONS "-xc++-header;-fpch-instantiate-templates")
set(pch palvant.pch)
add_custom_command(OUTPUT ${pch} DEPENDS $<TARGET_OBJECTS:palvant_pch>
    COMMAND ${CMAKE_COMMAND} -E copy $<TARGET_OBJECTS:palvant_pch> ${pch})
add_custom_target(palvant_pch_ready DEPENDS ${pch})
if(CCACHE)
    file(READ cmake/pch.h pch_text)
    string(SHA256 pch_sum "${pch_text} ${Qt6_VERSION} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${PALVANT_CHECK}")
    file(WRITE ${CMAKE_BINARY_DIR}/${pch}.sum "${pch_sum}")
endif()

function(palvant_precompiled target)
    add_dependencies(${target} palvant_pch_ready)
    target_compile_options(${target} PRIVATE "SHELL:-include-pch ${pch}")
endfunction()
