// Scenes can name its components once a program holds them.
#include "core/scene_components/lifetime.h"
