#pragma once

#include "core/container/VInitializeBase.h"
#include "platform/ads/IAdsManager.h"

namespace services {

class SoundManager;

/// Keeps the game silent while a full-screen ad is showing.
/// Ads can open over one another: sound returns when the last one has closed.
class AdsAudioSilencer final : public core::VInitializeBase {
public:
    using Dependencies = core::DependsOn<platform::IAdsManager, SoundManager>;

private:
    void OnInitialize() override;
    void Follow(bool opens, bool closes);

    platform::IAdsManager* _ads = nullptr;  // the project context owns both
    SoundManager* _sounds = nullptr;
    bool _isSilenced = false;
};

}  // namespace services
