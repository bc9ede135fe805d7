#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/data/Fields.h"

#include <string>
#include <vector>

namespace core {

/// The texts of one language as packages of other makers bring them, in JSON or as a stored record.
struct LocalizationItem {
    static void Fields(LocalizationItem& self, engine::Visitor& visit) {
        visit("Key", self.Key);
        visit("Value", self.Value);
    }
    std::string Key;
    std::string Value;
};

struct LocalizationData {
    static void Fields(LocalizationData& self, engine::Visitor& visit) {
        visit("LocalizationList", self.LocalizationList);
    }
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
