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
    /// Opens the screen for this address. Returns false if the address is unknown.
    virtual bool TryOpenDeeplink(const std::string& deeplink) = 0;
};

/// Opens the screen for the address with which the game was opened, as soon as the player is on the main
/// menu. Each address is tried once. An address that comes during a level or an ad is dropped.
class DeeplinkHandler final : public core::Service<platform::IQuellAppController> {
public:
    enum class MainScreen { MustBeOnTop, MayBeMissing };

    explicit DeeplinkHandler(platform::IQuellDeeplinkProvider& provider) : _provider(provider) {}

    /// Features are asked in the order in which they were added. Each must be removed before it is destroyed.
    void AddFeature(IDeeplinkController& feature) { _features.push_back(&feature); }
    bool RemoveFeature(IDeeplinkController& feature) { return std::erase(_features, &feature) > 0; }

    /// Open the screen for an address: the first function for the one that opened the game, the second for
    /// any. They return whether a screen was opened.
    bool TryOpenScreenFromNativeDeeplink(MainScreen mainScreen);
    bool ProcessDeeplink(const std::string& deeplink, MainScreen mainScreen);

private:
    void Start(platform::IQuellAppController& app) override;

    platform::IQuellDeeplinkProvider& _provider;
    std::vector<IDeeplinkController*> _features;
    bool _wasOnMenu = false;  // whether the main menu was on top when the player left the game
};

}  // namespace services
