#pragma once

#include "engine/data/Fields.h"

#include <string>
#include <string_view>

namespace engine {

/// Reads what stands as one text: numbers, names, vectors, colours, curves. False leaves the field as it was.
/// Lists, records, references and assets are read elsewhere.
bool ValueFromText(const ValueType& type, void* field, std::string_view text);

/// The same text as a template would hold. Lists are joined by semicolons; records show as {a=1 b=2}.
std::string ValueToText(const ValueType& type, const void* field);

std::string_view Trim(std::string_view text);
bool ParseNumber(std::string_view text, double& number);  // finite, the whole text
bool ParseWhole(std::string_view text, std::int64_t& number);

}  // namespace engine
