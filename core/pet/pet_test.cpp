/*
 * Checks that clothes belong to a pet's number and not to the object that shows them, and that a
 * pet fidgets only from rest. The tests register `PetOutfits` before a pet is made, because
 * dressing goes through its instance. What is worn is compared as one string of names.
 */
#include "core/pet/pet.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/pet/chosen_pet.h"
#include "core/test_app.h"

namespace {

Garment cloth(const char* layer) {
    Garment garment;
    garment.layer = layer;
    return garment;
}

// The order is that of the figure's list, not of dressing: a shirt and then shoes give "shoes
// shirt ".
std::string worn(const Ref<Pet>& pet) {
    std::string all;
    for (auto& one : pet->get<Figure>()->clothes.all)
        if (one.isWorn) all += one.name + " ";
    return all;
}

TEST(PetOutfits, EachPetKeepsItsOwnWhereverItStands) {
    TestApp app;
    setContentFolder({});  // the app's own pets
    app.managers->add<PetOutfits>();
    auto stand = [&](int number) {
        chosenPet = number;
        auto pet = copy(objectTemplate("core/pet/pet"))->get<Pet>();
        pet->beChosen();
        pet->dress();
        return pet;
    };
    // `chosenPet` is 4 once both stand, so the lamb's clothes must go by the number it took in
    // `beChosen`.
    auto lamb = stand(2), calf = stand(4);
    lamb->wear("Shirt", cloth("shirt"));
    lamb->wear("Shoes", cloth("shoes"));
    calf->wear("Dress", cloth("dress"));
    EXPECT_EQ(worn(stand(2)), "shoes shirt ");
    EXPECT_EQ(worn(stand(4)), "dress ");
    EXPECT_EQ(worn(stand(0)), "");

    // The place in the list is the part, so `{}` leaves a part bare.
    Outfit costume{{cloth("shoes"), {}, {}, cloth("dress")}, 3};
    lamb->wear(costume);
    EXPECT_EQ(worn(lamb), "shoes dress ");
    lamb->wear("Shirt", cloth("shirt"));
    EXPECT_EQ(worn(lamb), "shirt ") << "a costume comes off as a whole";
    EXPECT_EQ(lamb->outfit().costume, -1);
    lamb->undress();
    EXPECT_EQ(worn(stand(2)), "");
}

TEST(Pets, FidgetOnlyWhenTheyRestAndRestAgain) {
    TestApp app;
    setContentFolder({});
    app.managers->add<PetOutfits>();
    auto pet = copy(objectTemplate("core/pet/pet"))->get<Pet>();
    pet->play("giggle");
    pet->fidget();
    EXPECT_TRUE(pet->plays("giggle"));
    for (int times = 0; times < 10; times++) {
        pet->play("idle");
        pet->fidget();
        EXPECT_FALSE(pet->plays("idle"));
        TestApp::wait(3.1f);
        EXPECT_TRUE(pet->plays("idle"));
    }
}

}  // namespace
