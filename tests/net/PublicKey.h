#pragma once

// A real key of 2048 bits, made for this test; its other half is lost.
inline constexpr const char* kPublicKey =
    "MIIBIjANBgkqhkiG9w0BAQEFAAOCAQ8AMIIBCgKCAQEAxGxhkC1lNRoLazuZt/PYz9ElJqMX/EsvV+PPNbKUN0RmAMOzfOJWlY6C0UWATpG6/O5Z"
    "tFaCd508FG5dqZF717LL4fCtbzQDf549Z13JtqTDP1PCQ8Dhc/a6xMxl5UkstqMkHG2vdfpAlsKa+QnqhZtRhokvk45d6zMfOYbvjwYxb7BL+GcG"
    "+guDT3Zp3aOi4Z5/ypCOsWo3C9T20K0CZx2DLFN/SQY3U8CEulb6KNzhXJgL8aN/ah7euOLsUrliecrfRiXMc/HQ0jjlykVUFG+Fl1ocaTnCGMHs"
    "6QMd1kRK1CZSwIPQ2PXk+3uTQqjY/ltBHG8G4wSY/uKs2S+f5QIDAQAB";
