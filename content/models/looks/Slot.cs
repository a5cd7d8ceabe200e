namespace Korvo.ContentBuilder.Models;

/// <summary>A figure has at most one part in each slot. The names are those of the game's part database.</summary>
public enum Slot
{
    Armor,
    Head,
    Hair,
    Beard,
    Helmet,
    Plume,
    Cloak,
    Collar,
    Chest,
    Quiver,
    Banner,
    Weapon,
    LeftDagger,
    Shield,
    None,
}

/// <summary>The material of armour. It decides the sound of hits, and which morph a cloak uses over it.</summary>
public enum Fabric
{
    none,
    Cloth,
    Leather,
    Chain,
    Heavy,
}
