# How the folders below src/ are built. Sources are found by name: *_test.cpp and *_bench.cpp are not part
# of the library beside them, everything else is.

function(_sources result)
  set(found)
  foreach(folder . ${ARGN})
    file(GLOB files CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.cpp
         ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.h)
    list(APPEND found ${files})
  endforeach()
  list(FILTER found EXCLUDE REGEX "(_test|_bench)\\.cpp$")
  set(${result} ${found} PARENT_SCOPE)
endfunction()

function(_our_code target)
  target_include_directories(${target} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_compile_options(${target} PRIVATE -Wall -Wextra -Werror -Wno-unused-parameter -Wno-missing-field-initializers)
  target_compile_definitions(${target} PRIVATE QT_NO_CAST_TO_ASCII QT_NO_FOREACH)
  if(SANITIZE)
    target_compile_options(${target} PUBLIC -fsanitize=address,undefined -fno-sanitize-recover=undefined)
    # What the checks add to the code confuses these warnings; the ordinary build gives them.
    target_compile_options(${target} PRIVATE -Wno-maybe-uninitialized -Wno-array-bounds)
    target_link_options(${target} PUBLIC -fsanitize=address,undefined)
  endif()
  if(TARGET library_headers AND NOT target STREQUAL library_headers)
    target_precompile_headers(${target} REUSE_FROM library_headers)
  endif()
endfunction()

# Reading the libraries' headers is half of what a file costs, so they are read once for all. They come with no more
# definitions than every target has, or the compiler would refuse them.
if(PRECOMPILE)
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/library_headers.cpp CONTENT "")
  add_library(library_headers OBJECT ${CMAKE_BINARY_DIR}/library_headers.cpp)
  target_link_libraries(library_headers PRIVATE Qt6::Core)
  target_include_directories(library_headers SYSTEM PRIVATE $<TARGET_PROPERTY:Qt6::Quick,INTERFACE_INCLUDE_DIRECTORIES>)
  set(headers algorithm array chrono deque functional map memory optional random ranges set span unordered_map variant
      QAbstractListModel QDateTime QDir QImage QPainter QPointer QQuickItem QRegularExpression QTimer QUrl
      google/protobuf/extension_set.h google/protobuf/generated_message_reflection.h google/protobuf/message.h)
  list(TRANSFORM headers REPLACE ".+" "<\\0>")
  target_precompile_headers(library_headers PRIVATE ${headers})
  _our_code(library_headers)
  # What ccache looks at in place of the 200 MB that they come to.
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/library_headers.dir/cmake_pch.hxx.gch.sum
       CONTENT "${Qt6_VERSION} ${Protobuf_VERSION} ${headers}")
endif()

# For code that spends its time in Qt, the board and the messages: it builds a fifth faster, and nobody can tell.
function(optimise_lightly target)
  target_compile_options(${target} PRIVATE $<$<CONFIG:RelWithDebInfo>:-O1>)
endfunction()

# compile_in_units(target file ...): up to 12 files are one unit; more would slow the build after one change. So a
# name that is private to a file must be unique in its library. A using-directive reaches to the end of its unit, so
# only files of one folder with the same ones go together (./run and ./check notice when one changes; else run cmake).
function(compile_in_units target)
  list(FILTER ARGN INCLUDE REGEX "\\.cpp$")
  foreach(file ${ARGN})
    set(directives)
    if(EXISTS ${file})  # what Qt generates later has none
      file(STRINGS ${file} directives REGEX "^using namespace ")
    endif()
    if(directives)
      cmake_path(GET file PARENT_PATH folder)
      cmake_path(GET folder FILENAME folder)
      string(APPEND directives ${folder})
    endif()
    string(MD5 kind "${directives}")
    math(EXPR unit "0${count_${kind}} / 12")
    math(EXPR count_${kind} "0${count_${kind}} + 1")
    set_source_files_properties(${file} PROPERTIES UNITY_GROUP ${kind}_${unit})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ${UNITY} UNITY_BUILD_MODE GROUP)
endfunction()

# client_library(name [FOLDERS sub ...] [QML Uri] [DEPS lib ...])
# With QML, the folder's *.qml files (and those of the sub-folders) become the module Uri, and the classes
# marked QML_ELEMENT are its types.
function(client_library name)
  cmake_parse_arguments(ARG "" "QML" "FOLDERS;DEPS" ${ARGN})
  _sources(sources ${ARG_FOLDERS})
  # CMake runs moc again only when a file that it knew has changed, so a class that is merely added would be
  # missing without a word.
  if(NOT "${sources}" STREQUAL "${${name}_KNOWN_SOURCES}")
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
    set(${name}_KNOWN_SOURCES "${sources}" CACHE INTERNAL "")
  endif()
  if(ARG_QML)
    qt_add_library(${name} STATIC ${sources})
    set_target_properties(${name} PROPERTIES AUTOMOC ON)
    set(templates)
    foreach(folder . ${ARG_FOLDERS})
      file(GLOB files CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR}
           ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.qml)
      list(APPEND templates ${files})
    endforeach()
    foreach(file ${templates})
      get_filename_component(short ${file} NAME)
      set_source_files_properties(${file} PROPERTIES QT_RESOURCE_ALIAS ${short})
    endforeach()
    set(modules QtQuick)  # whose types the classes of this one use
    foreach(dep ${ARG_DEPS})
      if(TARGET ${dep})
        get_target_property(uri ${dep} QT_QML_MODULE_URI)
        if(uri)
          list(APPEND modules ${uri})
        endif()
      endif()
    endforeach()
    qt_add_qml_module(${name} URI ${ARG_QML} VERSION 1.0 RESOURCE_PREFIX /qml NO_CACHEGEN
                      QML_FILES ${templates} DEPENDENCIES ${modules})
    list(APPEND sources ${CMAKE_CURRENT_BINARY_DIR}/${name}_qmltyperegistrations.cpp)
    foreach(folder . ${ARG_FOLDERS})
      target_include_directories(${name} PRIVATE ${CMAKE_CURRENT_SOURCE_DIR}/${folder})
    endforeach()
    target_link_libraries(${name} PUBLIC Qt6::Quick Qt6::QuickControls2)
  else()
    add_library(${name} STATIC ${sources})
    set_target_properties(${name} PROPERTIES AUTOMOC ON)
  endif()
  compile_in_units(${name} ${sources})
  target_link_libraries(${name} PUBLIC Qt6::Core ${ARG_DEPS})
  _our_code(${name})
