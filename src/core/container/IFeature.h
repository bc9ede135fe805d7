#pragma once

namespace core {

/// What the facades of the game's features have in common. Open a feature only while it is enabled.
class IFeature {
public:
    virtual ~IFeature() = default;
    virtual bool IsEnabled() const = 0;
};

}  // namespace core
