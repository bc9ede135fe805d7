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
    /// Uses the template in `brought`, if there is one for this window. Null after a failure; the log says
    /// why.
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
    /// Raised for a window that has thrown while it opened. It is closed again, because nobody could use it
    /// or leave it.
    Callback OpeningFailed;

    IWindowController* GetTop() const;  // null also if the window was destroyed from outside
    bool HasTop() const { return _hasTop; }
    bool HasOneBelow() const { return _list.size() > 1; }
    bool IsTopPopup() const { return _hasTop && _list.back()->IsPopup; }
    bool IsOpened(const WindowType& type) const { return FindFromTop(type) < _list.size(); }

    /// If the window is on top, it stays as it is; a window that takes turns keeps the data for later. If it
    /// is further down, it gets a second entry.
    IWindowController* Push(const WindowType& type, const OpenOptions& options, const GiveData& give = {});
    /// Goes one step back. Ignored until the top window takes input.
    IWindowController* Pop(const Transition& transition, bool withOpenPrevious);
    /// Goes this many steps back at once.
    IWindowController* Pop(int count, const Transition& transition);
    IWindowController* BackToSelectedWindow(const WindowType& type, const Transition& transition);
    bool Close(const WindowType& type, bool withOpenPrevious);
    void CloseAll();
    /// Calls the function as soon as no window moves, before the top window takes input. If a popup was
    /// opened after this call, the function waits until that popup is closed.
    void OpenNext(Callback open);
    /// Destroys one window, wherever it is, or all of them.
    void Unload(IWindowController& controller);
    void Unload();
    /// Shows the next window, after the top one was destroyed alone.
    void ShowUppermost();

private:
    enum class Phase { Hidden, Comes, Stands, Leaves };
    struct Entry {
        // Null while the window is unloaded; it is made again when it must be visible.
        engine::Ref<IWindowController> Controller;
        const WindowType* Type;
        UiSettingsPtr Brought;
        bool IsPopup;
        Phase Now = Phase::Hidden;  // if a window has two entries, only one of them is shown
        bool StaysDrawn = false;    // covered by a screen, because the popup between them was closed
        bool WasCovered = false;    // whether it was covered when it was closed
    };
    using EntryPtr = std::shared_ptr<Entry>;
    struct Next {
        Callback Open;
        engine::Ref<IWindowController> Over;  // the top window at the time of the request
    };

    /// Brings the screen in line with the list.
    void Settle();
    /// Does the next step for that. Returns false if there is none, or if a moving window must finish first.
    bool TakeStep();
    IWindowController* CurrentOrNew(Entry& entry);  // null if the window can't be made; the log says why
    /// Whether the top window may take input. Only this function decides it.
    bool MayTakeInput(const Entry& top) const;
    // Whether a screen is right above it; a window below a popup isn't covered.
    bool IsCovered(std::size_t place) const;
    bool IsAnyLeaving() const;
    Callback TakeNext();  // empty if there is none, or if it must still wait
    std::vector<EntryPtr> EntriesOf(const IWindowController& window) const;

    // Returns false as `Attempt` does.
    bool Show(const EntryPtr& entry, bool playAnimation, const Callback& onComplete);
    void Hide(EntryPtr entry, bool playAnimation);
    void Slide(const Transition& transition, const EntryPtr& old, const EntryPtr& next);
    Callback AtEnd(const EntryPtr& entry, Phase phase);
    void End(const EntryPtr& entry, Phase phase);
    void ReportClosed(IWindowController& window);
    /// Runs one step of a window's opening. Returns false if it has thrown; then the window is closed.
    bool Attempt(IWindowController& window, const Callback& step);

    std::size_t FindFromTop(const WindowType& type) const;  // the size of the list if there is none
    void Remove(std::size_t from, std::size_t to);
    IWindowController* PopTop(const Transition& transition, bool withOpenPrevious);
    /// Closes all windows above this place.
    IWindowController* ReturnTo(std::size_t place, const Transition& transition);
    IWindowController* Follow(const Transition& transition, const EntryPtr& old, const EntryPtr& next);

    IControllersFactory& _factory;
    std::vector<EntryPtr> _list;    // the lowest window first
    std::vector<EntryPtr> _closed;  // closed windows that are still visible
    std::deque<Next> _next;
    // False after the top window was closed alone: then the windows below stay as they are.
    bool _hasTop = false;
};

}  // namespace ui
