#pragma once
#include <functional>
#include <string>

enum class Permission { granted, denied, deniedForGood };

/// Asks the grown-up for a right such as "android.permission.CAMERA". The answer comes when it comes, or not at all. Devices
/// that ask put their own dialog here; all others grant everything at once.
extern std::function<void(const std::string& right, std::function<void(Permission)> answered)> requestPermission;
