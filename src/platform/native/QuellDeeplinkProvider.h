#pragma once

#include "core/container/Service.h"
#include "platform/native/IQuellAppController.h"
#include "platform/native/QuellDeeplink.h"

#include <optional>
#include <string>

namespace platform {

/// The address that the game was opened with and hasn't followed yet.
class IQuellDeeplinkProvider {
public:
    virtual ~IQuellDeeplinkProvider() = default;
    virtual const std::string& GetDeeplinkString() const = 0;  // empty when there is none
    virtual const std::optional<QuellDeeplink>& GetDeeplink() const = 0;
    virtual void ClearDeeplink() = 0;  // it has been dealt with

    engine::Event<> Activated;  // one came while the game runs
};

/// A newer address takes the place of an older one; both are forgotten when the player leaves the game.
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
