// Gives the tests' common header something to be compiled with.
