#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"

/// A loose piece of a photograph. Its cell in the photograph shows the same picture. Games say when it can be carried.
class PhotoPiece : public Component {
public:
    COMPONENT(PhotoPiece, Component)
    Ref<Object> startPlace;  ///< the slot that it glides back to
    float defaultRotation = 0;
    bool isDropped = false;
    Vec2 seenMiddle;  ///< of the part of the thing that it shows; the rest of it is empty
    /// It goes along when its slot has another place on a screen of another shape.
    void started() override;
    /// In its slot; a larger slot has room for a larger piece.
    float restingScale() const { return 0.5f * startPlace->localScale().x; }
    /// Where what is seen of it lies in the middle of the slot.
    Vec2 restingPlace() const;

protected:
    /// Into the hand: upright, at its full size and in front of all others.
    void takeUp(int steps);
    void followFinger();
    /// In the child's hand; what was pressed too early is not.
    bool isHeld() const { return isInHand; }
    /// If its own cell lies under the finger, that shows it from now on.
    bool findPlace();
    /// Small and turned, as it lay in its slot; touched again when it is there.
    void glideBack(float turningSeconds);
    /// It was only tapped, and a child that carries it off at once takes it out of the air.
    void hopBack();
    /// It cannot be taken now, but it answers.
    void stir();

private:
    int raised = 0;
    bool isInHand = false;
};

/// Photographs what its camera sees and cuts the photograph into a grid of pieces.
class PhotoCutter : public Manager {
public:
    COMPONENT(PhotoCutter, Manager, cam, resultSprite, pieceTemplate, rowCount, colCount, fixedWidth, fixedHeight, slant,
              piecePlaces)
    Ref<Camera> cam;
    Ref<Sprite> resultSprite;  ///< the whole photograph; all pieces lie below it
    Ref<Object> pieceTemplate;
    int rowCount = 2, colCount = 2;
    int fixedWidth = 800, fixedHeight = 600;  ///< of the photograph, in pixels
    Vec2 slant{30, 60};                       ///< degrees, between which the pieces lie turned in their slots
    std::vector<Ref<Sprite>> cells;           ///< the cells, row by row from below
    std::vector<Ref<Sprite>> pieces;          ///< the loose pieces, in the same order
    std::vector<Ref<Object>> piecePlaces;

    /// A piece that still lies about, and where it belongs.
    HelpingHand::Move nextPiece() const;
    std::string mistakeInScene() const override;

protected:
    /// What makes a piece loose in this game.
    virtual Ref<PhotoPiece> makeLoose(Ref<Object> piece) = 0;
    /// One cell a frame.
    Routine cutPhotograph();
    /// All fly to slots of their own, in half a second.
    void scatter();
    void removePieces();
    void greyPhotograph() { resultSprite->colour = Colour::bytes(126, 108, 170); }

private:
    Ref<Sprite> addPiece(size_t index);
    /// A cell of the photograph, and the loose piece that belongs there.
    void cutOut(int index, const Texture& photo);
};
