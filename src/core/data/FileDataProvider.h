#pragma once

#include "core/data/IDataProvider.h"
#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <functional>
#include <memory>

namespace core {

class CryptoProvider;

/// How texts lie in their store: as they are, smaller, or unreadable to others.
struct TextCoding {
    std::function<std::string(std::string_view)> Encode;
    std::function<engine::Result<std::string>(std::string_view)> Decode;

    static TextCoding Plain();
    static TextCoding GZip();
    static TextCoding ObjectRecord();  // which other systems read, too; see ObjectText.h
    static TextCoding ZippedObjectRecord();
    static TextCoding Encrypted(std::shared_ptr<const CryptoProvider> crypto);
};

/// Values of any kind, each in a file of its own. Keys that would lead out of the folder hold nothing and
/// take nothing. A write that fails is logged and leaves the old value.
class FileDataProvider final : public IDataProvider {
public:
    explicit FileDataProvider(
        engine::Path folder, TextCoding coding = TextCoding::Plain(), std::string extension = {});

    bool HasKey(std::string_view key) const override;
    void Delete(std::string_view key) override;
    void DeleteAll() override;  // not what lies in inner folders
    void ForceSave() override {}

protected:
    std::string GetText(std::string_view key) const override;
    void SetText(std::string_view key, const std::string& text) override;

private:
    std::optional<engine::Path> PathOf(std::string_view key) const;

    engine::Path _folder;
    TextCoding _coding;
    std::string _extension;
};

}  // namespace core
