// The titles of the family, and which of them runs. Rows stand in assets/content/titles.json.
//
//   engine::loadScene(AppModel::HomeScene());
//   if (AppModel::TourneyEnabled()) ...
//
// Look-ups of a title without a row (None) throw KeyNotFoundError.
#pragma once
#include <string>
#include <vector>

namespace AppModel {

enum class GameConfig {
    None = -1,
    Title0,
    Title1,
    Title2,
    Title3,
    Tumbro, // block placement
    Title5,
    Title6,
    Halvek, // sliding number merge
    Morrin, // the same board, other numbers
    Bubble, // bubble shooter
    Title10,
    Title11,
    Golf, // mini-golf
    Pipe, // pipe flow
    Title14,
    Title15,
    Title16,
    Title17,
    Title18,
    Title19,
    Title20,
    Backgammon, // solo race
    Title22,
    MatchGame, // match three
    Marble,    // marble path shooter
    Sweeper,   // minesweeper
    Pawnik,    // chess path
    Rookdash,  // chess duel
    MergeGame, // tap to blast
    Title29,
    Oddwick, // tile merge with a hopper
    Title31,
    Title32,
    Title33,
    Title34,
    Title35,
};

enum class Environment { Sandbox = 0, Production = 1 };

// One title in one store: the columns of the store tables, then what only this program asks for.
struct GameConfigData {
    std::string _appTitle; // the title word, unique: "halvek"
    std::string _productName;
    int _gameId = 0; // at the tournament platform
    std::string _appId;
    std::string _socialAppId;
    int _platform = 0; // 8 or 11, the platform codes of the two stores
    std::string _bundleId;
    std::string _entitlementsFile;
    std::vector<std::string> _assocDomains;
    std::string _merchantId;
    bool _isLandscape = false;
    std::string _appIcon;
    std::string _themeFile;
    std::string _cloudConfigFile;
    std::vector<std::string> _sceneList; // home, game, then the title's own others
    std::string _analyticsKey;
    bool _achievementsEnabled = false;

    std::string _accent; // the colour ramp of the title's buttons and frames; none: no such game in this program
    bool _isLight = false;
};

// The running title, as the build configuration has it. Setting it lasts for the process.
GameConfig ActiveConfig();
void setActiveConfig(GameConfig title);
bool TourneyEnabled();
Environment TourneyEnvironment();

// Of the running title.
int GameID();
std::string SocialAppID(); // the family's common one where the title has none
const std::string& EntitlementsFile();
const std::vector<std::string>& AssociatedDomains();
const std::string& MerchantID();
const std::string& AnalyticsKey();
const std::string& HomeScene();
const std::string& CloudConfigFile(int platform); // 8 reads the first store's row, all others the second's
bool AchievementsEnabled();                       // never in production

// Of any title.
const std::string& GameScene(GameConfig title);
std::vector<std::string> SceneList(GameConfig title);
const std::string& AppTitle(GameConfig title);
const std::string& ProductName(GameConfig title);
bool OrientationLandscape(GameConfig title);
const std::string& AppIcon(GameConfig title, bool iOS);
std::string Emblem(GameConfig title); // the icon's sprite, also the name of the title's own atlas: "halvek"
const std::string& Accent(GameConfig title);
bool IsLight(GameConfig title);
std::string ThemeFile(GameConfig title);

std::vector<GameConfig> GameConfigs(); // all, in row order
std::vector<std::string> GetAppTitles();
GameConfig GetGameConfigForAppTitle(const std::string& appTitle); // throws engine::Error for an unknown word
std::string name(GameConfig title);                               // the member's name: "Halvek"
void reportEnums();

} // namespace AppModel
