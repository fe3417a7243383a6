#pragma once
#include "engine/skeleton.h"

/// A movement as the joints of one skeleton go through it.
class PoseMotion {
public:
    /// What its keys say wrongly is told to `onSceneMistake`.
    PoseMotion(const Skeleton& skeleton, const Movement& movement);

    /// The bends at a moment of the movement's keys. What hangs further out comes a little later.
    void at(float time, std::vector<Bend>& bends) const;
    /// Goes round and leaves the figure free to look where it likes.
    bool isRest() const { return goesRound && !turnsFace; }
    /// What is chosen at a moment. The face is quicker than the body.
    const Face& faceAt(float time) const { return faces[indexAt(faceTimes, time)]; }
    const Arrangement& arrangementAt(float time) const { return arrangements[indexAt(arrangementTimes, time)]; }

private:
    struct Track {
        size_t joint;
        int part;
        float delay;
        Curve curve;
    };
    static size_t indexAt(const std::vector<float>& times, float time);

    float length;
    bool goesRound, turnsFace = false;
    std::vector<Bend> still;
    std::vector<Track> tracks;
    std::vector<Face> faces;
    std::vector<Arrangement> arrangements;
    std::vector<float> faceTimes, arrangementTimes;  ///< from when on each of them holds
};
