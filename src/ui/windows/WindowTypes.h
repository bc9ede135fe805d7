#pragma once

#include "engine/scene/Template.h"
#include "ui/windows/WindowContract.h"

#include <memory>
#include <typeindex>

namespace ui {

/// The type of a window at run time: how to make one, and how to recognise one.
struct WindowType {
    std::type_index Type;
    /// Makes the window's controller. Null for windows that are view and controller at once.
    std::unique_ptr<IWindowController> (*Make)();
    /// The component that the template must have: the view, or the window itself.
    const engine::ComponentClass* Template;
    bool (*Is)(const IWindowController& window);
};

template <class T>
const WindowType& WindowTypeOf() {
    static const WindowType type = [] {
        const auto is = [](const IWindowController& window) {
            return dynamic_cast<const T*>(&window) != nullptr;
        };
        if constexpr (std::is_base_of_v<engine::Component, T>) {
            return WindowType{typeid(T), nullptr, &engine::ClassOf<T>(), is};
        } else {
            return WindowType{typeid(T),
                []() -> std::unique_ptr<IWindowController> { return std::make_unique<T>(); },
                &engine::ClassOf<typename T::View>(),
                is};
        }
    }();
    return type;
}

}  // namespace ui
