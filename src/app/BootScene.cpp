#include "app/BootScene.hpp"
#include "core/signals/GlobalContext.hpp"
#include "core/titles/AppModel.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/scene/Time.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "presentation/kit/ScreenKit.hpp"
#include "presentation/kit/SmartCanvas.hpp"
#include "presentation/motion/Anims.hpp"
#include "sdk/Tournament.hpp"
#include "services/CloudServicesInit.hpp"
#include "services/CrashHandler.hpp"
#include "services/DynamicLinkHandler.hpp"
#include "services/RemoteConfigManager.hpp"

using engine::SceneObject;

namespace {

// Goes on as soon as the services are up; without them after a while all the same.
class HomeLoader : public engine::Component {
public:
    engine::Ref<SceneObject> splash;

private:
    void started() override { start(Anims::fadeIn(splash, 0.2f)); }
    void update() override
    {
        constexpr float patience = 5;
        if (!CloudServicesInit::initialized && engine::Time::scene() < patience) return;
        engine::loadScene(AppModel::HomeScene());
        setEnabled(false);
    }
};

// One object, because its first component makes all of it outlive the scene. They start in this order, so that the
// crash handler is there before the others do their work.
void addServices(engine::Scene& scene)
{
    SceneObject& services = scene.add("Services");
    services.add<GlobalContext>();
    services.add<CloudServicesInit>();
    services.add<CrashHandler>();
    services.add<RemoteConfigInit>();
    services.add<DynamicLinkHandler>();
    sdk::Tournament::setEnvironment(int(AppModel::TourneyEnvironment()));
    scene.add("Tournament").add<VarnelTourneyDelegateCommon>();
}

// Emblem and name stand where the home screen has them.
void addSplash(engine::Scene& scene)
{
    const AppModel::GameConfig title = AppModel::ActiveConfig();
    const Look& look = Look::of(AppModel::Emblem(title));
    const SplashScreenConfig* config = VarnelBuildConfig::Instance()->getSplashScreenConfig(title);

    std::string emblem = look.emblem();
    if (config) emblem = SmartCanvas::isTablet() ? config->nameSplashTablet : config->nameSplashPhone;

    SceneObject& canvas = scene.addRect("Splash");
    canvas.add<engine::Canvas>();
    addPicture(canvas, "white", {}, config ? config->color : look.groundBottom).rect().stretch();
    SceneObject& middle = addMiddleGroup(canvas, "Title", 248, -156, 8, 118);
    addPicture(middle, emblem, {0, 172, 150, 150});
    addLogo(middle, AppModel::ProductName(title), {0, 65}, look);

    middle.add<engine::CanvasGroup>().alpha = 0;
    canvas.add<HomeLoader>().splash = middle;
}

} // namespace

void buildBoot(engine::Scene& scene)
{
    if (AppModel::OrientationLandscape(AppModel::ActiveConfig())) scene.screen = {667, 375};
    addServices(scene);
    addSplash(scene);
}
