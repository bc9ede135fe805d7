#pragma once

#include "platform/native/IQuellAppController.h"

namespace gameplay {

/// Facts about an installed game, such as its ids. Tests can choose the date of the installation.
class TestAppController final : public platform::IQuellAppController {
public:
    engine::Date Installed = engine::Date::Of(2026, 8, 1, 12, 0, 0, engine::DateKind::Utc);

    int SessionNumber() const override { return 1; }
    int SessionNs() const override { return 0; }
    std::string Vaid() const override { return "vaid"; }
    std::string Vuid() const override { return "vuid"; }
    void SetVuid(const std::string&) override {}
    std::string InstallationId() const override { return "installation"; }
    std::string AdvertisingId() const override { return "advertising"; }
    engine::Date InstallDate() const override { return Installed; }
    bool IsConsentAccepted() const override { return true; }
    platform::QuellRegion GetRegion() const override { return platform::QuellRegion::Other; }
    void ShowPrivacyRights() override {}
    void ShowPrivacyPreferences() override {}
    void ShowPrivacyPolicy() override {}
    void ShowTerms() override {}
    void AppSettingsPressed() override {}
    void AppSettingsAboutPressed() override {}
};

}  // namespace gameplay
