namespace Korvo.Game.DTO;

/// <summary>The factions of heroes. Their names and icons are in <see cref="FactionTemplate"/>.</summary>
public enum FactionType
{
    None = 0,
    Faction_A = 1,
    Faction_B = 2,
    Faction_C = 3,
    Faction_D = 4,
}
