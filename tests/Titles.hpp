// The titles that have a game in this program.
#pragma once
#include "core/titles/AppModel.hpp"

inline std::vector<AppModel::GameConfig> allTitles()
{
    std::vector<AppModel::GameConfig> titles = AppModel::GameConfigs();
    std::erase_if(titles, [](AppModel::GameConfig title) { return AppModel::Accent(title).empty(); });
    return titles;
}
