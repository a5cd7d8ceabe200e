/*
 * Fills GameTables from the tables of sounds, characteristics, currencies and economy values. What
 * the server needs goes into Config and Server, and what the client shows goes into its tables
 * through SetClientValue and AddClientRow. The steps share state: AddSounds stores the default
 * collecting sounds that AddCurrency reads, so their order in Build matters.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds characteristics, currencies and materials, and the general values of the economy.</summary>
static class EconomyBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        // CollectStartSound and CollectEndSound have no initial value, so currencies built before
        // this step would get null for them.
        AddSounds(tables, game);
        AddCharacteristics(tables, game);
        foreach (var row in tables["currencies"])
            AddCurrency(row, tables, game);
        SetEconomyValues(tables, game);
    }

    static void AddSounds(SourceTables tables, GameTables game)
    {
        // Each sound becomes a member of AudioConfig named after its id. SetClientValue assigns by
        // name, so the last of several rows with one id wins.
        foreach (var row in tables["sounds"])
            game.SetClientValue("AudioConfig", row.Id, row.GetSound("sound"));
        // The defaults are read with GetText, as the plain text of the cell, whereas the loop
        // above and AddCurrency use GetSound.
        game.CollectStartSound = tables.GetRow("sounds", "BaseStartCollectSoundEvent").GetText("sound");
        game.CollectEndSound = tables.GetRow("sounds", "BaseEndCollectSoundEvent").GetText("sound");
    }

    static void AddCharacteristics(SourceTables tables, GameTables game)
    {
        // The id is both the key and a member of the entry, and the two must agree. Without "shown
        // as" the format key is built from "format.number". Several ids under "comes from" end up
        // in one text, separated by semicolons.
        foreach (var row in tables["characteristics"])
            game.Config.Characteristics[row.Id] = new()
            {
                Id = row.Id,
                Name = row.NameKey,
                Description = row.DescriptionKey,
                Icon = row.Icon,
                DisplayFormatKey = row.RequireText("format." + row.GetText("shown as", "number")),
                UpgradeDirection = row.GetBool("less is better")
                    ? UpgradeDirection.LowerBetter
                    : UpgradeDirection.HighestBetter,
                SortOrder = row.GetInt("order"),
                IsHidden = row.GetBool("hidden"),
                IsCanBeReplacedByLabel = row.GetBool("in words"),
                DependsOnCharacteristics = string.Join(';', row.GetReferences("comes from", "characteristics")),
            };
    }

    /// <summary>
    /// Needs the default sounds in game. The template for the server and the row for the client are
    /// tied together only by the id, which the client's row calls VisualId.
    /// </summary>
    static void AddCurrency(SourceRow row, SourceTables tables, GameTables game)
    {
        game.Icons[row.Id] = row.Icon;
        // Type and rarity fall back to Coin and Common when the row names none. AidCost is the
        // selling price for a row marked "aid" and 0 for others, so a currency that sells for 3
        // without the mark has an aid cost of 0.
        game.Config.CurrencyTemplate.Add(
            new()
            {
                Id = row.Id,
                Limit = -1,
                Type = row.GetEnum("kind", CurrencyType.Coin),
                MainCategory = tables.GetTab(row).Main,
                SubCategory = tables.GetTab(row).Sub,
                IsVisible = !row.GetBool("hidden"),
                rarity = row.GetEnum("rarity", Rarity.Common),
                SellCost = row.GetInt("sells"),
                IngredientSortOrder = row.GetInt("order"),
                AidCost = row.GetBool("aid") ? row.GetInt("sells") : 0,
                EnergyForReplacement = 1,
            }
        );
        // AddClientRow appends and does not look for an equal id, so calling this twice for one
        // row would list the currency twice. The member names are those the client uses, so
        // renaming one here changes what the client receives.
        game.AddClientRow(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = row.NameKey,
                Description = row.DescriptionKey,
                IsNeedHideLevel = true,
                Icon = row.Icon,
                IconSmall = row.Icon,
                // Currencies fly to their counter as several icons, of which only the start is heard.
                CollectSoundEvent = row.GetSound("sound") ?? game.CollectStartSound,
                EndCollectSoundEvent = game.CollectEndSound,
            }
        );
    }

    /// <summary>Sets the values of the table "economy".</summary>
    static void SetEconomyValues(SourceTables tables, GameTables game)
    {
        // Rows are found by their full description, so rewording one in the table "economy"
        // requires the same change here. The object is assigned as a whole and discards earlier
        // values of GeneralParams. FirstOrDefault takes one item as the price and leaves it null
        // if the list is empty.
        game.Config.GeneralParams = new()
        {
            LevelDifferenceMergeFactor = tables
                .GetRow("economy", "merge: each level of a catalyst too low")
                .GetFloat("value"),
            LevelDifferenceCatalystFactor = tables
                .GetRow("economy", "merge: each level of a catalyst too high")
                .GetFloat("value"),
            EffectiveLevelThreshold = tables
                .GetRow("economy", "crafting asks before it uses up items of the last levels")
                .GetFloat("value"),
            CraftUnlimitedCollectPrice = tables
                .GetRow("economy", "taking a craft into a full inventory")
                .GetItems("value")
                .FirstOrDefault(),
            RateUsRewards = new[] { "1", "2", "3" }.ToDictionary(
                question => question,
                _ => tables.GetRow("economy", "answering a question about the game").GetItems("value")
            ),
        };
        game.Server.Aid.CreditsForLevel = tables
            .GetRow("economy", "credits a day for clan aid, for each level of the player")
            .GetInt("value");
        // Kept as a list of items in GameTables and not in Config, unlike the price of a clan
        // below.
        game.SpeedUpPricePerHour = tables.GetRow("economy", "finishing an hour of work at once").GetItems("value");
        game.Config.ClanCreatePrice = tables.GetRow("economy", "founding a clan").GetItems("value");
    }
}
