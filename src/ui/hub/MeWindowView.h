#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/input/Button.h"
#include "engine/input/ScrollView.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "ui/kit/DeviceSpecific.h"
#include "ui/kit/EntryCards.h"
#include "ui/kit/TabBarController.h"
#include "ui/popups/ToastController.h"
#include "ui/windows/AbstractWindowView.h"

#include <optional>
#include <vector>

namespace ui {

/// The entries on the left and the pane of the chosen one on the right. On phones both have the full width,
/// and the pane slides over the entries.
class MeWindowView final : public AbstractWindowView {
public:
    void Fields(engine::Visitor& visit);

    void Init() override;

    EntryCards& Cards() const { return *_cards; }
    engine::Node& PaneParent() const { return _pane->GetNode(); }
    engine::Button& BackButton() const { return *_backButton; }  // the back button of a pane, on phones
    ToastController& Toast() const { return *_toast; }
    TabBarController& TabBar() const { return *_tabBar; }

    /// Follows a turn of the device.
    void Turn();
    /// Scrolls the list of entries back to its first one.
    void ScrollToTop() { _list->SetPosition({0, 1}); }

    /// Shows these tabs at the lower edge. Without tabs the tab bar is hidden.
    void ShowTabBar(const std::vector<TabBarButtonType>& buttons);

    /// Sets the title above the pane. An empty text hides it.
    void SetHeader(const engine::TextKey& titleKey, bool hasSeparator);
    void SetPanePadding(const std::optional<DeviceSpecificValue<float>>& padding);  // none: the usual margins
    void PlacePane(bool isShown);
    void SlidePane(bool isShown, Callback onComplete);
    /// Ends the pane's sliding at once.
    void FinishSlide() { engine::Kill(_slide, engine::Finish::Complete); }

private:
    void ConfigureColumns();

    engine::Ref<engine::Rect> _body;  // everything above the tab bar
    engine::Ref<engine::Rect> _entriesColumn, _contentColumn;
    engine::Ref<EntryCards> _cards;
    engine::Ref<engine::ScrollView> _list;  // contains the cards
    engine::Ref<engine::Node> _headerSeparator;
    engine::Ref<engine::Rect> _pane;
    engine::Ref<engine::Button> _backButton;
    engine::Ref<core::LocalizedSdfTextField> _title;
    engine::Ref<ToastController> _toast;
    engine::Ref<TabBarController> _tabBar;
    // The share of a tablet's width that the list of entries has.
    float _tabletPortraitShare = 0.413f, _tabletLandscapeShare = 0.313f;
    DeviceSpecificValue<float> _contentPadding;  // margins on both sides of the pane
    std::optional<DeviceSpecificValue<float>> _customPadding;
    engine::Tween _slide;
};

}  // namespace ui
