#include "engine/assets/Pack.h"

namespace engine {

Result<std::shared_ptr<const Pack>> Pack::Open(const Path& file) {
    auto bytes = Files().Read(file);
    if (!bytes) return Fail(bytes.Fault());
    return Open(std::move(*bytes));
}

Result<std::shared_ptr<const Pack>> Pack::Open(std::string bytes) {
    auto zip = ZipReader::Open(std::move(bytes));
    if (!zip) return Fail(zip.Fault());
    return std::shared_ptr<const Pack>(new Pack(std::move(*zip)));
}

std::shared_ptr<const Template> Pack::FindTemplateIf(const std::function<bool(const Template&)>& fits) const {
    for (const std::string& name : Names()) {
        if (!name.ends_with(".xml")) continue;
        const auto text = Read(name);
        // Records are XML as well: only those that begin as a template are read as one.
        if (!text || text->find("<Node") == std::string::npos) continue;
        const auto found = Assets().Find<Template>(name.substr(0, name.size() - 4), this);
        if (found && fits(*found)) return found;
    }
    return nullptr;
}

}  // namespace engine
