#pragma once

#include "core/container/Service.h"
#include "platform/native/QuellDeeplinkProvider.h"

#include <string>
#include <vector>

namespace services {

/// A feature whose screens can be opened by an address.
class IDeeplinkController {
public:
    virtual ~IDeeplinkController() = default;
    /// Whether it knew the address and opened it.
    virtual bool TryOpenDeeplink(const std::string& deeplink) = 0;
};

/// Follows the address that the game was opened with, once the player is on the main menu. Each address gets
/// one chance: what comes during a level or an ad is forgotten.
class DeeplinkHandler final : public core::Service<platform::IQuellAppController> {
public:
    enum class MainScreen { MustBeOnTop, MayBeMissing };

    explicit DeeplinkHandler(platform::IQuellDeeplinkProvider& provider) : _provider(provider) {}

    /// Asked in the order of their coming. They must be taken out before they die.
    void AddFeature(IDeeplinkController& feature) { _features.push_back(&feature); }
    bool RemoveFeature(IDeeplinkController& feature) { return std::erase(_features, &feature) > 0; }

    /// Whether a screen was opened.
    bool TryOpenScreenFromNativeDeeplink(MainScreen mainScreen);
    bool ProcessDeeplink(const std::string& deeplink, MainScreen mainScreen);

private:
    void Start(platform::IQuellAppController& app) override;

    platform::IQuellDeeplinkProvider& _provider;
    std::vector<IDeeplinkController*> _features;
};

}  // namespace services
