#pragma once

#include "engine/draw/Canvas.h"
#include "screens/rewarded/BottomPopupAnimation.h"
#include "screens/rewarded/RewardedPanel.h"
#include "ui/windows/AbstractWindowViewController.h"

namespace screens {

/// Offers a reward for watching a video, for example new hearts. It also opens when the player wanted a video
/// and there was none, to try again. It reads the request from the rewarded manager and ends it when it
/// closes.
class RewardedPopupVc final : public ui::AbstractWindowViewController,
                              public ui::IOpen<services::RewardedPopupVcSettings> {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "rewarded_popup"; }
    void Open(services::RewardedPopupVcSettings settings) override { _settings = settings; }

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnEscape() override { _manager->OnPopupBack(); }  // the offer stays: nobody may lose it by accident
    void ShowLogic(const ui::Callback& onComplete) override;
    void HideLogic(const ui::Callback& onComplete) override;

private:
    void SpareMaskTarget();
    void FollowButtons();
    void ShowVideo();
    void OnTryUsed();
    void OnAdState(platform::AdState state);
    void OnAborted();
    void Cancel();
    void SetLocked(bool isLocked);  // all buttons except the one for the video

    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<engine::Button> _background;
    engine::Ref<RewardedPanel> _centeredPanel, _bottomPanel;
    engine::Ref<BottomPopupAnimation> _bottomAnimation;
    engine::Ref<RewardedPanel> _panel;  // the one of the two panels that this reward uses

    services::RewardedPopupVcSettings _settings;
    services::RewardedManager* _manager = nullptr;  // outlives all windows
    bool _isNoAd = false;
    bool _isCompleted = false;  // the player has watched the video to its end
    int _triesUsed = 0;
};

}  // namespace screens
