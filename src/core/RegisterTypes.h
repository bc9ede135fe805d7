#pragma once

namespace core {

/// Adds this module's components and records, which templates can then use.
void RegisterTypes();

}  // namespace core
