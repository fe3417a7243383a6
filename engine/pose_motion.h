#pragma once
#include "engine/skeleton.h"

/// A movement as the joints of one skeleton go through it.
class PoseMotion {
public:
    /// What its keys say wrongly is told to `onSceneMistake`.
    PoseMotion(const Skeleton& skeleton, const Movement& movement);

    /// The bends at a moment of the movement's keys. What hangs further out comes a little later.
    void at(float time, std::vector<Bend>& bends) const;
    /// What eyes and mouth look like, and how pictures lie, at a moment. The face is quicker than the body.
    const Choice& faceAt(float time) const { return changes[indexAt(faces, time)]; }
    const Choice& bodyAt(float time) const { return changes[indexAt(bodies, time)]; }

private:
    struct Track {
        size_t joint;
        int part;
        float delay;
        Curve curve;
    };
    static size_t indexAt(const std::vector<float>& times, float time);

    float length;
    bool goesRound;
    std::vector<Bend> still;
    std::vector<Track> tracks;
    std::vector<Choice> changes;
    std::vector<float> faces, bodies;  ///< from when on each change holds
};
