#pragma once

/// The machine's sound output: calls back on a thread of its own for left and right samples in turn.
class SoundDevice {
 public:
  using Fill = void (*)(float* stereo, int frames);

  /// The rate that the device runs at, or 0 when there is none.
  static int Open(int wantedRate, Fill fill);
  static void Start();
  static void Close();
};
