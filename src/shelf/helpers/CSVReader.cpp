/*
 * Turns comma-separated text into records keyed by column name. Read() splits the text into lines
 * and the lines into fields, which are views into the text, so that has to live until the cleaned
 * copies are in the records. ReadAsset() goes through ReadText(), which turns an engine::Error
 * into a warning and an empty optional.
 */
#include "shelf/helpers/CSVReader.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Files.hpp"
#include <algorithm>

namespace {

std::vector<std::string_view> splitLines(std::string_view text)
{
    std::vector<std::string_view> lines;
    for (std::size_t end; (end = text.find_first_of("\r\n")) != text.npos;) {
        lines.push_back(text.substr(0, end));
        // Both characters in either order are one line break.
        const bool isPair =
            end + 1 < text.size() && text[end + 1] != text[end] && (text[end + 1] == '\r' || text[end + 1] == '\n');
        text.remove_prefix(end + (isPair ? 2 : 1));
    }
    // The rest is added even if it is empty, so there is at least one line and Read() may take
    // lines[0].
    lines.push_back(text);
    return lines;
}

// A comma separates if an even number of quotes follows it. Counted from the end, because that decides for odd ones.
std::vector<std::string_view> splitFields(std::string_view line)
{
    std::vector<std::string_view> fields;
    bool isEven = true;
    std::size_t end = line.size();
    // In a,"b,c",d the last comma has no quotes after it and separates; the one between b and c
    // has one and doesn't; the first has two and separates.
    for (std::size_t i = line.size(); i-- > 0;) {
        if (line[i] == '"') isEven = !isEven;
        if (line[i] != ',' || !isEven) continue;
        fields.push_back(line.substr(i + 1, end - i - 1));
        end = i;
    }
    fields.push_back(line.substr(0, end));
    std::reverse(fields.begin(), fields.end());
    return fields;
}

std::string clean(std::string_view field)
{
    // Strips all quotes at both ends, however many; those further in stay.
    const std::size_t first = field.find_first_not_of('"');
    if (first == field.npos) return "";
    std::string text(field.substr(first, field.find_last_not_of('"') - first + 1));
    std::erase(text, '\\');
    return text;
}

} // namespace

std::vector<CSVReader::Record> CSVReader::Read(std::string_view text)
{
    const std::vector<std::string_view> lines = splitLines(text);
    const std::vector<std::string_view> header = splitFields(lines[0]);
    std::vector<Record> records;
    for (std::size_t i = 1; i < lines.size(); i++) {
        const std::vector<std::string_view> fields = splitFields(lines[i]);
        // Skips blank lines, such as the one after a final line break, but also records whose
        // first field is empty.
        if (fields[0].empty()) continue;
        Record& record = records.emplace_back();
        // Surplus fields are dropped, and columns without a field are missing from the record.
        for (std::size_t j = 0; j < std::min(header.size(), fields.size()); j++)
            record[std::string(header[j])] = clean(fields[j]);
    }
    return records;
}

std::optional<std::vector<CSVReader::Record>> CSVReader::ReadText(const std::string& path)
{
    try {
        return Read(engine::readFile(path));
    } catch (const engine::Error& error) {
        engine::Log::warning("{}", error.what());
        return std::nullopt;
    }
}

std::optional<std::vector<CSVReader::Record>> CSVReader::ReadAsset(const std::string& name)
{
    return ReadText(engine::assetPath(name).string());
}
