# CMake finds new source files by itself, but moc looks at them only after these stamps were deleted.
file(GLOB stamps ${CMAKE_BINARY_DIR}/*_autogen/timestamp ${CMAKE_BINARY_DIR}/*/*_autogen/timestamp)
if(stamps)
    file(REMOVE ${stamps})
endif()

# palvant_floor(name folder links...): makes the library palvant_<name> of all sources in the folder and its
# subfolders.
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

# palvant_resources(target name files...): stores files inside the program, as :/path/of/the/file.
function(palvant_resources target name)
    qt_add_resources(${target} ${name} PREFIX / FILES ${ARGN} OUTPUT_TARGETS objects)
    add_dependencies(${objects} palvant_pch_ready) # they are compiled with the options of the target
endfunction()

# palvant_helper(target): the main program finds this target in ../lib/palvant, in the build folder as well as
# where it is installed.
function(palvant_helper target)
    set(place lib/palvant)
    set_target_properties(${target} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/${place}
        LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/${place})
    install(TARGETS ${target} DESTINATION ${place})
    install(DIRECTORY DESTINATION ${place}) # with rights for everybody, whatever the umask is
endfunction()
