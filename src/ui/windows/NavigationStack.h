#pragma once

#include "ui/windows/IWindowsManager.h"

#include <deque>
#include <memory>
#include <vector>

namespace ui {

/// Makes windows for the stack and ends them: the windows manager.
class IControllersFactory {
public:
    virtual ~IControllersFactory() = default;
    /// In the form that `brought` has for it, if it has one. None on failure; the log says why.
    virtual IWindowController* GetController(const WindowType& type, UiSettingsPtr brought) = 0;
    virtual void UnloadController(IWindowController& controller) = 0;
};

/// The open windows in the order in which they came. Each step changes this list alone, at once; then the
/// screen follows it as fast as windows come and go. A window under a popup stays drawn. It never makes
/// windows itself.
class NavigationStack final : public engine::Tracked {
public:
    using Transition = std::shared_ptr<IWindowTransition>;
    using GiveData = std::function<void(IWindowController&)>;
    explicit NavigationStack(IControllersFactory& factory) : _factory(factory) {}

    std::function<void(IWindowController&)> WindowClosed;
    /// One that throws on its way to the player is closed again: nobody could use it, or leave it.
    Callback OpeningFailed;

    IWindowController* GetTop() const;  // none, too, when somebody destroyed its object
    bool HasTop() const { return _hasTop; }
    bool HasOneBelow() const { return _list.size() > 1; }
    bool IsTopPopup() const { return _hasTop && _list.back()->IsPopup; }
    bool IsOpened(const WindowType& type) const { return FindFromTop(type) < _list.size(); }

    /// One on top stays as it is; if it takes turns, the data waits there. One that is further down gets a
    /// second entry.
    IWindowController* Push(const WindowType& type, const OpenOptions& options, const GiveData& give = {});
    /// One step back; ignored until the top window takes input.
    IWindowController* Pop(const Transition& transition, bool withOpenPrevious);
    /// So many steps back at once.
    IWindowController* Pop(int count, const Transition& transition);
    IWindowController* BackToSelectedWindow(const WindowType& type, const Transition& transition);
    bool Close(const WindowType& type, bool withOpenPrevious);
    void CloseAll();
    /// Runs as soon as windows stand still, before the one on top takes input. It waits for popups alone: for
    /// those that came on top after it was asked for.
    void OpenNext(Callback open);
    /// Ends one window wherever it stands, or all of them.
    void Unload(IWindowController& controller);
    void Unload();
    /// After the top window was unloaded alone: the one below takes its place.
    void ShowUppermost();

private:
    enum class Phase { Hidden, Comes, Stands, Leaves };
    struct Entry {
        engine::Ref<IWindowController> Controller;  // none while unloaded; made again when it is to be seen
        const WindowType* Type;
        UiSettingsPtr Brought;
        bool IsPopup;
        Phase Now = Phase::Hidden;  // a window that stands here twice is drawn for one of them
        bool StaysDrawn = false;    // under a screen: the popup between them was closed
        bool WasCovered = false;    // when it was closed
    };
    using EntryPtr = std::shared_ptr<Entry>;
    struct Next {
        Callback Open;
        engine::Ref<IWindowController> Over;  // on top when it was asked for
    };

    /// Brings the screen in line with the list.
    void Settle();
    /// The next thing to do for that. False: nothing, or all waits for a window on its way.
    bool TakeStep();
    IWindowController* CurrentOrNew(Entry& entry);  // none: it can't be made; the log says why
    /// The only place that decides it, for the window on top.
    bool MayTakeInput(const Entry& top) const;
    bool IsCovered(std::size_t place) const;  // by a screen right above it; what lies under a popup isn't
    bool IsAnyLeaving() const;
    Callback TakeNext();  // none, or not yet
    std::vector<EntryPtr> EntriesOf(const IWindowController& window) const;

    bool Show(const EntryPtr& entry, bool playAnimation, const Callback& onComplete);  // false: see Attempt
    void Hide(EntryPtr entry, bool playAnimation);
    void Slide(const Transition& transition, const EntryPtr& old, const EntryPtr& next);
    Callback AtEnd(const EntryPtr& entry, Phase phase);
    void End(const EntryPtr& entry, Phase phase);
    void ReportClosed(IWindowController& window);
    /// A step of a window's opening. False: it threw, and the window has gone.
    bool Attempt(IWindowController& window, const Callback& step);

    std::size_t FindFromTop(const WindowType& type) const;  // the list's size: none
    void Remove(std::size_t from, std::size_t to);
    IWindowController* PopTop(const Transition& transition, bool withOpenPrevious);
    /// Closes all that stands above that place.
    IWindowController* ReturnTo(std::size_t place, const Transition& transition);
    IWindowController* Follow(const Transition& transition, const EntryPtr& old, const EntryPtr& next);

    IControllersFactory& _factory;
    std::vector<EntryPtr> _list;    // bottom first
    std::vector<EntryPtr> _closed;  // until they have gone
    std::deque<Next> _next;
    bool _hasTop = false;  // not after the top was closed alone: what stands below stays as it is
};

}  // namespace ui
