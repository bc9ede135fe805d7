#include "ui/popups/RewardPopup.h"

#include "engine/tween/Targets.h"
#include "ui/themes/ThemedComponents.h"

#include <utility>

namespace ui {

// ---- A page, which shows one reward

void RewardPage::Fields(engine::Visitor& visit) {
    VISIT(_picture, _missing, _waiting, _burst, _count);
}

void RewardPage::ShowPicture(std::shared_ptr<const engine::Sprite> picture, const engine::ColorKey& tintKey) {
    constexpr float startScale = 0.5f, duration = 0.3f;
    _waiting->SetActive(false);
    _missing->GetNode().SetActive(false);
    _picture->SetSprite(std::move(picture));
    _picture->GetNode().GetOrAdd<ThemedColor>().SetColorKey(tintKey);
    engine::Node& node = _picture->GetNode();
    node.SetActive(true);
    node.Scale = {startScale, startScale};
    engine::Kill(_growth);
    _growth = engine::Scale(node, 1, duration).Ease(engine::Ease::OutBack).Unscaled().OnComplete([this] {
        Celebrate();
    });
}

engine::Node& RewardPage::ShowOwn(const engine::Template& own) {
    _waiting->SetActive(false);
    engine::Node& node = engine::Instantiate(own, &GetNode());
    node.GetOrAdd<engine::Rect>().Fill();
    _count->GetNode().Parent()->SetLast();  // the badge stays above it
    return node;
}

void RewardPage::ShowMissing() {
    _waiting->SetActive(false);
    _missing->GetNode().SetActive(true);
}

void RewardPage::ShowCount(const std::string& count) {
    _count->GetNode().Parent()->SetActive(!count.empty());
    if (!count.empty()) _count->SetText(count);
}

// ---- The popup with all pages

void RewardPopup::Fields(engine::Visitor& visit) {
    ContentPopup::Fields(visit);
    VISIT(_pages, _head, _page);
}

void RewardPopup::OnInit() {
    ContentPopup::OnInit();
    _ownGradient = _head->Stops;
    _pages->Turned.Add(*this, &RewardPopup::OnTurned);
}

void RewardPopup::Take(RewardPopupData data) {
    _data = std::move(data);
    Fill(std::move(_data.Popup));
    ContentFrame().SetActive(true);
    PutContentFirst(true);
    _head->SetStops(_data.Gradient.empty() ? _ownGradient : _data.Gradient);
    _pages->SetPages(
        static_cast<int>(_data.Rewards.size()),
        [this](int index, engine::Node& parent) {
            const Reward& reward = _data.Rewards[index];
            auto& page = *engine::Instantiate(*_page, &parent).Get<RewardPage>();
            page.ShowCount(reward.Count);
            if (reward.Show) reward.Show(page);
        },
        _data.StartIndex);
    _pages->SetIsSwipeable(_data.Rewards.size() > 1);
    ShowWords();
}

void RewardPopup::ShowWords() {
    const int current = _pages->CurrentPage();
    const bool isLast = current + 1 >= _pages->PageCount();
    ShowButton(isLast || _data.NextTextKey.empty() ? Popup().Button.TextKey : _data.NextTextKey);
    if (_data.Rewards.empty()) return;
    const Reward& reward = _data.Rewards[current];
    const ContentPopupData& popup = Popup();
    const bool hasText = !reward.TextKey.empty();
    ShowTexts(reward.TitleKey.empty() ? popup.TitleKey : reward.TitleKey,
        hasText ? reward.TextKey : popup.TextKey,
        hasText ? reward.TextValues : popup.TextValues);
}

void RewardPopup::OnTurned(int page, int from) {
    if (page != from) PlayClick();
    ShowWords();
    if (_data.OnPageTurned) _data.OnPageTurned(page, from);
}

void RewardPopup::OnButton() {
    const auto page = static_cast<std::size_t>(_pages->CurrentPage());
    GoOn(page < _data.Rewards.size() ? _data.Rewards[page].Take : Callback(), Popup().Button.Click);
}

void RewardPopup::OnSecondButton() {
    const auto page = static_cast<std::size_t>(_pages->CurrentPage());
    GoOn(page < _data.Rewards.size() ? _data.Rewards[page].Leave : Callback(), Popup().SecondButton->Click);
}

void RewardPopup::GoOn(const Callback& action, const Callback& closing) {
    if (_pages->IsTurning()) return;  // the second tap of two isn't meant for the next reward
    if (action) action();
    const int from = _pages->CurrentPage();
    if (_pages->TurnTo(from + 1)) return OnTurned(from + 1, from);
    CloseBy(closing);
}

void RewardPopup::OnEscape() {
    const int from = _pages->CurrentPage();
    if (_pages->TurnTo(from - 1)) OnTurned(from - 1, from);
}

}  // namespace ui
