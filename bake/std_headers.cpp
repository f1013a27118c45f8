// Holds the precompiled standard headers that every part reuses.
