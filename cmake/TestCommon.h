// Precompiled for every test.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "GameCommon.h"
#include "engine/testing/TestApp.h"
