// What the team tells players from outside: three of its other games in a strip, and that a new version is out. All of
// it comes with the remote configuration.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Net.hpp"
#include <optional>

// A tile of the strip, or the store button of a prompt.
class XPromoButton : public engine::Component {
public:
    std::string _appTitle, _url;
    engine::Ref<engine::Image> _mask, _image;
    engine::Ref<engine::Label> _text;

    void Configure(std::string appTitle, std::string buttonText, std::string link, engine::Color maskColor,
                   const engine::Sprite* picture);
    // For the scene's controls.
    void openUrlOnClick();
    void openUrlOnClickNoTrack();
};

class PromoLoader : public engine::Component {
public:
    struct XPromoDict {
        struct XPromoData {
            std::string appTitle, imageCdnUrl, maskcolor, buttontext, androidUrl, samsungUrl, appleUrl;
        };
        std::vector<XPromoData> data;
    };
    using XPromoData = XPromoDict::XPromoData;

    engine::Ref<engine::SceneObject> buttonTemplate; // of a tile
    engine::Ref<engine::SceneObject> versionUpdatePopup, forcedVersionUpdatePopup;
    static inline engine::Static<std::optional<XPromoDict>> sXPromoDict; // read once a run of the program

    static const XPromoData* GetAppXPromoData(const std::string& appTitle); // none for an unknown one
    static std::string GetPlatformUrl(const XPromoData& app);

protected:
    void started() override;

private:
    engine::Routine load();
    engine::Routine ShowPromo();
    bool mustUpdate(); // shows the prompt that is due; true if nothing else matters now
    void linkPrompts(const std::string& store) const;
    void drawTiles();
    engine::Routine MakeButtonAfterImage(XPromoData app, engine::Color maskColor);

    std::vector<engine::Ref<engine::SceneObject>> tiles; // in the order in which their pictures came
};
