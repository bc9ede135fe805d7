#pragma once

namespace core {

/// Adds the components and records of `core`, so that templates can use them.
void RegisterTypes();

}  // namespace core
