#pragma once
#include <filesystem>
#include <string>

/// Plays the scene of a film without a screen, and writes what is seen and heard as WebM: 30 pictures a second, 16 by 9.
/// The scene has an object `Film` whose animator tells the whole story; its seconds are returned. Throws when anything in it
/// goes wrong.
float makeFilm(const std::string& scene, const std::filesystem::path& file, int height = 720);

/// One moment of a film as a JPEG.
void takeStill(const std::filesystem::path& film, float seconds, const std::filesystem::path& file);
