# CPack reads this file before it builds the Debian package.
set(CPACK_PACKAGE_CONTACT "Palvant developers <developers@palvant.invalid>")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "program for taking part in live online meetings")
set(CPACK_DEBIAN_PACKAGE_DESCRIPTION "You open the link of an invitation or type the code of a room. In the room
you see and hear the other participants, write in the chat, draw on a
whiteboard, and look at documents and videos together.")
set(CPACK_DEBIAN_PACKAGE_SECTION net)
set(CPACK_DEBIAN_FILE_NAME palvant.deb)
set(CPACK_STRIP_FILES ON)
# The version of the program seldom changes. But of a package whose version is installed already, apt says that
# it is the newest, and may install nothing.
string(TIMESTAMP built %Y%m%d%H%M%S UTC)
set(CPACK_DEBIAN_PACKAGE_VERSION "${CPACK_PACKAGE_VERSION}+${built}")

# dpkg-shlibdeps finds the packages of the libraries that the programs are linked with. It expects the files and
# folders with which Debian builds packages.
file(WRITE ${CPACK_PACKAGE_DIRECTORY}/debian/control "Source: palvant\n\nPackage: palvant\nArchitecture: any\n")
file(MAKE_DIRECTORY ${CPACK_PACKAGE_DIRECTORY}/DEBIAN)
execute_process(COMMAND dpkg-shlibdeps --warnings=0 -O ./bin/palvant ./lib/palvant/palvant-pdf
    WORKING_DIRECTORY ${CPACK_PACKAGE_DIRECTORY} OUTPUT_VARIABLE libraries
    OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
string(REPLACE "shlibs:Depends=" "" libraries ${libraries})

# These packages are needed while the program runs. Without desktop-file-utils, which KDE doesn't install, Firefox
# finds no program for the links of invitations. Without poppler-data, some Asian PDFs have no letters.
string(JOIN ", " CPACK_DEBIAN_PACKAGE_DEPENDS ${libraries}
    ca-certificates desktop-file-utils poppler-data qt6-wayland)
string(JOIN ", " CPACK_DEBIAN_PACKAGE_RECOMMENDS fonts-inter libqt6webenginewidgets6 "pulseaudio | pipewire-pulse"
    qt6-translations-l10n xdg-utils
    libproxy1-plugin-kconfig) # with this, Debian 12 finds the proxy that is set on KDE
