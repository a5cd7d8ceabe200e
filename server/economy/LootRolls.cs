namespace Korvo.LocalServer;

/// <summary>Rolls random rewards without granting them.</summary>
public static class LootRolls
{
    public static List<ShortItemDto> RollItems(this Turn turn, IEnumerable<ChanceShortItemDto> chances) =>
        [
            .. chances
                .Where(chance => turn.Random.NextDouble() < chance.DropChance)
                .Select(chance => RollAmount(turn, chance)),
        ];

    /// <summary>Rolls the contents of a chest.</summary>
    public static List<ShortItemDto> RollChest(this Turn turn, string chestId)
    {
        if (!turn.Config.TryGetChestTemplate(chestId, out var template))
            throw new ArgumentException($"The tables have no chest {chestId}.");
        return turn.RollLoot(template.PossibleLoot);
    }

    /// <summary>
    /// Rolls the contents of a chest: some of each resource in it, one random item of gear, and one recipe that the
    /// player does not know yet.
    /// </summary>
    /// <param name="possibleLoot">A text that <see cref="ChestLoot"/> can read.</param>
    public static List<ShortItemDto> RollLoot(this Turn turn, string possibleLoot)
    {
        // The type is NONE if the text contains an unknown keyword.
        var loot = ChestLoot.Parse(possibleLoot).FindAll(entry => entry.Item.Type != ItemType.NONE);
        var items = loot.ConvertAll(entry => entry.Item);

        var resources = loot.Where(entry => entry.Range != null).Select(entry => RollAmount(turn, entry.Range));
        var contents = resources.ToList();

        var gear = items.OfType<ItemTypeRewardItemDto>().ToList();
        if (gear.Count > 0)
            contents.Add(ItemType.ITEM.Of(turn.RollGearId(turn.PickRandom(gear))));

        var newRecipes = items.FindAll(item => item.Type == ItemType.RECIPE && !turn.Account.KnowsRecipe(item.Id));
        if (newRecipes.Count > 0)
            contents.Add(ItemType.RECIPE.Of(turn.PickRandom(newRecipes).Id));

        return contents;
    }

    /// <summary>Returns the id of a random item of this type, within its limits for rarity and level.</summary>
    public static string RollGearId(this Turn turn, ItemTypeRewardItemDto kind)
    {
        var all = turn.FindGear(kind);
        return all.Count > 0
            ? turn.PickRandom(all).ID
            : throw new ArgumentException($"The tables have no {kind.Id} of this rarity and level.");
    }

    public static List<ItemArtifactDTO> FindGear(this Turn turn, ItemTypeRewardItemDto kind) =>
        turn.Config.ItemArtifacts.FindAll(gear =>
            (gear.Type.ToString() == kind.Id || gear.GroupId == kind.Id)
            && gear.Rarity >= kind.minRarity
            && gear.Rarity <= kind.maxRarity
            && gear.Level >= kind.minLevel
            && gear.Level <= kind.maxLevel
        );

    /// <summary>
    /// Gives an item a chance to become one rarity better, which is repeated after each success. Returns the id of the
    /// resulting template.
    /// </summary>
    public static string RollHigherRarity(this Turn turn, string templateId, double percent)
    {
        while (turn.Config.FindNextRarity(templateId) is { } rarer && turn.RollChance(percent))
            templateId = rarer.ID;
        return templateId;
    }

    public static bool RollChance(this Turn turn, double percent) =>
        percent > 0 && turn.Random.NextDouble() * 100 < percent;

    public static T PickRandom<T>(this Turn turn, IReadOnlyList<T> items) => items[turn.Random.Next(items.Count)];

    static ShortItemDto RollAmount(Turn turn, ChanceShortItemDto range)
    {
        bool isFixed = range.MaxCount == 0;
        long count = isFixed ? range.Item.Value : turn.Random.NextInt64(range.MinCount, range.MaxCount + 1L);
        return range.Item.WithValue(count);
    }
}
