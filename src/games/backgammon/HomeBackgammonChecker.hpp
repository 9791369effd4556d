// A checker for the home screen: it looks like one and flies between the stacks
// of a board, but nobody plays with it.
#pragma once
#include "engine/base/Static.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Transform.hpp"
#include "presentation/motion/Anims.hpp"

class BezierSpline;
class CheckerStack;

class HomeBackgammonChecker : public engine::Component {
public:
  template <class T> using Ref = engine::Ref<T>;
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  enum class State { Static, Shifting, MovingAlongPath };

  Ref<engine::Image> image;
  Ref<engine::TrailRenderer> trail;
  Ref<engine::Transform> mTransform; // its own
  Ref<CheckerStack> parent, parentPrev;
  State state = State::Static;
  Vec3 targetPos{0}; // in the world
  Vec3 shiftVel{0};
  float shiftTime = 0.3f, shiftDistMin = 1;
  Ref<BezierSpline> movePath;
  float pathMoveTime = 0, pathMoveSpeed = 0,
        pathTimeDelta =
            0; // 0 to 1; units a second; the same as a share of the way
  float targetScale = 1;

  static inline engine::Static<Vec2> pathMoveOffset{
      Vec2(200, 200)}; // lengths of the handles: across, up and down
  static inline engine::Static<Vec2> pathSpeedDist{
      Vec2(400, 800)}; // from short to long ways ...
  static inline engine::Static<Vec2> pathSpeedRange{
      Vec2(1500, 2000)}; // ... it flies so fast
  static inline engine::Static<Anims::Modes> pathMoveMode{
      Anims::Modes::EaseInOut};
  static inline engine::Static<Ref<engine::Transform>>
      AnimationPanel; // holds it while it flies

  void reset();
  void setState(State newState);
  Vec3 getPosition() const { return transform().position(); }
  void setScale(float scale);
  void addToStack(CheckerStack &stack);
  void shiftOnStack(Vec3 localPosition);

protected:
  void created() override;
  void update() override;

private:
  void setPath();
  void shift();
  void fly();
  void land();
};
