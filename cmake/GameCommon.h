// Precompiled for the game's code and all tests: what nearly all of them use of the engine and the asynchronous
// runtime.
#include "Common.h"
#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
#include "engine/core/App.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
