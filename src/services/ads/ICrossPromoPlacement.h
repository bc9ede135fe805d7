#pragma once

namespace services {

/// A window over which advertising for the makers' other games may appear, when it has nothing better to
/// show.
class ICrossPromoPlacement {
public:
    virtual ~ICrossPromoPlacement() = default;
    virtual bool IsReadyForCrossPromo() const = 0;
};

}  // namespace services
