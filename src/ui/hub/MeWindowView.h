#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "ui/kit/TabBarController.h"
#include "ui/popups/ToastController.h"
#include "ui/windows/AbstractWindowView.h"

#include <memory>
#include <string>
#include <vector>

namespace ui {

/// Entries on the left, the pane of the chosen one on the right. On a phone each has the whole width, and the
/// pane slides over the entries.
class MeWindowView final : public AbstractWindowView {
public:
    static void Fields(MeWindowView& self, engine::Visitor& visit);

    void Init() override;
    void OnOrientationChanged(QuellScreenOrientation orientation) override;

    /// An empty card for the entries of a group, below the others.
    engine::Node& AddCard();
    engine::Node& PaneParent() const { return _pane->GetNode(); }
    engine::Button& BackButton() const { return *_backButton; }  // of the pane, on phones
    ToastController& Toast() const { return *_toast; }
    TabBarController& TabBar() const { return *_tabBar; }

    /// Without tabs there is no bar.
    void ShowTabBar(const std::vector<TabBarButtonType>& buttons);

    void SetTitle(const std::string& textKey);  // above the pane; none: no title
    /// On tablets it is simply there.
    void ShowPane();
    void PlacePane(bool isShown);
    void SlidePane(bool isShown, Callback onComplete);
    bool IsSliding() const { return _slide.Active(); }
    /// What is under way arrives at once.
    void FinishSlide() { engine::Kill(_slide, engine::Finish::Complete); }

private:
    void ConfigureColumns();

    engine::Ref<engine::Rect> _body;  // all above the tab bar
    engine::Ref<engine::Rect> _entriesColumn, _contentColumn;
    engine::Ref<engine::Node> _entries, _separator;
    std::shared_ptr<const engine::Template> _card;
    engine::Ref<engine::CanvasGroup> _pane;
    engine::Ref<engine::Button> _backButton;
    engine::Ref<core::LocalizedSdfTextField> _title;
    engine::Ref<ToastController> _toast;
    engine::Ref<TabBarController> _tabBar;
    // The entries' share of a tablet's width.
    float _tabletPortraitShare = 0.413f, _tabletLandscapeShare = 0.313f;
    engine::Tween _slide;
};

}  // namespace ui
