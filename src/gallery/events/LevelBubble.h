#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"
#include "events/postcard/ILevelPreviewController.h"

namespace gallery {

/// The preview of levels in the gallery of postcards: a bubble with the level's name above its cell. A game
/// could show the level's picture there.
class LevelBubble final : public engine::Component, public events::postcard::ILevelPreviewController {
public:
    void Fields(engine::Visitor& visit);

    void OnLate(float) override;  // keeps the bubble above its cell while the postcards move
    bool IsShown() const override { return _bubble->Active(); }
    std::uint32_t Stage() const override { return _level.Stage; }
    std::string CurrentLevelId() const override { return _shown; }

    void Initialize(std::uint32_t, std::uint32_t) override { _shown.clear(); }
    void OnScreenShow(engine::Node&) override {}  // the bubble has its place above all windows
    void OnScreenHide() override { HideAnimation(false); }
    void DoFinalize() override { _level = {}; }

    void SetData(events::postcard::LevelPreviewData level) override { _level = std::move(level); }
    void ShowAnimation(bool isAnimated) override;
    void HideAnimation(bool isAnimated) override;
    void ChangeView(bool isAnimated) override { ShowAnimation(isAnimated); }

    void Subscribe(std::function<void()> click) override { _button->OnClick.Add(*this, std::move(click)); }
    void Unsubscribe() override { _button->OnClick.RemoveAll(*this); }

private:
    engine::Ref<engine::Node> _bubble;
    engine::Ref<engine::Button> _button;
    engine::Ref<core::LocalizedSdfTextField> _text;

    events::postcard::LevelPreviewData _level;
    std::string _shown;
    engine::Tween _growth;
};

}  // namespace gallery
