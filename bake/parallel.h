#pragma once
#include <atomic>
#include <thread>
#include <vector>

/// Calls `work(i)` for every i below `count`, on all cores. The work catches its own failures.
template <class Work>
void ForAll(size_t count, const Work& work) {
  std::atomic<size_t> next = 0;
  auto run = [&] {
    for (size_t i; (i = next++) < count;) work(i);
  };
  std::vector<std::jthread> helpers;
  for (size_t i = 1; i < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())); ++i) helpers.emplace_back(run);
  run();
}
