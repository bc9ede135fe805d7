#pragma once

#include "core/container/VInitializeBase.h"

namespace platform {
class IQuellAppController;
enum class QuellSessionState;
}  // namespace platform

namespace services {

class AdsStateHandler;

/// Shows the makers' other games, at most once a session and only over a window that is made for it.
/// The first try counts, whether or not it showed anything.
class CrossPromoManager final : public core::VInitializeBase {
public:
    using Dependencies = core::DependsOn<platform::IQuellAppController, AdsStateHandler>;

    void TryShowCrossPromo();
    /// For a player who came for something else.
    void DoNotShowInThisSession() { _mayShowThisSession = false; }

private:
    void OnInitialize() override;
    void OnSessionStateChanged(platform::QuellSessionState state);

    bool _mayShowThisSession = true;
};

}  // namespace services
