#pragma once

#include "core/container/Service.h"

namespace platform {
class IAdsManager;
class IQuellAppController;
enum class QuellSessionState;
}  // namespace platform

namespace services {

class AdsStateHandler;

/// Advertises the makers' other games, at most once in a session and only over a window that allows it. The
/// first attempt after the ads plugin is ready counts, even if it shows nothing.
class CrossPromoManager final
    : public core::Service<platform::IQuellAppController, platform::IAdsManager, AdsStateHandler> {
public:
    void TryShowCrossPromo();
    /// Skips the advertising of this session, because the player sees something else, such as a popup.
    void DoNotShowInThisSession() { _mayShowThisSession = false; }

private:
    /// `AdsStateHandler` must have started, because it tells the ads plugin whether there are ads.
    void Start(platform::IQuellAppController& app, platform::IAdsManager& ads, AdsStateHandler&) override;
    void OnSessionStateChanged(platform::QuellSessionState state);

    platform::IAdsManager* _ads = nullptr;
    bool _mayShowThisSession = true;
};

}  // namespace services
