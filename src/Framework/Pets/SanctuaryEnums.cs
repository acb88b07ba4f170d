namespace Veltrix.Pet;

/// <summary>A pet's meters; their levels are stored under these names.</summary>
public enum SanctuaryPetMeterType
{
    HAPPINESS = 0,
    ENERGY = 1,
    RACING_ENERGY = 2,
    RACING_FIRE = 3,
    HEALTH = 4,
}

/// <summary>What the player can do with a pet.</summary>
public enum PetActions
{
    UNKNOWN = 0,
    CHEWTOY = 1,
    FETCHBALL = 2,
    BRUSH = 3,
    TOW = 4,
    BATH = 5,
    SLEEP = 6,
    FOLLOWLASER = 7,
    SHOOTFIRE = 8,
    EAT = 9,
    FLIGHTSCHOOL = 10,
    TARGETPRACTICE = 11,
    RACING = 12,
    LAB = 13,
    TIDEPOP = 14,
    RINGRUSH = 15,
}

public enum PetSkills
{
    EAT = 0,
    PLAY = 1,
    BATHE = 2,
    SLEEP = 3,
    FIRE = 4,
    FLY = 5,
}

/// <summary>How a pet moves while it is ridden.</summary>
public enum PetSpecialSkillType
{
    RUN = 0,
    FLY = 1,
    SWIM = 2,
}

public enum PetToyType
{
    UNKNOWN = 0,
    TOW = 1,
    BRUSH = 2,
    BALL = 3,
    CHEWTOY = 4,
    LASER = 5,
    SOAP = 6,
    FRISBEE = 7,
    SPACETOY = 8,
    BOOMERANG = 9,
    FOOD = 10,
}

public enum SanctuaryPowerUpType
{
    NONE = 0,
    SHRINK = 1,
    SPARKLE = 2,
    SPEED = 3,
    SHRIMP = 4,
}
