# The servers' messages, from the .proto files of all features. `messages` is what the client speaks;
# `messages_rest` holds the service's own interfaces and old ones, which the client does not link.
# Included from src/, since protobuf_generate puts its files below the calling folder's build folder.
function(message_library name)
  add_library(${name} STATIC ${ARGN})
  target_link_libraries(${name} PUBLIC protobuf::libprotobuf)
  target_include_directories(${name} SYSTEM PUBLIC ${CMAKE_CURRENT_BINARY_DIR})
  protobuf_generate(TARGET ${name} IMPORT_DIRS ${CMAKE_CURRENT_SOURCE_DIR})
  target_compile_options(${name} PRIVATE -O1 -g0 -w)
endfunction()

file(GLOB_RECURSE client_messages CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.proto)
set(rest_messages ${client_messages})
list(FILTER client_messages EXCLUDE REGEX "/protocol/(server_side|transit_rest)/")
list(FILTER rest_messages INCLUDE REGEX "/protocol/(server_side|transit_rest)/")
message_library(messages ${client_messages})
message_library(messages_rest ${rest_messages})
