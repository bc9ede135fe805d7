#pragma once

#include "engine/base/Date.h"

#include <cstdint>

namespace core {

/// A date as its digits yyyyMMddHHmmss, read as one number: how servers and saves know when an award came.
std::int64_t ToSecondsPrecision(engine::Date date);
/// The other date when the digits name no day and time.
engine::Date FromSecondsPrecision(std::int64_t digits, engine::Date otherwise);

}  // namespace core
