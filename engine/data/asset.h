#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include "engine/base/log.h"
#include "engine/data/task_queue.h"

/// Keeps what was loaded by path, until nobody holds it and `ReleaseUnused` is called.
class Assets {
 public:
  static std::shared_ptr<const void> Find(std::type_index type, std::string_view path);
  static void Keep(std::type_index type, std::string_view path, std::shared_ptr<const void> asset);
  /// Frees every asset that only this store still holds; returns how many.
  static int ReleaseUnused();
  /// Frees the one of that path, if only this store still holds it.
  static void Release(std::type_index type, std::string_view path);
  static void Clear();
};

/// A thing that ships with the game, loaded once by its path below content/resources: pictures, skeletons, sounds,
/// tables. Shared by all who name it. As an authored value it is the path.
///
/// T provides `static std::shared_ptr<const T> LoadAsset(const std::string& path)`, which logs what is missing and
/// answers a visible stand-in, or null where nothing can stand in; and `static bool Exists(const std::string& path)`.
template <class T>
class Asset {
 public:
  Asset() = default;
  Asset(std::nullptr_t) {}
  /// Loads at once, or shares what is there.
  explicit Asset(std::string path) : path(std::move(path)) { Load(); }
  /// Something made at run time.
  Asset(std::shared_ptr<const T> made, std::string name = "") : path(std::move(name)), asset(std::move(made)) {}

  const T* Get() const { return asset.get(); }
  const T* operator->() const { return &**this; }
  const T& operator*() const {
    if (!asset) [[unlikely]] FailEmpty(__PRETTY_FUNCTION__);
    return *asset;
  }
  explicit operator bool() const { return asset != nullptr; }
  bool operator==(const Asset& other) const { return asset == other.asset; }
  const std::string& Path() const { return path; }
  const std::shared_ptr<const T>& Shared() const { return asset; }
  /// Lets go of it, and frees it when nobody else holds it.
  void Unload() {
    asset = nullptr;
    Assets::Release(typeid(T), path);
    path.clear();
  }

 private:
  void Load() {
    if (path.empty()) return;
    asset = std::static_pointer_cast<const T>(Assets::Find(typeid(T), path));
    if (asset) return;
    asset = T::LoadAsset(path);
    if (asset) Assets::Keep(typeid(T), path, asset);
  }

  std::string path;
  std::shared_ptr<const T> asset;
};

/// An asset on its way: it arrives between two frames, never within the call that asks for it.
///
///     food = AssetLoad<Table<KitchenFoods>>::Start("Food/KitchenFoods", [this](const auto& foods) { Serve(*foods); });
///     food->Cancel();              // the guest has left
template <class T>
class AssetLoad {
 public:
  static std::shared_ptr<AssetLoad> Start(std::string path, std::function<void(const Asset<T>&)> done = {}) {
    auto load = std::make_shared<AssetLoad>();
    load->done = std::move(done);
    TaskQueue::OnMainThread([load, path = std::move(path)] {
      if (load->cancelled) return;
      load->asset = Asset<T>(path);
      load->ended = true;
      if (load->done) std::exchange(load->done, nullptr)(load->asset);
    });
    return load;
  }
  bool HasEnded() const { return ended; }
  const Asset<T>& Get() const { return asset; }        // empty before, and where there is none
  void Cancel() { cancelled = true; done = nullptr; }

 private:
  std::function<void(const Asset<T>&)> done;
  Asset<T> asset;
  bool ended = false, cancelled = false;
};
