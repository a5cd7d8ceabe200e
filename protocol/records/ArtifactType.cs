namespace Korvo.Game.DTO;

/// <summary>
/// The types of gear. In the goal of a quest, 0 stands for all types. ItemArtifact.IsWeapon and IsArmor use ranges
/// of these numbers, so add new types there, too.
/// </summary>
public enum ArtifactType
{
    Wpn_Sword = 0,
    Wpn_Sword_2H = 1,
    Wpn_Hammer = 2,
    Wpn_Hammer_2H = 3,
    Wpn_Mace = 4,
    Wpn_Axe = 5,
    Wpn_Shield = 6,
    Wpn_Knife = 7,
    Wpn_Staff = 8,
    Wpn_Spear = 9,
    Wpn_Halberd = 10,
    Wpn_Bow = 11,
    Wpn_Crossbow = 12,
    Wpn_Handcanno = 13,
    Armor_Light_Helmet = 14,
    Armor_Medium_Helmet = 15,
    Armor_Heavy_Helmet = 16,
    Armor_Light_Body = 17,
    Armor_Medium_Body = 18,
    Armor_Heavy_Body = 19,
    Armor_Light_Legs = 20,
    Armor_Medium_Legs = 21,
    Armor_Heavy_Legs = 22,
    Armor_Belt = 23,
    Armor_Ring = 24,
    Armor_Arms = 25,
    Armor_Amulet = 26,
    Armor_Cloth_Helmet = 27,
    Armor_Cloth_Body = 28,
    Smith_Tool = 30,
    Smith_Cloth = 31,
    General_Tool = 32,
    General_Cloth = 33,
    Alchemist_Tool = 34,
    Alchimist_Cloth = 35,
    Wpn_Orb = 37,
    Unarmed = 38,
}
