#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "core/runtime/FeatureScope.h"
#include "engine/data/Keys.h"
#include "ui/popups/SlidedPopUpVc.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace events {

struct EventTutorialData : ui::PagesSettings {
    std::string ScreenId;
    std::shared_ptr<const core::FeatureContent> Feature = {};
    engine::TextKey TitleKey = {}, NextKey = {}, DoneKey = {};
    /// Fills a page that needs more than its template, such as a number. Called when the page is made.
    std::function<void(int id, engine::Node& page)> FillPage = {};
    std::function<void(bool isLastPage)> Pressed = {};
    std::function<void(int page)> Turned = {};  // called with the number of the new page, from 0
    ui::Callback Closed = {};
    std::optional<int> SortingOrder = {};
};

/// The tutorial of an event: a popup with pages.
class EventTutorial final : public ui::SlidedPopUpVc<EventTutorialData> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return _data.ScreenId; }

protected:
    void OnOpen() override;
    void AfterHide() override;
    void OnPageMade(int id, engine::Node& page) override {
        if (_data.FillPage) _data.FillPage(id, page);
    }
    void RequestButtonSound() override;
    void OnButton(bool isLastPage) override;
    void SendOnBoardingStep(int stepNumber, int fromPage) override;

private:
    engine::Ref<core::LocalizedSdfTextField> _title;
    EventTutorialData _data;
};

}  // namespace events
