// Scenes can name its components once a program holds them.
#include "core/helpers/farther_on_tablets.h"
