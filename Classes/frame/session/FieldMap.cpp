/*
 * Looks fields up without adding any; missing ones share one static empty text, so the returned
 * reference stays valid.
 */
#include "frame/session/FieldMap.h"

#include "frame/helpers/TextHelpers.h"

const std::string& FieldMap::text(const std::string& key) const {
    static const std::string none;
    auto field = find(key);
    return field == end() ? none : field->second;
}

int FieldMap::number(const std::string& key) const {
    return stringToInt(text(key));
}
