#pragma once

#include "core/container/Service.h"
#include "platform/native/IQuellAppController.h"
#include "platform/native/QuellDeeplink.h"

#include <optional>
#include <string>

namespace platform {

/// The address that opened the game, until the game has used it.
class IQuellDeeplinkProvider {
public:
    virtual ~IQuellDeeplinkProvider() = default;
    virtual const std::string& GetDeeplinkString() const = 0;  // empty if there is none
    virtual const std::optional<QuellDeeplink>& GetDeeplink() const = 0;
    virtual void ClearDeeplink() = 0;  // drops the address after it was used

    engine::Event<> Activated;  // raised when an address arrives while the game runs
};

/// Keeps the address that opened the game. A newer address replaces it, and it is dropped when the player
/// leaves the game.
class QuellDeeplinkProvider final : public core::Service<IQuellAppController>, public IQuellDeeplinkProvider {
public:
    const std::string& GetDeeplinkString() const override { return _text; }
    const std::optional<QuellDeeplink>& GetDeeplink() const override { return _deeplink; }
    void ClearDeeplink() override { SetDeeplink({}); }

private:
    void Start(IQuellAppController& app) override;
    void SetDeeplink(std::string text);

    std::string _text;
    std::optional<QuellDeeplink> _deeplink;
};

}  // namespace platform
