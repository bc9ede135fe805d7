#pragma once

namespace core {

/// The common interface of all features. Open a feature only while it is enabled.
class IFeature {
public:
    virtual ~IFeature() = default;
    virtual bool IsEnabled() const = 0;
};

}  // namespace core
