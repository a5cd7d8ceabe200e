namespace Korvo.LocalServer;

/// <summary>Chooses gear for heroes whom nobody dresses.</summary>
public static class Outfits
{
    /// <summary>The weight of armour that suits a class, as it stands in the names of the pieces.</summary>
    public static string WeightFor(string? unitClass) =>
        unitClass switch
        {
            "mage" or "healer" => "cloth",
            "archer" or "assassin" => "light",
            "tank" => "heavy",
            _ => "medium",
        };

    /// <summary>The best gear of a level for every slot, in the weight that suits the role.</summary>
    /// <param name="level">Of the gear.</param>
    public static List<ItemArtifactDTO> For(DynamicConfig config, string role, int heroLevel, int level, Rarity best)
    {
        string weight = WeightFor(config.GetRoleConfig(role)?.UnitClass);
        var weapon = Best(gear => gear.Slot == ArtifactSlot.MAIN_HAND && gear.UnitRole == role);
        ItemArtifactDTO?[] outfit =
        [
            weapon,
            weapon is { IsTwoHanded: false } && weight is "heavy" or "medium"
                ? Best(gear => gear.Slot == ArtifactSlot.OFF_HAND)
                : null,
            Best(gear => gear.GroupId == weight + "_helmet"),
            Best(gear => gear.GroupId == weight + "_body"),
            heroLevel > 5 ? Best(gear => gear.Slot == ArtifactSlot.AMULET) : null,
            heroLevel > 8 ? Best(gear => gear.Slot == ArtifactSlot.RING) : null,
        ];
        return [.. outfit.OfType<ItemArtifactDTO>()];

        ItemArtifactDTO? Best(Func<ItemArtifactDTO, bool> fits) =>
            config
                .ItemArtifacts.Where(gear => gear.Level <= level && gear.Rarity <= best && fits(gear))
                .MaxBy(gear => gear.Level * 10 + (int)gear.Rarity);
    }
}
