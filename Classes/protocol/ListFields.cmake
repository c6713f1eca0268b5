# cmake -DSCHEMA=message.proto -DOUTPUT=message.fields.h -P ListFields.cmake
#
# The lite runtime cannot list a message's fields, so this writes the list down: a name for every number and text of the
# schema, and a walk that hands each one of a message to a function. It reads the schema as it is laid out, one field
# a line, and stops the build at a line that it does not understand.

cmake_policy(SET CMP0057 NEW)  # IN_LIST
cmake_policy(SET CMP0054 NEW)  # quoted texts are no variables

file(READ ${SCHEMA} text)
string(REGEX REPLACE "//[^\n]*| *\\[[^]]*\\]|;" "" text "${text}")
string(REGEX MATCHALL "enum [A-Za-z0-9]+" enums "${text}")
string(REGEX REPLACE "enum [^}]*}|(syntax|package|option) [^\n]*" "" text "${text}")
string(REGEX MATCHALL "[^ \n][^\n]*" lines "${text}")

foreach(line IN LISTS lines)
    if(line MATCHES "^message ([A-Za-z0-9]+) {")
        list(APPEND nesting ${CMAKE_MATCH_1})
        list(JOIN nesting _ class)
    elseif(line MATCHES "^}")
        string(APPEND walks "    void walk(protocol::${class}& m) {\n${body_${class}}    }\n")
        list(POP_BACK nesting)
        list(JOIN nesting _ class)
    elseif(line MATCHES "^(optional|required|repeated) ([A-Za-z0-9.]+) ([A-Za-z0-9_]+) = [0-9]+ *$")
        set(label ${CMAKE_MATCH_1})
        set(type ${CMAKE_MATCH_2})
        set(field ${class}_${CMAKE_MATCH_3})
        string(TOLOWER ${CMAKE_MATCH_3} name)
        if("enum ${type}" IN_LIST enums)
            continue()
        elseif(type MATCHES "^[a-z]")
            string(APPEND names "    ${field},\n")
            set(each "each = change(Field::${field}, each)")
            set(one "m.set_${name}(change(Field::${field}, m.${name}()))")
        else()
            set(each "walk(each)")
            set(one "walk(*m.mutable_${name}())")
        endif()
        if(label STREQUAL repeated)
            string(APPEND body_${class} "        for (auto& each : *m.mutable_${name}()) ${each};\n")
        else()
            string(APPEND body_${class} "        if (m.has_${name}()) ${one};\n")
        endif()
    else()
        message(FATAL_ERROR "${SCHEMA}: cannot list the fields of \"${line}\"")
    endif()
endforeach()

file(WRITE ${OUTPUT} "// Made by ListFields.cmake.
#pragma once

#include \"protocol/Protocol.h\"
#include \"protocol/message.pb.h\"

enum class Field {
${names}};

/// Sets every number and text that is present, at any depth, to `change(field, value)`.
template <class Change>
struct FieldWalk {
    Change change;

${walks}};
")
