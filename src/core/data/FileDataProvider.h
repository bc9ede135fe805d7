#pragma once

#include "core/data/IDataProvider.h"
#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <functional>
#include <memory>

namespace core {

class CryptoProvider;

/// How texts are stored: unchanged, packed or encrypted.
struct TextCoding {
    std::function<std::string(std::string_view)> Encode;
    std::function<engine::Result<std::string>(std::string_view)> Decode;

    static TextCoding Plain();
    static TextCoding GZip();
    static TextCoding ObjectRecord();  // a form that other systems can read; see ObjectText.h
    static TextCoding ZippedObjectRecord();
    static TextCoding Encrypted(std::shared_ptr<const CryptoProvider> crypto);
};

/// Stores values of any type, each in its own file. Keys that lead out of the folder are ignored. If a write
/// fails, the log says so and the old value stays.
class FileDataProvider final : public IDataProvider {
public:
    explicit FileDataProvider(
        engine::Path folder, TextCoding coding = TextCoding::Plain(), std::string extension = {});

    bool HasKey(std::string_view key) const override;
    void Delete(std::string_view key) override;
    void DeleteAll() override;  // doesn't delete inner folders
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
