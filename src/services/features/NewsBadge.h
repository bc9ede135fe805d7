#pragma once

#include "core/localization/LocalizedSdfTextField.h"

#include <string>

namespace ui {
class NavBarController;
class TabBarController;
}  // namespace ui

namespace services {

/// Shows how much is new behind an entry of the Me hub: nothing, a dot or a number. Its template is
/// kit/news_badge.
class NewsBadge final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Adds a badge with the sum of all entries to the Me tab, if the bar has that tab.
    static void AddTo(ui::TabBarController& tabs);
    /// Adds badges to the gear and the trophy of a bar, for menus without a hub.
    static void AddTo(ui::NavBarController& bar);

    void OnEnable() override;
    void OnDisable() override;

private:
    void Update();

    std::string _entry;          // empty: the sum of all entries
    bool _isBesideName = false;  // the place that tablets use; false: the corner of the icon
    engine::Ref<engine::Node> _dot, _pill;
    engine::Ref<core::LocalizedSdfTextField> _number;
};

}  // namespace services
