/*
 * Draws a random number once for a key and answers with the saved one afterwards.
 */
#include "sdk/save/install_sample.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "sdk/save/saved_data.h"

// The divisor is 2^32, so even 4294967295 gives less than 1.
double RandomShare() { return Random::Bits() / 4294967296.0; }

double InstallSample(const std::string& key, const std::string& service) {
  if (SavedData::HasKey(key)) return SavedData::GetDouble(key);
  double sample = RandomShare();
  SavedData::SetDouble(key, sample);
  LogInfo(Text("Initializing ", service, " with track amount ", sample));
  return sample;
}
