#pragma once

#include "core/container/ProjectContext.h"
#include "core/data/ApplicationUtils.h"
#include "core/storage/LocalStorage.h"
#include "gameplay/records/UserDataRemoval.h"
#include "platform/native/IQuellAppController.h"

#include <memory>
#include <string>

namespace gameplay {

/// A service that keeps one record about the player between two runs, until the player wants all data gone.
template <core::StoredRecord T, class Wrapper = core::LazyDataWrapper<T>>
class ProfileManagerBase : public core::VInitializeBase {
public:
    using Dependencies = core::DependsOn<platform::IQuellAppController>;

protected:
    ProfileManagerBase(const std::string& key, core::LocalStorage& storage)
        : _dataWrapper(storage.CreateDataWrapper<Wrapper>(core::ApplicationUtils::SaveDirectory(), key)) {}

    T& Data() const { return _dataWrapper->Data(); }
    void SaveData() { _dataWrapper->WriteAsync(); }

    virtual void OnStart(platform::IQuellAppController&) {}
    virtual void OnUserDataRemoved() {}

private:
    void OnInitialize() final {
        OnStart(*core::ProjectContext::GetInstance<platform::IQuellAppController>());
        WhenUserDataIsRemoved(*this, [this] {
            _dataWrapper->Delete();
            OnUserDataRemoved();
        });
        SetInitialized();
    }

    std::unique_ptr<Wrapper> _dataWrapper;
};

}  // namespace gameplay
