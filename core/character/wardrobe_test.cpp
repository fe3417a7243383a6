/*
 * Dresses a real figure with the clothes template and checks after each change which layers are
 * worn, then that a hat stays apart from them.
 */
#include "core/character/wardrobe.h"

#include <gtest/gtest.h>

#include "engine/animator.h"
#include "engine/content.h"
#include "engine/game.h"

TEST(Wardrobe, WhatComesOnTakesOffWhatItReplaces) {
    game::reset();
    auto pet = createObject("Pet");
    pet->add<Figure>()->become("lamb");
    pet->add<Animator>()->play("idle");
    game::step();
    auto clothes = copy(objectTemplate("core/character/clothes"), pet);
    game::step();
    auto part = [&](const char* name) -> Ref<DressedPart> { return clothes->child(name)->get<DressedPart>(); };
    // Joins the worn layers in the figure's own order, each followed by a space, so the expected
    // strings end in one.
    auto worn = [&] {
        std::string all;
        for (auto& one : pet->get<Figure>()->clothes.all)
            if (one.isWorn) all += one.name + " ";
        return all;
    };
    auto layer = [](const char* name) {
        Garment garment;
        garment.layer = name;
        return garment;
    };
    part("Shoes")->wear(layer("shoes"));
    part("Shirt")->wear(layer("shirt"));
    part("Trousers")->wear(layer("trousers"));
    EXPECT_EQ(worn(), "shoes shirt trousers ");
    // The same part wears both in turn, so the trousers go as its former garment and not through
    // `replaces`.
    part("Trousers")->wear(layer("dungarees"));
    EXPECT_EQ(worn(), "shoes shirt dungarees ");
    // A different part: shirt and dungarees are taken off through its `replaces`.
    part("Dress")->wear(layer("dress"));
    EXPECT_EQ(worn(), "shoes dress ");
    part("Shirt")->wear({});
    EXPECT_EQ(worn(), "shoes dress ") << "nothing replaces nothing";
    part("Shirt")->wear(layer("shirt"));
    EXPECT_EQ(worn(), "shoes shirt ");

    Garment hat;
    hat.picture = Picture("knit-cap");
    part("Hat")->wear(hat);
    // `Hat` has a sprite, so `wear` returns before it reaches the figure's layers.
    EXPECT_EQ(part("Hat")->get<Sprite>()->picture, hat.picture);
    part("Hat")->wear({});
    EXPECT_FALSE(part("Hat")->get<Sprite>()->picture);
    EXPECT_EQ(worn(), "shoes shirt ");
    game::reset();
}
