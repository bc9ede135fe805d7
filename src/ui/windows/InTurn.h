#pragma once

#include "ui/windows/IWindowsManager.h"

#include <algorithm>
#include <deque>
#include <iterator>
#include <utility>

namespace ui {

/// The base of popups with rewards and offers. If a popup of the same kind is already on top, the new one
/// waits until the player has closed that, so no reward is lost.
///   class RewardPopup : public InTurn<RewardPopup, Base, RewardPopupData> { ... };
template <class Self, class Base, class Data>
class InTurn : public Base, public IOpen<Data>, public ITakesTurns {
public:
    void Open(Data data) final {
        if (this->Manager().GetTop() != this) return Take(std::move(data));
        _waiting.push_back({std::move(data), this->Brought});
    }

protected:
    /// Shows this data in the popup, in place of the last one.
    virtual void Take(Data data) = 0;
    bool IsOpen() const override { return this->Manager().template IsOpened<Self>(); }
    void AfterHide() override {
        Base::AfterHide();
        if (!_waiting.empty())
            this->Manager().OpenNext(engine::Guard(static_cast<Self&>(*this), [this] { OpenNext(); }));
    }

private:
    void OpenNext() {
        if (_waiting.empty() || IsOpen()) return;
        auto [data, windows] = std::move(_waiting.front());
        _waiting.pop_front();
        auto others = std::exchange(_waiting, {});
        auto* next = this->Manager().template Open<Self>(
            std::move(data), {.IsPopup = true, .Windows = std::move(windows)});
        // A popup with another template is another object, and this one is destroyed.
        if (next) std::ranges::move(others, std::back_inserter(next->_waiting));
    }

    struct Waiting {
        Data Next;
        UiSettingsPtr Windows;
    };
    std::deque<Waiting> _waiting;
};

}  // namespace ui
