#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"

namespace piano {

/// Animals that sing what the child plays, one at a time. A button brings the next one, another lends it an instrument.
class PianoGame : public MiniGameManager {
public:
    MANAGER(PianoGame, MiniGameManager, sparkLightParticle, animalChangeButton, animalButtonPictures, commonSounds, levelAnimals,
            levelAnimalAnimators, buttonColours, tuneImage, tunePictures, listeners)
    OPERATIONS(PianoGame, onAnimalChangeButtonClick, changeAudio)
    Ref<Object> sparkLightParticle;
    Ref<Object> animalChangeButton;
    std::vector<Picture> animalButtonPictures;    ///< in the order of the animals
    std::vector<AudioClip> selectedAnimalSounds;  ///< the voice of the animal that is there
    std::vector<AudioClip> commonSounds;          ///< the instrument that all can borrow
    std::vector<Ref<AudioSource>> selectedAnimalAudioSources;
    std::vector<Ref<Object>> levelAnimals;
    std::vector<Ref<Animator>> levelAnimalAnimators;
    std::vector<Colour> buttonColours;     ///< a pressed key takes one of them
    Ref<Sprite> tuneImage;                 ///< shows what the keys would change to:
    std::vector<Picture> tunePictures;     ///< the instrument, or the voice
    std::vector<Ref<Animator>> listeners;  ///< dance along
    Ref<Object> selectedAnimal;
    Ref<Animator> selected;
    int selectedAnimalIndex = 0, nextSelectedAnimalIndex = 0;

    void started() override;
    void onAnimalChangeButtonClick();
    void changeAudio();
    /// The animal looks down at the key.
    void doEyeRotateAnimation(Vec2 key);
    /// It sings and dances until the child has stopped for a moment.
    void playEyeAnimation();

private:
    void showAnimal(int index);
    void chooseNextAnimal();
    void changeAnimal();
    Routine stopAnimation();
    void rest();
    bool isSinging() const;
    /// In degrees.
    static float getAngle(Vec2 from, Vec2 to);

    bool setToSelectedTune = false;  ///< the keys sound like the instrument, and the next change gives them back the voice
    RoutineHandle stopEyeAnimationCoroutine;
    Ref<Sprite> buttonImage;
};

}  // namespace piano
