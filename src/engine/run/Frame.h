#pragma once

#include "engine/base/Math.h"

#include <array>
#include <deque>
#include <functional>
#include <limits>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace engine {

/// The steps of a frame, in this order. Each folder of the engine attaches its parts when it starts.
enum class Step {
    Begin,       // events of the system, posted calls, a requested scene load
    Start,       // `OnStart` of new components
    Pointers,    // nodes are told of fingers and the mouse
    Frame,       // `OnFrame`
    Routines,    // routines that are due
    Tweens,      // all running tweens
    Late,        // scroll views, then `OnLate`; after a turn of the device once more, behind the layout
    Layout,      // `OnStart` of components that became active since, then places and sizes, with `OnResized`
    Cameras,     // cameras draw into textures; only in frames that are drawn
    Canvases,    // the interface is drawn to the screen; only in frames that are drawn
    EndOfFrame,  // routines that wait for the end of the frame
    Free,        // memory of destroyed objects is freed
    Count
};

/// A function that returns for how many seconds a part of the engine needs no frame, unless something else
/// happens. 0 asks for the next frame.
using Rest = std::function<double()>;
/// `Follows` is the `Rest` of engine parts that never ask for a frame. They only run in frames that others
/// need.
inline constexpr double Forever = std::numeric_limits<double>::infinity();
inline double Follows() {
    return Forever;
}

class FrameLoop {
public:
    /// Adds a part of the engine to a step of the frame. Parts of one step run in the order in which they
    /// were added. A part without a `Rest` gets every frame.
    void Attach(Step step, std::string name, std::function<void()> part, Rest rest = {});
    /// Adds a part of the engine to a step of the frame, before all parts that the step has now.
    void AttachFirst(Step step, std::string name, std::function<void()> part, Rest rest = {});
    /// Runs a whole frame, which lasts this many seconds.
    void Run(double seconds, bool isDrawn);
    /// Draws the present state without moving time: for a screenshot when the last frames weren't drawn.
    void DrawNow();
    Step Current() const { return _current; }

    /// The seconds for which no part of the engine needs a frame, unless `Wake` is called.
    double RestsFor() const;
    /// The names of the engine's parts that need a frame in less than `seconds`, each with its own seconds.
    std::vector<std::pair<std::string, double>> Awake(double seconds) const;
    /// Asks for a frame, because something has happened. For any thread.
    void Wake();
    /// Sets the function that ends the sleep between two frames.
    void SetWaker(std::function<void()> wake);

private:
    struct Part {
        std::string Name;
        std::function<void()> Run;
        engine::Rest Rest;

        double RestsFor() const;
    };
    void RunStep(Step step);

    // The parts of the engine in each step. A deque doesn't move a running part when that part adds others.
    std::array<std::deque<Part>, static_cast<std::size_t>(Step::Count)> _parts;
    Step _current = Step::Free;
    Vec2 _screen;  // the size of the screen in the last frame
    std::mutex _wakerLock;
    std::function<void()> _waker;
};

FrameLoop& Frames();

}  // namespace engine
