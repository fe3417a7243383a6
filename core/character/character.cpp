// Scenes can name its components once a program holds them.
#include "core/character/character.h"
