#pragma once

#include "core/container/Service.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Date.h"
#include "gameplay/records/ProfileRecords.h"

namespace platform {
class IQuellAppController;
}

namespace gameplay {

/// When the game was installed, and as which version. The first start writes it down.
class SystemProfileManager final : public core::Service<platform::IQuellAppController> {
public:
    explicit SystemProfileManager(core::LocalStorage& storage);

    /// The year 1 when it isn't known.
    engine::Date InstallDate() const;
    const std::string& InstallVersion() const { return _data->InstallVersion; }

private:
    void Start(platform::IQuellAppController& app) override;

    core::SavedRecord<SystemProfileData> _data;
};

}  // namespace gameplay
