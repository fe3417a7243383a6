#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/group.h"
#include "engine/sprite.h"
#include "games/music/music_relay/lane_audio.h"
#include "games/music/music_relay/runner.h"

namespace music_relay {

/// What the parts of the relay tell each other.
struct RelayEvents {
    Event<bool> onLanesOpen;  ///< the lanes open, or close
    Event<Ref<Object>> onPickedUp;
};

/// Three friends run a relay, each through a land of its own. A song lies in the way as a line of notes, which the runner follows
/// up and down as the child's finger does. Each land has an upper and a lower lane with sounds of their own.
class MusicRelayManager : public MiniGameManager {
public:
    MANAGER(MusicRelayManager, MiniGameManager, dara, characterPos, allCharacter, bar, allCollectables, colouredFillBarMusicNotes,
            fillBarImage, characterFace, skies, concert, lanes, bg, way, listeners, shine, note, popParticle, picked, swish,
            laneAudio, gameWinSound, cheerUpSound)

    Ref<Animator> dara;
    Ref<Object> characterPos;                            ///< where the runners stand in the beginning
    std::vector<Ref<Runner>> allCharacter;               ///< templates, of which three are drawn
    Ref<Object> bar;                                     ///< shows how far they are
    std::vector<Ref<Object>> allCollectables;            ///< templates: a note for each tone
    std::vector<Ref<Object>> colouredFillBarMusicNotes;  ///< marks on the bar, one for each leg
    Ref<Sprite> fillBarImage, characterFace;
    std::vector<Ref<Sprite>> skies;      ///< of the second and the third leg
    Ref<Group> concert;                  ///< the night in which all play together
    Ref<Object> lanes;                   ///< moves up and down, with all that is in
    Ref<Object> bg;                      ///< the world that passes
    Ref<Object> way;                     ///< a template: from one note to the next
    std::vector<Ref<Object>> listeners;  ///< templates: as many for each leg, with a cloud to sit on
    Colour shine;                        ///< of the way behind a note that was caught
    Ref<Object> note, popParticle;
    AudioClip picked, swish;
    Ref<SongPlayer> laneAudio;
    std::vector<AudioClip> gameWinSound;
    AudioClip cheerUpSound;
    RelayEvents callback;

    bool areLanesOpen = false;
    bool isInUpperLane = false;
    std::vector<Ref<Runner>> runners;
    std::vector<Ref<Object>> instruments;
    std::vector<Ref<Object>> audience;  ///< have heard their note
    std::vector<Ref<Object>> tail;      ///< what the runner has picked up flies after it

    void created() override;
    void started() override;
    void frame() override;
    int currentLane() const { return 2 * leg + (isInUpperLane ? 0 : 1); }

private:
    // ---- The run, from start to end
    Routine relay();
    Routine opening();
    Routine comeToRunner(int leg);
    Routine runLeg(int leg);
    Routine jumpToInstrument(int leg);
    Routine gather();
    Routine playTogether(int beat);

    void enterLane();
    void listenToFinger();
    void followFinger();
    void placeInstrument(int leg);
    /// The first tones of a song, the higher ones higher up, and the way that leads through them.
    std::vector<Ref<Collectable>> spawnedCollectables(int song, size_t count, Rect room);
    void seatListeners(int leg, const std::vector<Ref<Collectable>>& notes);
    void inviteAudience(float floor);
    void pickUp(Ref<Object> item);
    void delight(Ref<Object> fan);
    void leadTail();
    Routine playTail(Ref<Object> instrument);
    Ref<Runner> runner() const { return runners.at(leg); }

    int leg = 0;
    std::vector<Ref<Collectable>> score;  ///< what all play together in the end
    bool isScrolling = false;             ///< the world passes by
    bool isLed = false;                   ///< by a finger that is still down,
    float ledFor = 0;                     ///< for so many seconds
    float goal = 0;                       ///< the height to which the runner goes
    Vec2 mousePosDown;
};

}  // namespace music_relay
