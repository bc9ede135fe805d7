#pragma once

#include "engine/assets/Assets.h"
#include "engine/input/ScrollView.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace ui {

/// The pages of an onboarding popup: a file.
struct SlidedPages {
    struct TutorialPage {
        int Id = 0;  // a page with this number stays when the popup opens again
        std::shared_ptr<const engine::Template> Page;
        static void Fields(TutorialPage& self, engine::Visitor& visit);
    };
    std::vector<TutorialPage> Pages;
    static void Fields(SlidedPages& self, engine::Visitor& visit);
};

struct PagesSettings {
    std::shared_ptr<const SlidedPages> Pages;
};

/// Pages side by side, one shown at a time: swiped, or turned by the button, which closes the popup on the
/// last one. The back key turns back and never closes it.
class SlidedPopUp : public AbstractWindowViewController {
public:
    static void Fields(SlidedPopUp& self, engine::Visitor& visit);

    void OnLate(float) override;  // follows the finger

protected:
    virtual void RequestButtonSound() = 0;
    /// Both count from 1. A page that only returned to its place comes from itself.
    virtual void SendOnBoardingStep(int stepNumber, int fromPage) = 0;

    void SetPages(std::shared_ptr<const SlidedPages> pages) { _pages = std::move(pages); }
    void ClosePopUp() { Manager().Back(); }

    void OnInit() override;
    void OnSubscribe() override;
    void OnOrientationChanged(QuellScreenOrientation) override;
    void ShowLogic(const Callback& onComplete) override;

private:
    void BuildPages();
    void ShowDots();
    void ShowPage(int page);
    float PlaceOf(int page) const;
    void Turn(int pages);
    void MoveTo(int page, int from);

    engine::Ref<QuellAnimatedButton> _activeButton;
    std::string _nextTextKey, _okTextKey;  // of the button; the second on the last page
    engine::Ref<engine::ScrollView> _slides;
    engine::Ref<engine::Node> _pageActiveDot, _notActiveDot;

    std::shared_ptr<const SlidedPages> _pages;
    std::map<int, engine::Ref<engine::Node>> _activePages;  // by id
    int _slidesCount = 1;
    int _currentSlideIndex = 0;
    engine::Tween _scrollAnimation;
    bool _isDragged = false;
    bool _isAborted = false;  // the finger caught a page on its way
    float _dragStart = 0;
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

protected:
    virtual void OnOpen() {}
    /// None before it is opened and after it has hidden.
    const std::optional<T>& Settings() const { return _uiScreenSettings; }
    void AfterHide() override { _uiScreenSettings.reset(); }

private:
    std::optional<T> _uiScreenSettings;
};

}  // namespace ui
