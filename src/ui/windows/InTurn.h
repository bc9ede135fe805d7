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
        if (_waiting.empty() || IsOpen()) return;
        // The manager keeps those that wait: a popup with another template may destroy this one before.
        this->Manager().OpenNext([&windows = this->Manager(), waiting = std::exchange(_waiting, {})] {
            OpenFirst(windows, waiting);
        });
    }

private:
    struct Waiting {
        Data Next;
        UiSettingsPtr Windows;
    };

    /// Opens the first of these popups that can open. The others wait behind it.
    static void OpenFirst(IWindowsManager& windows, std::deque<Waiting> waiting) {
        Self* first = nullptr;
        while (!first && !waiting.empty()) {
            auto [data, own] = std::move(waiting.front());
            waiting.pop_front();
            first = windows.Open<Self>(std::move(data), {.IsPopup = true, .Windows = std::move(own)});
        }
        if (first) std::ranges::move(waiting, std::back_inserter(first->_waiting));
    }

    std::deque<Waiting> _waiting;
};

}  // namespace ui
