#pragma once

// How often memory was asked for since the start, on all threads.
long Allocations();
