#pragma once

#include "core/container/ScriptableContext.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "gameplay/levels/IRemoteFiles.h"
#include "gameplay/levels/LevelDataConfig.h"
#include "platform/delivery/WharfHeaders.h"
#include "platform/network/ServerLink.h"
#include "ui/sound/SoundSettings.h"

#include <memory>
#include <string>
#include <vector>

namespace gameplay {
class GameProfileManager;
}
namespace platform {
class IConfigController;
class IQuellAppController;
class ResourcesProvider;
}  // namespace platform

namespace shell {

class FeatureListener;

// Each context below binds the services for one subject. The settings of all contexts are in
// assets/ProjectContext.xml.

/// Texts and fonts in the player's language.
class LocalizationContext final : public core::ScriptableContext<> {
    void InitContainer(core::ContextBase& services) override;
};

/// Sounds and music. They are muted if the player has switched them off, and during ads.
class SoundEngineContext final : public core::ScriptableContext<> {
public:
    void Fields(engine::Visitor& visit);

private:
    void InitContainer(core::ContextBase& services) override;

    std::shared_ptr<const ui::SoundEngineSettingsScriptable> _soundEngineSettings;
};

/// What covers all windows: the fade while a level is opened, and the lock that catches all touches.
class UIElementsContext final : public core::ScriptableContext<> {
public:
    void Fields(engine::Visitor& visit);

private:
    void InitContainer(core::ContextBase& services) override;

    engine::Lazy<engine::Template> _globalFade, _inputLocker;
};

/// The queue for requests to the makers' servers. With `pingHosts`, such as two public name servers, requests
/// wait until one of these has answered, because some routers are on without a connection.
class VNetworkContext final : public core::ScriptableContext<> {
public:
    void Fields(engine::Visitor& visit);

private:
    void InitContainer(core::ContextBase& services) override;

    int _concurrentRequestsLimit = 7;
    std::vector<std::string> _pingHosts;  // names or IPv4 addresses
    float _pingSeconds = 5;               // seconds to wait for an answer; 0: requests wait for none
};

/// Files that the makers can replace from a server.
class WharfContext final : public core::ScriptableContext<> {
public:
    void Fields(engine::Visitor& visit);

private:
    void InitContainer(core::ContextBase& services) override;

    std::shared_ptr<const platform::ServerLink> _wharfServerLink;
    platform::WharfBuild _build;
};

/// The main levels. They are loaded last: then everything that a level needs is ready, and the splash may
/// end.
class CoreLevelsContext final : public core::ScriptableContext<platform::IConfigController,
                                    platform::ResourcesProvider,
                                    gameplay::GameProfileManager,
                                    platform::IQuellAppController,
                                    FeatureListener> {
public:
    void Fields(engine::Visitor& visit);

private:
    void InitContainer(core::ContextBase& services) override;

    std::shared_ptr<const gameplay::LevelDataConfig> _levelDataConfig;
    std::unique_ptr<gameplay::IRemoteFiles> _remoteFiles;
};

}  // namespace shell
