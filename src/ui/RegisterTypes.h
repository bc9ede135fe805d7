#pragma once

namespace ui {

/// Registers this module's components and records.
void RegisterTypes();

}  // namespace ui
