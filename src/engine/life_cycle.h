#pragma once

// The hooks that views, panels, sub-controllers and per-frame services share. FrameLoop calls them, in this
// order and on the main thread:
//   Create            once, when the object is complete (never from a constructor)
//   OnEnable          when it becomes active
//   Start             once, on the first tick after it became active
//   FixedUpdate, Update, LateUpdate    every tick while active
//   OnDisable         when it stops being active
//   OnApplicationPause  the process was suspended (true) or resumed (false); not for a lost focus
//   Destroy           once, before it is deleted
// Whoever makes an object calls BeginLife(), SetActive() and EndLife(); tests call the same three.
class LifeCycle {
 public:
  LifeCycle() = default;
  LifeCycle(const LifeCycle&) = delete;
  LifeCycle& operator=(const LifeCycle&) = delete;
  virtual ~LifeCycle();

  void BeginLife(bool active = true);  // Create, and OnEnable when active; a second call does nothing
  void SetActive(bool active);
  void EndLife();  // OnDisable when active, then Destroy; a second call does nothing
  bool IsAlive() const { return alive_; }
  bool IsActiveNow() const { return active_; }

 protected:
  virtual void Create() {}
  virtual void OnEnable() {}
  virtual void Start() {}
  virtual void FixedUpdate() {}
  virtual void Update() {}
  virtual void LateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnApplicationPause(bool paused) {}
  virtual void Destroy() {}

 private:
  friend class FrameLoop;
  bool alive_ = false, active_ = false, started_ = false;
};
