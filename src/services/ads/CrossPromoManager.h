#pragma once

#include "core/container/Service.h"

namespace platform {
class IAdsManager;
class IQuellAppController;
enum class QuellSessionState;
}  // namespace platform

namespace services {

class AdsStateHandler;

/// Shows the makers' other games, at most once a session and only over a window that is made for it.
/// The first try counts, whether or not it showed anything.
class CrossPromoManager final
    : public core::Service<platform::IQuellAppController, platform::IAdsManager, AdsStateHandler> {
public:
    void TryShowCrossPromo();
    /// For a player who came for something else.
    void DoNotShowInThisSession() { _mayShowThisSession = false; }

private:
    /// The last one has told the ads by then whether there are any.
    void Start(platform::IQuellAppController& app, platform::IAdsManager& ads, AdsStateHandler&) override;
    void OnSessionStateChanged(platform::QuellSessionState state);

    platform::IAdsManager* _ads = nullptr;
    bool _mayShowThisSession = true;
};

}  // namespace services
