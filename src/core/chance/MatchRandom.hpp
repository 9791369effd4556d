// Chance that shapes play. Two opponents must face the same boards, so every such draw comes from here:
//
//   int column = MultiplayerModel::Random::Range(0, columns);   // the match stream; solo rounds draw from it as well
//   channel.setSeed(MultiplayerModel::Random::ValueInt());      // a private sequence, see SeededRandomSequence
//
// In a build without tournament mode the plain draws come from the local generator. Sounds, particles and decoration
// draw from engine::Random::cosmetic() instead: what only one player sees must not move the other's dice.
#pragma once
#include "engine/base/Random.hpp"
#include <glm/gtc/quaternion.hpp>

// A namespace, so that the bridge to the tournament platform can add its own calls to MultiplayerModel.
namespace MultiplayerModel::Random {

float Value();               // 0 up to, not including, 1
int Range(int min, int max); // max excluded
float Range(float min, float max);
int ValueInt(); // 0 up to 2147483647
bool Bool();
engine::Vec3 InsideUnitSphere();
engine::Vec2 InsideUnitCircle();
engine::Vec3 OnUnitSphere();
glm::quat RotationUniform();
glm::quat Rotation();

// Always the local seedable generator.
using State = engine::Random::State;
void SetSeed(int seed);
State GetState();
void SetState(const State& state);
float SeededValue();
int SeededValueInt();
bool SeededBool();
float SeededRange(float min, float max);
int SeededRange(int min, int max);

} // namespace MultiplayerModel::Random
