#pragma once
#include <memory>
#include <vector>

/// Base of what is made when it is first asked for and then kept for the whole run: the managers of saved data.
///
///     class BedDataManager : public LazySingle<BedDataManager> { friend LazySingle; BedDataManager(); … };
///     BedDataManager::Instance().…
class LazySingles {
 public:
  /// Forgets them all, so that the next use reads the save store anew: after the store was replaced, and in tests.
  static void ResetAll() {
    for (void (*reset)() : resets) reset();
  }

 protected:
  static inline std::vector<void (*)()> resets;
};

template <class T>
class LazySingle : public LazySingles {
 public:
  static T& Instance() {
    if (!single) {
      single.reset(new T());
      static bool listed = (resets.push_back(&Reset), true);
      (void)listed;
    }
    return *single;
  }
  static void Reset() { single.reset(); }

 private:
  static inline std::unique_ptr<T> single;
};
