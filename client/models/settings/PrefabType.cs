namespace Korvo.Settings.Models;

/// <summary>The slot of a model part. A model has at most one part in each slot.</summary>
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
