/*
 * Turns the tables of catalysts, spells and chests into templates for the server and, for spells
 * and chests, rows for the client. The entries made from one row share its id, which links them
 * across the lists. Spells also use the collecting sounds kept in GameTables, so Basics.Build has
 * to run before this.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>What is neither worn nor a mere material: catalysts, spells and chests.</summary>
static class Goods
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // A catalyst is its own base, so Id and BaseId are equal. One icon serves all three sizes,
        // and the tab is both main and sub category.
        foreach (var row in tables["catalysts"])
            game.Config.CatalystTemplates.Add(new()
            {
                Id = row.Id, BaseId = row.Id, Level = row.Number("level"), Rarity = row.One<Rarity>("rarity"), Name = row.NameKey, Description = row.TextKey,
                Icon = row.Text("icon"), IconSmall = row.Text("icon"), IconBaseSmall = row.Text("icon"), BaseEffectiveChance = row.Number("chance"),
                SellCost = row.Number("sells"), MainCategory = row.Reference("tab", "tabs"),
                SubCategory = row.Reference("tab", "tabs"), EnergyForReplacement = 1, AidCost = 1,
            });

        // A spell is entered twice on each side: as a spell with its rest, radius and effects, and
        // as a currency of type Spell with level, rarity and price. Both entries must keep the
        // same id.
        foreach (var row in tables["spells"])
        {
            game.Config.Spells.Add(new()
            {
                Id = row.Id, BaseId = row.Id, Name = row.NameKey, Description = row.TextKey,
                LogDescription = row.TextKey, Icon = row.Text("icon"), VisualId = row.Id,
                Cooldown = row.Seconds("rest"), Radius = row.Decimal("radius"), Characteristics = row.Values("gives"),
            });
            game.Config.CurrencyTemplate.Add(new()
            {
                Id = row.Id, Limit = -1, Type = CurrencyType.Spell, Level = row.Number("level"),
                MainCategory = row.Reference("tab", "tabs"), SubCategory = row.Reference("tab", "tabs"),
                IsVisible = true, rarity = row.One<Rarity>("rarity"), SellCost = row.Number("sells"), EnergyForReplacement = 1, AidCost = 1,
            });
            game.Show("CurrenciesConfig", "Currencies",
                new { VisualId = row.Id, Name = row.NameKey, Description = row.TextKey, Icon = row.Text("icon"), IconSmall = row.Text("icon") });
            // The sounds are copied into the row now, so changing them in game afterwards has no
            // effect on spells already added.
            game.Show("SpellsConfig", "Spells", new { row.Id, StartCollectSoundEvent = game.CollectSound, EndCollectSoundEvent = game.CollectedSound });
        }

        foreach (var row in tables["chests"])
        {
            // The loot travels as one text: Loot writes each entry with colons, and semicolons
            // separate the entries, as in "coin:gold:5:10;catalyst:dust:1:1".
            game.Config.ChestTemplates.Add(new()
            {
                Id = row.Id, VisualId = row.Id, Level = row.Number("level"), Rarity = row.One<Rarity>("rarity"),
                Name = row.NameKey, Description = row.TextKey, Icon = "chest",
                MainCategory = row.Reference("tab", "tabs"), SubCategory = row.Reference("tab", "tabs"),
                PossibleLoot = string.Join(';', row.Chances("may hold").Select(x => Loot(x, row))),
            });
            game.Show("ChestsConfig", "Chests",
                new { VisualId = row.Id, Name = row.NameKey, Description = row.TextKey, Icon = "chest", ChestTemplate = row.Text("model") });
        }
    }

    /// <summary>One entry of the text in which a chest carries what may be in it.</summary>
    static string Loot(ChanceShortItemDto x, Row row)
    {
        // Only coins and catalysts have a word in this format. Another type gives null, which the
        // next line reports with the id of the item. To allow a new type, add its word here.
        var kind = x.Item.Type switch { ItemType.COIN => "coin", ItemType.CATALYST => "catalyst", _ => null };
        if (kind == null) row.Complain($"A chest cannot hold {x.Item.Id} yet.");
        return $"{kind}:{x.Item.Id}:{x.MinCount}:{x.MaxCount}";
    }
}
