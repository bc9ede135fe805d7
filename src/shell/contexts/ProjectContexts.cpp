#include "shell/contexts/ProjectContexts.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "core/storage/LocalStorage.h"
#include "engine/scene/Scenes.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/levels/DeliveredFiles.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/delivery/FontPackages.h"
#include "platform/network/VNetwork.h"
#include "services/scenes/GlobalFade.h"
#include "services/sound/AdsAudioSilencer.h"
#include "services/sound/GameMusic.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"

namespace shell {

void LocalizationContext::InitContainer(core::ContextBase& services) {
    services.Bind(std::make_unique<core::LocalizationController>());
    services.Bind(std::make_unique<core::SdfFontsController>());
}

// ---- Sounds and music

void SoundEngineContext::Fields(engine::Visitor& visit) {
    VISIT(_soundEngineSettings);
}

void SoundEngineContext::InitContainer(core::ContextBase& services) {
    using ui::MuteReasonType;
    ui::PlaybackController& sounds = ui::Playback();
    sounds.AddSettings(_soundEngineSettings);
    services.Bind(std::make_unique<services::AdsAudioSilencer>());
    services.Bind(std::make_unique<services::GameMusic>());

    core::ProjectContext::AddCallback<gameplay::UserProfileManager>(
        *this, [&sounds](gameplay::UserProfileManager& profile) {
            const auto setSound = [&sounds](bool isOn) {
                if (isOn) {
                    sounds.RemoveSoundMuteReason(MuteReasonType::DisabledInSettings);
                } else {
                    sounds.AddSoundMuteReason(MuteReasonType::DisabledInSettings);
                }
            };
            const auto setMusic = [&sounds](bool isOn) {
                if (isOn) {
                    sounds.RemoveMusicMuteReason(MuteReasonType::DisabledInSettings);
                } else {
                    sounds.AddMusicMuteReason(MuteReasonType::DisabledInSettings);
                }
            };
            profile.IsSoundChanged.Add(sounds, setSound);
            profile.IsMusicChanged.Add(sounds, setMusic);
            setSound(profile.IsSound());
            setMusic(profile.IsMusic());
        });
}

// ---- What is drawn above all windows

void UIElementsContext::Fields(engine::Visitor& visit) {
    VISIT(_globalFade, _inputLocker);
}

void UIElementsContext::InitContainer(core::ContextBase& services) {
    const auto make = [](const engine::Lazy<engine::Template>& from) -> engine::Node& {
        return engine::Instantiate(*from.Get(), &engine::Scenes().Kept());
    };
    services.Bind(*make(_inputLocker).Get<ui::InputLocker>());
    services.Bind(*make(_globalFade).Get<services::GlobalFade>());
}

// ---- Requests to the makers' servers, and files from there

void VNetworkContext::Fields(engine::Visitor& visit) {
    VISIT(_concurrentRequestsLimit, _pingHosts, _pingSeconds);
}

void VNetworkContext::InitContainer(core::ContextBase& services) {
    using platform::VNetworkPing;
    auto ping = _pingHosts.empty() || _pingSeconds <= 0
                    ? nullptr
                    : std::make_unique<VNetworkPing>(VNetworkPing::Settings{_pingHosts, _pingSeconds});
    services.Bind(std::make_unique<platform::VNetwork>(_concurrentRequestsLimit, std::move(ping)));
}

void WharfContext::Fields(engine::Visitor& visit) {
    VISIT(_wharfServerLink, _build);
}

void WharfContext::InitContainer(core::ContextBase& services) {
    auto& resources = services.Bind(std::make_unique<platform::ResourcesProvider>(*_wharfServerLink, _build));
    services.Bind<core::IFontPackages>(std::make_unique<platform::FontPackages>(resources));
}

// ---- The main levels

void CoreLevelsContext::Fields(engine::Visitor& visit) {
    VISIT(_levelDataConfig);
}

void CoreLevelsContext::InitContainer(core::ContextBase& services) {
    auto& profile = *core::ProjectContext::GetInstance<gameplay::GameProfileManager>();
    _remoteFiles = std::make_unique<gameplay::DeliveredFiles>(
        *core::ProjectContext::GetInstance<platform::ResourcesProvider>());
    auto& progress = services.Bind(std::make_unique<gameplay::CoreGameGameProgress>(
        *core::ProjectContext::GetInstance<core::LocalStorage>(), profile));
    services.Bind(std::make_unique<gameplay::CoreLevelsWrapper>(*_levelDataConfig,
        _remoteFiles.get(),
        profile,
        progress,
        *core::ProjectContext::GetInstance<platform::IConfigController>(),
        *core::ProjectContext::GetInstance<platform::IQuellAppController>()));
}

}  // namespace shell
