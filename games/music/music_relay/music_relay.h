#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "games/music/music_relay/runner.h"
#include "games/music/music_relay/song_player.h"

namespace music_relay {

/// Three friends run a relay through six lanes, from the sky down to the caves, while a song plays in the sounds of the lane
/// that the child chooses.
class MusicRelayGame : public MiniGameManager {
public:
    MANAGER(MusicRelayGame, MiniGameManager, dara, places, characters, collectables, marks, bar, filling, face, skies, lanes,
            world, residents, note, burst, picked, songPlayer, landingSounds, cheer)
    static constexpr float laneStep = 2.6f;

    Ref<Animator> dara;
    Ref<Object> places;                     ///< where the runners stand in the beginning
    std::vector<Ref<Runner>> characters;    ///< templates, of which three are drawn
    std::vector<Ref<Object>> collectables;  ///< templates
    std::vector<Ref<Object>> marks;         ///< marks on the bar, one for each leg
    Ref<Object> bar;                        ///< how far they have come; shown from the first leg on
    Ref<Sprite> filling, face;
    std::vector<Ref<Sprite>> skies;        ///< of the second and the third leg
    Ref<Object> lanes;                     ///< moves up and down, with all that is in
    Ref<Object> world;                     ///< the world that passes
    std::vector<Ref<Animator>> residents;  ///< who play in the lanes; in the second one it is the runner itself
    Ref<Object> note, burst;
    AudioClip picked;
    Ref<SongPlayer> songPlayer;
    std::vector<AudioClip> landingSounds;
    AudioClip cheer;

    bool areLanesOpen = false;
    int scrolledLanes = 1;  ///< by how many lanes the world is scrolled
    int runnerRow = 1;      ///< the runner's row on the screen, from above
    std::vector<Ref<Runner>> runners;
    std::vector<Ref<Object>> instruments;

    void created() override;
    void started() override;
    void frame() override;
    int currentLane() const { return scrolledLanes + runnerRow - 1; }

private:
    // ---- The run, from start to end
    Routine relay();
    Routine opening();
    Routine playFlute();
    Routine comeToRunner();
    Routine runLeg();
    Routine jumpToInstrument();
    Routine gather();
    Routine playTogether();

    void changeLane(int by);
    void listenToFinger();
    void placeInstrument();
    void layOut(float end);
    void playAlong(int number);
    void pickUp(Ref<Object> item);
    Ref<Runner> runner() const { return runners.at(leg); }
    float rowHeight() const;

    int leg = 0;
    std::vector<int> laneOrder{0, 1, 2, 3, 4, 5};  ///< in which collectables begin to lie
    bool isScrolling = false;                      ///< the world passes by
    bool isChanging = false;                       ///< on the way to another lane
    bool isSwiping = false;                        ///< this press can still change the lane
    Vec2 pressedAt;
};

}  // namespace music_relay
