namespace Korvo.Settings.Models;

/// <summary>The slot kind of a model part; a figure has at most one part of each.</summary>
public enum PrefabType
{
    None,
    Armor,
    Head,
    Hair,
    Beard,
    Helmet,
    LeftShoulder,
    RightShoulder,
    Weapon,
    Shield,
    Cloak,
    Chest,
    Plume,
    Quiver,
    Body,
    LeftDagger,
    Arrow,
    LeftSubShoulder,
    RightSubShoulder,
    Collar,
    FemaleHair,
    Banner,
    Sheath,
}
