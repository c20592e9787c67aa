#pragma once

#include "async/monads/Job.h"

namespace Tavrin::Omber {

using Tessel::Job;
using Tessel::Step;

}  // namespace Tavrin::Omber
