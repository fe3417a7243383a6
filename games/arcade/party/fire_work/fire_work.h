#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/hint_hand/line_hand.h"
#include "core/hint_hand/standstill.h"
#include "core/pet/pet.h"
#include "games/arcade/party/fire_work/spark_picture.h"
#include "games/arcade/party/rockets.h"
#include "games/arcade/party/star_picture.h"

namespace fire_work {

/// What the bursts show at one of the shores.
struct Display {
    RECORD(Display, pictures, size)
    std::vector<Picture> pictures;
    float size = 1;
};

/// Rockets rise from the boats of a harbour, and the child bursts them with all its fingers for as long as it likes; a burst sets
/// off the rockets beside it, and each is a picture of light, larger from shore to shore. That draws friends into the sky, one
/// after another. They come down to the chosen pet, and once all are there, the night belongs to the child: what its finger draws
/// goes up as a firework, then all rockets burst into its drawings, and the largest of all paints the pet between them.
class FireWorkManager : public MiniGameManager {
public:
    MANAGER(FireWorkManager, MiniGameManager, launcher, boats, prefabPet, petPlace, shore, pointer, stars, portraits, friends,
            glare, displays, sparks, largest, faces, drawingHand)
    Ref<RocketLauncher> launcher;
    std::vector<Ref<Object>> boats;
    Ref<Object> prefabPet, petPlace, shore;
    Ref<Object> pointer;  ///< the hand that comes to a rocket when nobody plays
    Ref<StarPicture> stars;
    std::vector<Picture> portraits;    ///< of the friends, among the stars
    std::vector<Ref<Object>> friends;  ///< who come down from there
    Ref<Object> glare;                 ///< the light of a burst on sky and town
    std::vector<Display> displays;     ///< at the three shores
    Ref<Object> sparks;                ///< a picture of them
    Ref<Object> largest;               ///< the last rocket, which stands at the shore
    std::vector<Picture> faces;        ///< of all pets
    Ref<LineHand> drawingHand;         ///< shows how to draw in the sky
    Ref<Pet> pet;
    bool isDrawing = false;
    std::vector<std::vector<Vec2>> drawings;  ///< by the child, each as large as the other pictures

    void started() override;
    void frame() override;

private:
    void launch();
    void admire(Ref<Rocket> rocket);
    Vec2 besideOthers(Vec2 place, float size) const;
    void makeRoom(Vec2 place, float size);
    void lightUp(Vec2 place, Colour colour);
    void hang(Vec2 place, float size, const std::function<void(SparkPicture&)>& light);
    void setOffNeighbours(Vec2 from);
    Routine comeDown();
    Routine drawInTheSky();
    Routine burstTheRest();
    Routine launchLargest();
    Routine celebrate();
    void rainGold(Vec2 place);
    void takeOff(Ref<Object> rocket);
    void paintDrawing(size_t number, Vec2 place, float size, float life);
    void paintBeside(size_t number, float life);
    Routine followFinger(std::vector<Vec2>& line);
    Routine sendUp(const std::vector<Vec2>& line);
    static std::vector<Vec2> fitted(const std::vector<Vec2>& line);
    Standstill standstill;
    Ref<Rocket> shown;
    size_t met = 0;  ///< friends who have come down
    size_t launches = 0;
    int bursts = 0;
    bool isLargestUp = false;
};

}  // namespace fire_work
