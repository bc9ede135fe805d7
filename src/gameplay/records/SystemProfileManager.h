#pragma once

#include "core/container/Service.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Date.h"
#include "gameplay/records/ProfileRecords.h"

namespace platform {
class IQuellAppController;
}

namespace gameplay {

/// The date and the version with which the game was installed. The first start saves them.
class SystemProfileManager final : public core::Service<platform::IQuellAppController> {
public:
    explicit SystemProfileManager(core::LocalStorage& storage);

    /// The date of the installation. If it isn't known, the date is in the year 1.
    engine::Date InstallDate() const;
    const std::string& InstallVersion() const { return _data->InstallVersion; }

private:
    void Start(platform::IQuellAppController& app) override;

    core::SavedRecord<SystemProfileData> _data;
};

}  // namespace gameplay
