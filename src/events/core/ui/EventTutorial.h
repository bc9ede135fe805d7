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
    void RequestButtonSound() override;
    void OnButton(bool isLastPage) override;
    void SendOnBoardingStep(int stepNumber, int fromPage) override;

private:
    engine::Ref<core::LocalizedSdfTextField> _title;
    EventTutorialData _data;
};

}  // namespace events
