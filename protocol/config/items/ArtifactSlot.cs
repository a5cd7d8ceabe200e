namespace Korvo.Game.DTO;

/// <summary>The slots for the gear of heroes and workers.</summary>
public enum ArtifactSlot
{
    Unknown = -1,
    MAIN_HAND = 0,
    OFF_HAND = 1,
    HEAD = 2,
    BODY = 3,
    LEGS = 4,
    BELT = 5,
    ARMS = 6,
    AMULET = 7,
    RING = 8,
    Smith_Tool = 30,
    Smith_Cloth = 31,
    General_Tool = 32,
    General_Cloth = 33,
    Alchemist_Tool = 34,
    Alchimist_Cloth = 35,
}
