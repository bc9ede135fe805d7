#pragma once

#include "core/container/Service.h"
#include "platform/ads/IAdsManager.h"

namespace services {

/// Keeps the game silent while a full-screen ad is showing.
/// Ads can open over one another: sound returns when the last one has closed.
class AdsAudioSilencer final : public core::Service<platform::IAdsManager> {
    void Start(platform::IAdsManager& ads) override;
};

}  // namespace services
