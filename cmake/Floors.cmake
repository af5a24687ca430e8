# A new file is found by glob, but moc looks at it only when its stamp is gone.
file(GLOB stamps ${CMAKE_BINARY_DIR}/*_autogen/timestamp ${CMAKE_BINARY_DIR}/*/*_autogen/timestamp)
if(stamps)
    file(REMOVE ${stamps})
endif()

# palvant_floor(name folder links...): the library palvant_<name> of all the sources below a folder.
function(palvant_floor name folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
    if(NOT sources MATCHES "\\.cpp")
        add_library(palvant_${name} INTERFACE)
        target_link_libraries(palvant_${name} INTERFACE ${ARGN})
        return()
    endif()
    add_library(palvant_${name} STATIC ${sources})
    target_include_directories(palvant_${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
    target_link_libraries(palvant_${name} PUBLIC ${ARGN})
    palvant_precompiled(palvant_${name})
endfunction()

# palvant_resources(target name files...): files that travel inside the program, as :/their/path.
function(palvant_resources target name)
    qt_add_resources(${target} ${name} PREFIX / FILES ${ARGN} OUTPUT_TARGETS objects)
    add_dependencies(${objects} palvant_pch_ready) # they take over the target's options
endfunction()
