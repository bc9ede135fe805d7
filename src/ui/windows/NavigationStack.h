#pragma once

#include "ui/windows/IWindowsManager.h"

#include <deque>
#include <memory>
#include <vector>

namespace ui {

/// Makes and destroys windows for the stack. The windows manager implements it.
class IControllersFactory {
public:
    virtual ~IControllersFactory() = default;
    /// Finds or makes a window. The template in `brought` is preferred, if there is one for this window.
    /// Returns null after a failure; the log says why.
    virtual IWindowController* GetController(const WindowType& type, UiSettingsPtr brought) = 0;
    virtual void UnloadController(IWindowController& controller) = 0;
};

/// The open windows, in the order in which they were opened. Each step changes this list at once. The screen
/// follows as fast as the animations allow. A window below a popup stays visible. This class never makes
/// windows itself.
class NavigationStack final : public engine::Tracked {
public:
    using Transition = std::shared_ptr<IWindowTransition>;
    using GiveData = std::function<void(IWindowController&)>;
    explicit NavigationStack(IControllersFactory& factory) : _factory(factory) {}

    std::function<void(IWindowController&)> WindowClosed;
    /// Raised when a window has thrown while it opened. The window is closed again, because nobody could use
    /// it or leave it.
    Callback OpeningFailed;

    /// The window on top. Null if there is none, or if it was destroyed from outside.
    IWindowController* GetTop() const;
    bool HasTop() const { return _hasTop; }
    bool HasOneBelow() const { return _list.size() > 1; }
    bool IsTopPopup() const { return _hasTop && _list.back()->IsPopup; }
    bool IsOpened(const WindowType& type) const { return FindFromTop(type) < _list.size(); }

    /// Opens a window above the others. If the window is already on top, it stays as it is; a window that
    /// takes turns keeps the data for later. If it is further down, it gets a second entry in the list.
    IWindowController* Push(const WindowType& type, const OpenOptions& options, const GiveData& give = {});
    /// Goes one step back. The call is ignored until the top window takes input.
    IWindowController* Pop(const Transition& transition, bool withOpenPrevious);
    /// Goes this many steps back at once.
    IWindowController* Pop(int count, const Transition& transition);
    IWindowController* BackToSelectedWindow(const WindowType& type, const Transition& transition);
    bool Close(const WindowType& type, bool withOpenPrevious);
    void CloseAll();
    /// Calls the function as soon as no window moves, before the top window takes input. If a popup was
    /// opened after this call, the function waits until that popup is closed.
    void OpenNext(Callback open);
    /// Destroys one window, wherever it is in the list. Without an argument all windows are destroyed.
    void Unload(IWindowController& controller);
    void Unload();
    /// Brings the window below to the top, after the top one was destroyed.
    void ShowUppermost();

private:
    enum class Phase { Hidden, Comes, Stands, Leaves };
    struct Entry {
        // The window of this entry. Null while the window is unloaded; it is made again when it must be
        // visible.
        engine::Ref<IWindowController> Controller;
        const WindowType* Type;
        UiSettingsPtr Brought;
        bool IsPopup;
        Phase Now = Phase::Hidden;  // if a window has two entries, only one of them is shown
        /// The window is covered by a screen, but still drawn, because the popup between them was closed.
        bool StaysDrawn = false;
        bool WasCovered = false;  // whether a screen covered the window when it was closed
    };
    using EntryPtr = std::shared_ptr<Entry>;
    struct Next {
        Callback Open;
        engine::Ref<IWindowController> Over;  // the window that was on top when `OpenNext` was called
    };

    /// Shows and hides windows until the screen agrees with the list.
    void Settle();
    /// Shows or hides the next window for `Settle`. Returns false if nothing is left to do, or if a moving
    /// window must finish first.
    bool TakeStep();
    IWindowController* CurrentOrNew(Entry& entry);  // null if the window can't be made; the log says why
    /// Whether the top window may take input. Only this function decides it.
    bool MayTakeInput(const Entry& top) const;
    // Whether a screen is right above the window at this place. A window below a popup isn't covered.
    bool IsCovered(std::size_t place) const;
    bool IsAnyLeaving() const;
    /// The next function that was given to `OpenNext`. Empty if there is none, or if it must still wait.
    Callback TakeNext();
    std::vector<EntryPtr> EntriesOf(const IWindowController& window) const;

    // Shows the window of this entry. Returns false if the window has thrown; then it is closed.
    bool Show(const EntryPtr& entry, bool playAnimation, const Callback& onComplete);
    void Hide(EntryPtr entry, bool playAnimation);
    /// Replaces the old top window by the next one with a transition, in place of `Hide` and `Show`.
    void Slide(const Transition& transition, const EntryPtr& old, const EntryPtr& next);
    /// The callback for the end of a window's animation: `End`, then `Settle`.
    Callback AtEnd(const EntryPtr& entry, Phase phase);
    void End(const EntryPtr& entry, Phase phase);
    void ReportClosed(IWindowController& window);
    /// Runs one step of a window's opening. If the step throws, the window is closed and the result is false.
    bool Attempt(IWindowController& window, const Callback& step);

    std::size_t FindFromTop(const WindowType& type) const;  // the size of the list if there is no such window
    void Remove(std::size_t from, std::size_t to);
    IWindowController* PopTop(const Transition& transition, bool withOpenPrevious);
    /// Closes all windows above this place.
    IWindowController* ReturnTo(std::size_t place, const Transition& transition);
    /// Changes the screen after `next` has replaced `old` at the top of the list. Returns the next window.
    IWindowController* Follow(const Transition& transition, const EntryPtr& old, const EntryPtr& next);

    IControllersFactory& _factory;
    std::vector<EntryPtr> _list;    // from the lowest window to the top one
    std::vector<EntryPtr> _closed;  // closed windows that are still visible
    std::deque<Next> _next;
    // Whether the last window in the list is on top. False after the top window alone was closed: then the
    // windows below stay as they are.
    bool _hasTop = false;
};

}  // namespace ui
