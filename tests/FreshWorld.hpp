// For tests that need an engine that has just started: using DialogTest = FreshWorld;
#pragma once
#include "engine/scene/World.hpp"
#include <gmock/gmock.h>

class FreshWorld : public testing::Test {
protected:
    FreshWorld() { engine::resetWorld(); }
    ~FreshWorld() override { engine::resetWorld(); }
};
