#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/data/Fields.h"

#include <string>
#include <vector>

namespace core {

/// A text and its key in a table with a single language. Some packages have such tables, in JSON or as stored
/// records.
struct LocalizationItem {
    void Fields(engine::Visitor& visit) {
        visit("Key", Key);
        visit("Value", Value);
    }
    std::string Key;
    std::string Value;
};

struct LocalizationData {
    void Fields(engine::Visitor& visit) { visit("LocalizationList", LocalizationList); }
    std::vector<LocalizationItem> LocalizationList;
};

}  // namespace core

template <>
inline constexpr auto core::StoredForm<core::LocalizationItem> = core::Record({.Container = 0, .Class = 2},
    core::Stored(1, &core::LocalizationItem::Key),
    core::Stored(2, &core::LocalizationItem::Value));
template <>
inline constexpr auto core::StoredForm<core::LocalizationData> = core::Record(
    {.Container = 1, .Class = 1, .ReportsFaults = true},
    core::Stored(1, &core::LocalizationData::LocalizationList));
