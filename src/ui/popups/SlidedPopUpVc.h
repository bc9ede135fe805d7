#pragma once

#include "engine/assets/Assets.h"
#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "ui/kit/Pager.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace ui {

/// The pages of a popup that explains something. They are in a file in the assets.
struct SlidedPages {
    struct TutorialPage {
        int Id = 0;  // the number by which code finds the page
        std::shared_ptr<const engine::Template> Page;
        void Fields(engine::Visitor& visit);
    };
    std::vector<TutorialPage> Pages;
    void Fields(engine::Visitor& visit);
    /// The reason why the pages can't be shown. Empty if there is no such reason.
    std::string Faults() const;
};

struct PagesSettings {
    std::shared_ptr<const SlidedPages> Pages;
};

/// Pages side by side, one shown at a time. The player swipes, or turns them by the button, which closes the
/// popup on the last page. The back key only turns back.
class SlidedPopUp : public AbstractWindowViewController {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the page with this index without an animation.
    void Snap(int targetSlideIndex);

protected:
    /// Called when a page is made from its template, so that code can fill it.
    virtual void OnPageMade([[maybe_unused]] int id, [[maybe_unused]] engine::Node& page) {}
    virtual void RequestButtonSound() = 0;
    /// Called with the new and the last page, both from 1, for analytics. Both are equal if the page went
    /// back to its place.
    virtual void SendOnBoardingStep(int stepNumber, int fromPage) = 0;
    /// Called before the button turns the page, or before it closes the popup on the last page.
    virtual void OnButton([[maybe_unused]] bool isLastPage) {}

    void SetPages(std::shared_ptr<const SlidedPages> pages) { _pages = std::move(pages); }
    /// Sets the texts of the button: `okKey` is for the last page, `nextKey` for all others.
    void SetButtonTexts(engine::TextKey nextKey, engine::TextKey okKey) {
        _nextTextKey = std::move(nextKey);
        _okTextKey = std::move(okKey);
    }
    /// Called when the button of the last page closes the popup.
    virtual void ClosePopUp() { Manager().Back(); }

    void OnInit() override;
    void OnEscape() override { Turn(-1); }
    void ShowLogic(const Callback& onComplete) override;

private:
    void Turn(int pages);
    void OnTurned(int page, int from);
    void ShowButton();

    engine::Ref<QuellAnimatedButton> _activeButton;
    engine::TextKey _nextTextKey, _okTextKey;  // the texts of the button; the second one is for the last page
    engine::Ref<Pager> _slides;

    std::shared_ptr<const SlidedPages> _pages;
};

/// The base of popups that explain a feature. T is PagesSettings or derives from it.
///   class TournamentTutorial final : public SlidedPopUpVc<PagesSettings> { ... };
template <class T>
class SlidedPopUpVc : public SlidedPopUp, public IOpen<T> {
public:
    void Open(T settings) override {
        SetPages(settings.Pages);
        _uiScreenSettings = std::move(settings);
        OnOpen();
    }
    /// The popup's settings. They exist from its opening until it is closed, also while another window covers
    /// it.
    const std::optional<T>& Settings() const { return _uiScreenSettings; }

protected:
    virtual void OnOpen() {}
    void AfterHide() override {
        if (!Manager().template IsOpened<SlidedPopUpVc>()) _uiScreenSettings.reset();
    }

private:
    std::optional<T> _uiScreenSettings;
};

}  // namespace ui
