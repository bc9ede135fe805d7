#pragma once

#include "core/container/Service.h"
#include "platform/ads/IAdsManager.h"

namespace services {

class SoundManager;

/// Keeps the game silent while a full-screen ad is showing.
/// Ads can open over one another: sound returns when the last one has closed.
class AdsAudioSilencer final : public core::Service<platform::IAdsManager, SoundManager> {
    void Start(platform::IAdsManager& ads, SoundManager& sounds) override;
    void Follow();

    platform::IAdsManager* _ads = nullptr;
    SoundManager* _sounds = nullptr;
    bool _isSilenced = false;
};

}  // namespace services
