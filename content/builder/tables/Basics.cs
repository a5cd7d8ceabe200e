/*
 * Turns the tables of sounds, characteristics, currencies and economy values into the server's
 * configuration and the matching tables of the client. Build runs one step for each table, and all
 * steps write into the same GameTables. The sounds come first, because they leave two default
 * sounds in it that the currencies then read.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds characteristics, currencies and materials, and the general values of the economy.</summary>
static class Basics
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // Must stay before the currencies: AddCurrency copies game.CollectSound and
        // game.CollectedSound at the moment it builds a row, so sounds set later would not reach
        // it.
        AddSounds(tables, game);
        AddCharacteristics(tables, game);
        foreach (var row in tables["currencies"])
            AddCurrency(row, tables, game);
        SetEconomy(tables, game);
    }

    static void AddSounds(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["sounds"])
            game.Set("AudioConfig", row.Id, row.Sound("sound"));
        // These two rows serve twice: the loop has already put them into AudioConfig like the
        // others, and here their text becomes the default for collected items.
        game.CollectSound = tables.Row("sounds", "BaseStartCollectSoundEvent").Text("sound");
        game.CollectedSound = tables.Row("sounds", "BaseEndCollectSoundEvent").Text("sound");
    }

    static void AddCharacteristics(TableFolder tables, GameTables game)
    {
        // Rows are stored by id, so a second row with the same id would replace the first. A row
        // with nothing under "shown as" takes the key made from "format.number". The ids under
        // "comes from" are joined into one text, as in "a;b".
        foreach (var row in tables["characteristics"])
            game.Config.Characteristics[row.Id] = new()
            {
                Id = row.Id,
                Name = row.NameKey,
                Description = row.TextKey,
                Icon = row.Icon,
                DisplayFormatKey = row.Key("format." + row.Text("shown as", "number")),
                UpgradeDirection = row.Yes("less is better")
                    ? UpgradeDirection.LowerBetter
                    : UpgradeDirection.HighestBetter,
                SortOrder = row.Number("order"),
                IsHidden = row.Yes("hidden"),
                IsCanBeReplacedByLabel = row.Yes("in words"),
                DependsOnCharacteristics = string.Join(';', row.References("comes from", "characteristics")),
            };
    }

    /// <summary>
    /// Registers a currency in three places under the same id: its icon, the server's template and
    /// the client's row. The id is what connects them, so it has to stay equal in all three.
    /// </summary>
    static void AddCurrency(Row row, TableFolder tables, GameTables game)
    {
        game.Icons[row.Id] = row.Icon;
        // The aid cost repeats the selling price only for rows marked "aid": one that sells for 5
        // costs 5 with the mark and 0 without it.
        game.Config.CurrencyTemplate.Add(
            new()
            {
                Id = row.Id,
                Limit = -1,
                Type = row.One("kind", CurrencyType.Coin),
                MainCategory = tables.TabOf(row).Main,
                SubCategory = tables.TabOf(row).Sub,
                IsVisible = !row.Yes("hidden"),
                rarity = row.One("rarity", Rarity.Common),
                SellCost = row.Number("sells"),
                IngredientSortOrder = row.Number("order"),
                AidCost = row.Yes("aid") ? row.Number("sells") : 0,
                EnergyForReplacement = 1,
            }
        );
        // A currency with a sound of its own starts with that one, and others fall back to the
        // default. The end sound is the shared one for all currencies.
        game.Show(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = row.NameKey,
                Description = row.TextKey,
                IsNeedHideLevel = true,
                Icon = row.Icon,
                IconSmall = row.Icon,
                // Currencies fly to their counter as several icons, of which only the start is heard.
                CollectSoundEvent = row.Sound("sound") ?? game.CollectSound,
                EndCollectSoundEvent = game.CollectedSound,
            }
        );
    }

    /// <summary>Sets the values of the table "economy".</summary>
    static void SetEconomy(TableFolder tables, GameTables game)
    {
        // This replaces the whole GeneralParams object, so a value set on it before this step
        // would be lost. The price for collecting a craft keeps only the first amount of its row,
        // while each of the three questions gets the full reward of one and the same row.
        game.Config.GeneralParams = new()
        {
            LevelDifferenceMergeFactor = tables
                .Row("economy", "merge: each level of a catalyst too low")
                .Decimal("value"),
            LevelDifferenceCatalystFactor = tables
                .Row("economy", "merge: each level of a catalyst too high")
                .Decimal("value"),
            EffectiveLevelThreshold = tables
                .Row("economy", "crafting asks before it uses up items of the last levels")
                .Decimal("value"),
            CraftUnlimitedCollectPrice = tables
                .Row("economy", "taking a craft into a full inventory")
                .Amounts("value")
                .FirstOrDefault(),
            RateUsRewards = new[] { "1", "2", "3" }.ToDictionary(
                question => question,
                _ => tables.Row("economy", "answering a question about the game").Amounts("value")
            ),
        };
        // The remaining values live outside GeneralParams: the aid credits among the server's own
        // rules, the price of an hour in GameTables itself, and the price of a clan in the
        // configuration.
        game.Server.Aid.CreditsForLevel = tables
            .Row("economy", "credits a day for clan aid, for each level of the player")
            .Number("value");
        game.HourOfWork = tables.Row("economy", "finishing an hour of work at once").Amounts("value");
        game.Config.ClanCreatePrice = tables.Row("economy", "founding a clan").Amounts("value");
    }
}
