namespace Korvo.LocalServer;

/// <summary>Selects gear for heroes who are not equipped by a player, such as those of bots.</summary>
public static class GearSelection
{
    /// <summary>The armour weight for a class of heroes, as it is used in the group ids of gear.</summary>
    public static string GetArmourWeight(string? unitClass) =>
        unitClass switch
        {
            "mage" or "healer" => "cloth",
            "archer" or "assassin" => "light",
            "tank" => "heavy",
            _ => "medium",
        };

    /// <summary>Returns the best gear for each slot, within the limits. The armour weight suits the role.</summary>
    public static List<ItemArtifactDTO> SelectGear(
        DynamicConfig config,
        string role,
        int heroLevel,
        int maxGearLevel,
        Rarity maxRarity
    )
    {
        string weight = GetArmourWeight(config.GetRoleConfig(role)?.UnitClass);
        var weapon = FindBest(gear => gear.Slot == ArtifactSlot.MAIN_HAND && gear.UnitRole == role);
        bool canUseShield = weapon is { IsTwoHanded: false } && weight is "heavy" or "medium";
        // Heroes above these levels have the stars that unlock the slots.
        bool hasAmuletSlot = heroLevel > 5;
        bool hasRingSlot = heroLevel > 8;

        ItemArtifactDTO?[] outfit =
        [
            weapon,
            canUseShield ? FindBest(gear => gear.Slot == ArtifactSlot.OFF_HAND) : null,
            FindBest(gear => gear.GroupId == weight + "_helmet"),
            FindBest(gear => gear.GroupId == weight + "_body"),
            hasAmuletSlot ? FindBest(gear => gear.Slot == ArtifactSlot.AMULET) : null,
            hasRingSlot ? FindBest(gear => gear.Slot == ArtifactSlot.RING) : null,
        ];
        return [.. outfit.OfType<ItemArtifactDTO>()];

        // The level counts first, then the rarity.
        ItemArtifactDTO? FindBest(Func<ItemArtifactDTO, bool> fits) =>
            config
                .ItemArtifacts.Where(gear => gear.Level <= maxGearLevel && gear.Rarity <= maxRarity && fits(gear))
                .MaxBy(gear => gear.Level * 10 + (int)gear.Rarity);
    }
}
