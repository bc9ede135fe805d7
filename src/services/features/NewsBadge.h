#pragma once

#include "core/localization/LocalizedSdfTextField.h"

#include <string>

namespace ui {
class NavBarController;
class TabBarController;
}  // namespace ui

namespace services {

/// Shows how much is new behind an entry of the Me hub: nothing, a dot or a number. From kit/news_badge.
class NewsBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Puts one with the sum of all entries on the Me tab, if the bar has that tab.
    static void AddTo(ui::TabBarController& tabs);
    /// Where there is no hub: what is new behind the bar's gear and trophy.
    static void AddTo(ui::NavBarController& bar);

    void OnEnable() override;
    void OnDisable() override;

private:
    void Update();

    std::string _entry;          // none: the sum of all
    bool _isBesideName = false;  // as on tablets; else on the icon's corner
    engine::Ref<engine::Node> _dot, _pill;
    engine::Ref<core::LocalizedSdfTextField> _number;
};

}  // namespace services
