#pragma once

#include "ui/windows/IWindowsManager.h"

#include <deque>
#include <utility>

namespace ui {

/// The base of popups with messages. If a popup of the same kind is already on top, the new message waits
/// until the player has closed that, so no message is lost.
///   class QuellPopupController : public InTurn<QuellPopupController, Base, QuellPopupData> { ... };
template <class Self, class Base, class Data>
class InTurn : public Base, public IOpen<Data>, public ITakesTurns {
public:
    void Open(Data data) final {
        if (this->Manager().GetTop() != this) return Take(std::move(data));
        if (IsNews(data)) _waiting.push_back(std::move(data));
    }

protected:
    /// Shows this message in the popup, in place of the last one.
    virtual void Take(Data data) = 0;
    /// Whether this message must be shown. False if the player is reading the same one now, or will read it
    /// anyway.
    virtual bool IsNews(const Data&) const { return true; }

    const std::deque<Data>& Waiting() const { return _waiting; }
    bool IsOpen() const override { return this->Manager().template IsOpened<Self>(); }
    void AfterHide() override {
        Base::AfterHide();
        if (!_waiting.empty())
            this->Manager().OpenNext(engine::Guard(static_cast<Self&>(*this), [this] { OpenNext(); }));
    }

private:
    void OpenNext() {
        if (_waiting.empty() || IsOpen()) return;
        Data next = std::move(_waiting.front());
        _waiting.pop_front();
        this->Manager().template Open<Self>(std::move(next), {.IsPopup = true});
    }

    std::deque<Data> _waiting;
};

}  // namespace ui
