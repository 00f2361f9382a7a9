// Gives the precompiled header a file of its own to be built with.
