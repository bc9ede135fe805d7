#pragma once

#include "engine/base/Date.h"
#include "gameplay/records/ProfileManagerBase.h"
#include "gameplay/records/ProfileRecords.h"

namespace gameplay {

/// When the game was installed, and as which version. The first start writes it down.
class SystemProfileManager final : public ProfileManagerBase<SystemProfileData> {
public:
    explicit SystemProfileManager(core::LocalStorage& storage)
        : ProfileManagerBase("SystemProfileData", storage) {}

    /// The year 1 when it isn't known.
    engine::Date InstallDate() const { return _installDate; }
    const std::string& InstallVersion() const { return _installVersion; }

private:
    void OnStart(platform::IQuellAppController& app) override;
    void OnUserDataRemoved() override;

    engine::Date _installDate;
    std::string _installVersion;
};

}  // namespace gameplay
