#pragma once

#include "core/container/VInitializeBase.h"
#include "platform/native/IQuellAppController.h"

namespace platform {

class QuellAppController final : public core::VInitializeBase, public IQuellAppController {
public:
    QuellAppController();

    int SessionNumber() const override;
    int SessionNs() const override;
    std::string Vaid() const override;
    std::string Vuid() const override;
    void SetVuid(const std::string& id) override;
    std::string InstallationId() const override;
    std::string AdvertisingId() const override;
    engine::Date InstallDate() const override { return _installDate; }
    bool IsConsentAccepted() const override;
    QuellRegion GetRegion() const override;
    void ShowPrivacyRights() override;
    void ShowPrivacyPreferences() override;
    void ShowPrivacyPolicy() override;
    void ShowTerms() override;
    void AppSettingsPressed() override;
    void AppSettingsAboutPressed() override;

private:
    void OnInitialize() override;
    void OnConsent(const std::string& data);
    void OnDeleteUserData();

    engine::Date _installDate;
    std::size_t _erasing = 0;  // subscribers that are still deleting data
};

}  // namespace platform