endfunction()

# client_test(name [FOLDERS sub ...] [DEPS lib ...]): all *_test.cpp of the folder as one program and one test.
function(client_test name)
  cmake_parse_arguments(ARG "" "" "FOLDERS;DEPS" ${ARGN})
  set(files)
  foreach(folder . ${ARG_FOLDERS})
    file(GLOB found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*_test.cpp)
    list(APPEND files ${found})
  endforeach()
  if(NOT files)
    return()
  endif()
  test_program(${name} SOURCES ${files} DEPS ${ARG_DEPS})
endfunction()

function(test_program name)
  cmake_parse_arguments(ARG "" "" "SOURCES;DEPS" ${ARGN})
  add_executable(${name} ${ARG_SOURCES})
  set_target_properties(${name} PROPERTIES AUTOMOC ON)
  target_link_libraries(${name} PRIVATE ${ARG_DEPS} test_main)
  _our_code(${name})
  add_test(NAME ${name} COMMAND ${name})
  set_tests_properties(${name} PROPERTIES TIMEOUT 600
    ENVIRONMENT "QT_QPA_PLATFORM=offscreen;QT_QUICK_BACKEND=software;LC_ALL=C.UTF-8")
endfunction()

# client_bench(name [FOLDERS sub ...] [DEPS lib ...]): all *_bench.cpp of the folder as one program, run by hand.
function(client_bench name)
  cmake_parse_arguments(ARG "" "" "FOLDERS;DEPS" ${ARGN})
  set(files)
  foreach(folder . ${ARG_FOLDERS})
    file(GLOB found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*_bench.cpp)
    list(APPEND files ${found})
  endforeach()
  if(files)
    add_executable(${name} ${files})
    target_link_libraries(${name} PRIVATE ${ARG_DEPS} $<TARGET_NAME_IF_EXISTS:benchmark::benchmark_main>)
    _our_code(${name})
  endif()
endfunction()

# The folders below the present one that hold sources, but for those that match `except`.
function(sub_folders result except)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp *.h *.qml)
  list(FILTER found INCLUDE REGEX "/")
  list(FILTER found EXCLUDE REGEX "^(${except})/")
  list(TRANSFORM found REPLACE "/[^/]*$" "")
  list(REMOVE_DUPLICATES found)
  set(${result} ${found} PARENT_SCOPE)
endfunction()

# feature_services(name [DEPS lib ...]): all of a feature's folder but its screens. They rest on the ground and on
# the features before them in the row. Tests in with_service/ have the whole client and the local service at hand.
function(feature_services name)
  cmake_parse_arguments(ARG "" "" "DEPS" ${ARGN})
  sub_folders(folders "view|with_service")
  list(FIND FEATURES ${name} place)
  list(SUBLIST FEATURES 0 ${place} before)
  client_library(${name} FOLDERS ${folders} DEPS ground ${before} ${ARG_DEPS})
  optimise_lightly(${name})
  client_test(${name}_test FOLDERS ${folders} DEPS ${name})
  client_bench(${name}_bench FOLDERS ${folders} DEPS ${name})
  file(GLOB tests CONFIGURE_DEPENDS with_service/*_test.cpp)
  if(tests)
    test_program(${name}_with_service_test SOURCES ${tests} DEPS client screen_modules service_core)
  endif()
endfunction()

# feature_screens(name Uri [DEPS lib ...]): a feature's screens, which may use every feature's services. DEPS names
# the screens of other features that they build on.
function(feature_screens name uri)
  cmake_parse_arguments(ARG "" "" "DEPS" ${ARGN})
  sub_folders(folders "with_service")
  client_library(${name} QML ${uri} FOLDERS ${folders} DEPS ${FEATURES} ui_common ui ui_kit ${ARG_DEPS})
  optimise_lightly(${name})
  set_property(GLOBAL APPEND PROPERTY SCREENS ${name})

  set(modules ui_kit ui ui_common ${ARG_DEPS} ${name})
  import_modules(${name}_modules ${modules})
  client_test(${name}_test FOLDERS ${folders} DEPS ${name}_modules Qt6::Test)
  client_bench(${name}_bench FOLDERS ${folders} DEPS ${name}_modules Qt6::Test)
endfunction()

# import_modules(name lib ...): who links `name` has the QML modules of these libraries. It is no library, from which
# the linker would drop the imports' static objects.
function(import_modules name)
  set(text "#include <QtQml/qqmlextensionplugin.h>\n")
  set(libraries)
  foreach(target ${ARGN})
    get_target_property(uri ${target} QT_QML_MODULE_URI)
    if(uri)
      string(REPLACE "." "_" class ${uri})
      string(APPEND text "Q_IMPORT_QML_PLUGIN(${class}Plugin)\n")
      list(APPEND libraries ${target} ${target}plugin)
    endif()
  endforeach()
  file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp CONTENT "${text}")
  add_library(${name} INTERFACE)
  target_sources(${name} INTERFACE ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
  target_link_libraries(${name} INTERFACE ${libraries})
endfunction()
