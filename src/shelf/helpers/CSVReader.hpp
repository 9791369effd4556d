// Tables as text: the first line names the columns, each later one is a record of texts by column name.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct CSVReader {
    using Record = std::map<std::string, std::string, std::less<>>;
    static std::vector<Record> Read(std::string_view text);
    static std::optional<std::vector<Record>> ReadText(const std::string& path);  // none if there is no such file
    static std::optional<std::vector<Record>> ReadAsset(const std::string& name); // below the assets' folder
};
