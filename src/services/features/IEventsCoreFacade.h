#pragma once

#include "core/container/IFeature.h"

namespace services {

/// Live events, as the game sees them.
class IEventsCoreFacade : public core::IFeature {};

}  // namespace services
