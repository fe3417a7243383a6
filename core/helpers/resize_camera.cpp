// Scenes can name its components once a program holds them.
#include "core/helpers/resize_camera.h"
