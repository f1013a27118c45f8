#!/bin/bash
# Runs the compiler for precompiled headers, and leaves a sum of all that went into them beside them: what is precompiled names
# the folder that it was made in, so each clone makes its own, and the compiler cache goes by the sum.
"$@" || exit 1
while [[ $# -gt 1 && $1 != -MF ]]; do shift; done
[[ $2 == *.[gp]ch.d ]] || exit 0
sed 's/^[^:]*: *//; s/\\$//' "$2" | xargs cat | sha256sum >"${2%.d}.sum"
