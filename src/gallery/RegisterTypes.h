#pragma once

namespace gallery {

/// Registers this module's components and records.
void RegisterTypes();

}  // namespace gallery
