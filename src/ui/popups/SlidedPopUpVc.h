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

/// The pages of an onboarding popup: a file.
struct SlidedPages {
    struct TutorialPage {
        int Id = 0;  // by which code knows it
        std::shared_ptr<const engine::Template> Page;
        void Fields(engine::Visitor& visit);
    };
    std::vector<TutorialPage> Pages;
    void Fields(engine::Visitor& visit);
    /// Why they can't be shown. Empty: they can.
    std::string Faults() const;
};

struct PagesSettings {
    std::shared_ptr<const SlidedPages> Pages;
};

/// Pages side by side, one shown at a time: swiped, or turned by the button, which closes the popup on the
/// last one. The back key turns back and never closes it.
class SlidedPopUp : public AbstractWindowViewController {
public:
    void Fields(engine::Visitor& visit);

    /// Shows that page at once.
    void Snap(int targetSlideIndex);

protected:
    /// A page was made from its template, when it came near: the place to put into it what code knows.
    virtual void OnPageMade([[maybe_unused]] int id, [[maybe_unused]] engine::Node& page) {}
    virtual void RequestButtonSound() = 0;
    /// Both count from 1. A page that only returned to its place comes from itself.
    virtual void SendOnBoardingStep(int stepNumber, int fromPage) = 0;
    /// Before it turns the page, or closes the popup on the last one.
    virtual void OnButton([[maybe_unused]] bool isLastPage) {}

    void SetPages(std::shared_ptr<const SlidedPages> pages) { _pages = std::move(pages); }
    /// On the button, and on the last page.
    void SetButtonTexts(engine::TextKey nextKey, engine::TextKey okKey) {
        _nextTextKey = std::move(nextKey);
        _okTextKey = std::move(okKey);
    }
    /// By the button of the last page.
    virtual void ClosePopUp() { Manager().Back(); }

    void OnInit() override;
    void OnSubscribe() override;
    void ShowLogic(const Callback& onComplete) override;

private:
    void Turn(int pages);
    void OnTurned(int page, int from);
    void ShowButton();

    engine::Ref<QuellAnimatedButton> _activeButton;
    engine::TextKey _nextTextKey, _okTextKey;  // of the button; the second on the last page
    engine::Ref<Pager> _slides;

    std::shared_ptr<const SlidedPages> _pages;
};

/// The base of a feature's onboarding. T is PagesSettings or derives from it.
///   class TournamentTutorial final : public SlidedPopUpVc<PagesSettings> { ... };
template <class T>
class SlidedPopUpVc : public SlidedPopUp, public IOpen<T> {
public:
    void Open(T settings) override {
        SetPages(settings.Pages);
        _uiScreenSettings = std::move(settings);
        OnOpen();
    }
    /// From its opening until it is closed, also while another window covers it.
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
