#pragma once

namespace services {

/// A window that may be covered by advertising for the makers' other games, if it has nothing better to show.
class ICrossPromoPlacement {
public:
    virtual ~ICrossPromoPlacement() = default;
    virtual bool IsReadyForCrossPromo() const = 0;
};

}  // namespace services
