#pragma once

#include "engine/base/Result.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// A tree of nodes as a file describes it. Its hooks don't run, and it isn't drawn.
class Template {
public:
    Template(std::string name, std::unique_ptr<Node> root, std::size_t textSize)
        : TextSize(textSize), _name(std::move(name)), _root(std::move(root)) {}

    /// The size of all texts of a package from which the template was made. 0 if it is the game's own.
    const std::size_t TextSize;

    const std::string& Name() const { return _name; }
    const Node& Root() const { return *_root; }
    /// A component of the template's top node. So its fields can be read without copying the template.
    template <class T>
    const T* Peek() const {
        return _root->Get<T>();
    }

private:
    std::string _name;
    std::unique_ptr<Node> _root;
};

/// Copies the template below the parent, or to the top of the current scene. The hooks of the copy run inside
/// the call.
Node& Instantiate(const Template& original, Node* parent = nullptr);

/// The function that finds templates by name: scenes, and templates on which others are based. The asset
/// cache sets it.
using TemplateFinder = std::function<std::shared_ptr<const Template>(std::string_view, const AssetScope*)>;
void SetTemplateFinder(TemplateFinder finder);
/// Finds a template by name. Throws if it is missing or faulty.
std::shared_ptr<const Template> FindTemplate(std::string_view name, const AssetScope* scope = nullptr);

/// Reads a template from its text. Faults name file and line. A template of a package may use only what
/// `TypeRegistry` allows for packages.
Result<std::shared_ptr<const Template>> ReadTemplate(
    std::string_view text, std::string_view name, const AssetScope* scope = nullptr);

}  // namespace engine
