#pragma once

#include "engine/base/Date.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"

#include <functional>
#include <string>

namespace platform {

enum class QuellAppState { background, foreground };
engine::AsWritten Names(QuellAppState);

/// The changes of a session. `merged`: the player came back soon, so the last session continues.
enum class QuellSessionState { started, merged, may_stop, stopped };
engine::AsWritten Names(QuellSessionState);

/// The region whose privacy law applies to the player.
enum class QuellRegion { Other, EU, US_CA };
engine::AsWritten Names(QuellRegion);

/// What the makers' plugins know about this install, its player and the present session. The service is
/// initialised as soon as the player's consent is known.
class IQuellAppController {
public:
    virtual ~IQuellAppController() = default;

    virtual int SessionNumber() const = 0;
    virtual int SessionNs() const = 0;
    virtual std::string Vaid() const = 0;  // the id of this install; may be empty
    virtual std::string Vuid() const = 0;  // the id of the player; empty until it is known
    virtual void SetVuid(const std::string& id) = 0;
    virtual std::string InstallationId() const = 0;
    virtual std::string AdvertisingId() const = 0;
    virtual engine::Date InstallDate() const = 0;  // set by the first start

    virtual bool IsConsentAccepted() const = 0;
    virtual QuellRegion GetRegion() const = 0;
    virtual void ShowPrivacyRights() = 0;
    virtual void ShowPrivacyPreferences() = 0;
    virtual void ShowPrivacyPolicy() = 0;
    virtual void ShowTerms() = 0;

    /// For analytics: the player has opened the settings, or the page about the game there.
    virtual void AppSettingsPressed() = 0;
    virtual void AppSettingsAboutPressed() = 0;

    engine::Event<> ConsentShown;  // raised once at each start, even if the player sees no question
    engine::Event<bool> ConsentAccepted;
    engine::Event<QuellAppState> AppStateChanged;
    engine::Event<QuellSessionState> SessionStateChanged;
    engine::Event<bool> EngineFocusChanged;
    engine::Event<> ContactSupport;  // raised when the player asks for help outside the game's own screens
    /// Raised when the player wants all their data deleted. Each subscriber deletes its data and then calls
    /// the function that comes with the event.
    engine::Event<std::function<void()>> RemoveUserData;
    engine::Event<> UserDataRemoved;  // raised when every subscriber of `RemoveUserData` is done
};

}  // namespace platform
