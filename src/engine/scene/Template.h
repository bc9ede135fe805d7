#pragma once

#include "engine/base/Result.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// A tree of nodes as a file describes it. It is inert: no hooks run, nothing is drawn.
class Template {
public:
    Template(std::string name, std::unique_ptr<Node> root) : _name(std::move(name)), _root(std::move(root)) {}

    const std::string& Name() const { return _name; }
    const Node& Root() const { return *_root; }
    /// A component of the root, to read its fields before any copy exists.
    template <class T>
    const T* Peek() const {
        return _root->Get<T>();
    }

private:
    std::string _name;
    std::unique_ptr<Node> _root;
};

/// Copies the template below the parent (none: the current scene's top). All hooks that are due have run.
Node& Instantiate(const Template& original, Node* parent = nullptr);

/// Finds templates by name, for `from` and for scenes. The asset cache puts itself here.
using TemplateFinder = std::function<std::shared_ptr<const Template>(std::string_view, const AssetScope*)>;
void SetTemplateFinder(TemplateFinder finder);
/// Throws when there is none, or a fault in it.
std::shared_ptr<const Template> FindTemplate(std::string_view name, const AssetScope* scope = nullptr);

/// Reads a template's text. Faults name the file and line. Those of a package may bring only what the registry
/// of types allows there.
Result<std::shared_ptr<const Template>> ReadTemplate(
    std::string_view text, std::string_view name, const AssetScope* scope = nullptr);

}  // namespace engine
