#pragma once

namespace services {

/// A window that advertising for the makers' other games may cover while `IsReadyForCrossPromo` is true.
class ICrossPromoPlacement {
public:
    virtual ~ICrossPromoPlacement() = default;
    virtual bool IsReadyForCrossPromo() const = 0;
};

}  // namespace services
