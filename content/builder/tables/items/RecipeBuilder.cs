/*
 * Writes craft recipes, one record per stage of mastery, and merge recipes into
 * game.Config.CraftRecipes, and the chances that go with each craft record into
 * game.Server.RecipeSkills. Build creates each record afresh with CreateCraftRecipe and replays
 * the mastery steps on it with ApplyMasteryStep, which changes the recipe and its skill in place.
 * AddMergeRecipes runs afterwards, because it searches the finished craft recipes for the house
 * and tab of each item. Both kinds share CreateRecipe, which takes level and rarity from the
 * result. Gear, icons, runes, catalysts and currencies must be in place before Build starts, since
 * they are looked up here.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// Builds recipes with their mastery, and merges. A recipe with mastery has one record for the start and one for each
/// step, which includes the benefits of all steps before it.
/// </summary>
static class RecipeBuilder
{
    const string Laboratory = "house_laboratory";
    const string MergeTab = "category_recipe_merge";

    public static void Build(SourceTables tables, GameTables game)
    {
        // A lookup returns an empty sequence for a name it does not hold, so a recipe without
        // mastery steps still gets its starting record.
        var series = tables["mastery"].ToLookup(x => x.Group);
        int doubled = tables.GetRow("economy", "percent of crafts that come out doubled").GetInt("value");
        int rarer = tables.GetRow("economy", "percent of crafts that come out rarer").GetInt("value");
        foreach (var row in tables["recipes"])
        {
            if (row.GetText("mastery") is { } name && !series.Contains(name))
                row.ReportError($"There is no group \"{name}\" in mastery.txt.");

            var steps = series[row.GetText("mastery", "")].ToList();
            // Three steps give four records, with 0, 1, 2 and 3 steps applied. The recipe and
            // skill are new each time, as steps change them in place and would otherwise add up
            // across records.
            for (var taken = 0; taken <= steps.Count; taken++)
            {
                var recipe = CreateCraftRecipe(row, game);
                var skill = new RecipeSkill { DoubleChance = doubled, RarityChance = rarer };
                foreach (var step in steps.Take(taken))
                    ApplyMasteryStep(recipe, skill, step, row, game);
                // The record after the first step ends in _2, the next in _3. TemplateId keeps the
                // plain id and so links all stages. The suffix must be added before the id is used
                // as the key of RecipeSkills.
                if (taken > 0)
                    recipe.Id += $"_{taken + 1}";
                game.Config.CraftRecipes.Add(recipe);
                game.Server.RecipeSkills[recipe.Id] = skill;
            }
        }
        AddMergeRecipes(tables, game);
        game.Server.CraftsHurriedForFree = tables.GetRow("new-player", "free haste").GetInt("has");
        // Each row id in merges has to be the name of a rarity, in any case, and may occur once:
        // Enum.Parse throws on an unknown name and ToDictionary on a repeated one.
        game.Server.CraftOffers = new()
        {
            CraftChance = tables.GetRow("economy", "percent of crafts that bring an offer").GetInt("value"),
            MergeChance = tables.GetRow("economy", "percent of failed merges that bring an offer").GetInt("value"),
            Seconds = tables.GetRow("economy", "seconds for which an offer stands").GetInt("value"),
            Prices = tables["merges"]
                .ToDictionary(row => Enum.Parse<Rarity>(row.Id, ignoreCase: true), row => row.GetItems("offer")),
        };
    }

    static CraftRecipeDto CreateCraftRecipe(SourceRow row, GameTables game)
    {
        // A recipe that makes nothing gets an empty product, so that the lookups below have an id
        // to compare.
        var made = row.GetItems("makes").FirstOrDefault() ?? new() { Id = "" };
        // Gear is made in its lowest rarity, which comes first.
        var gear = game.Config.ItemArtifacts.Find(x => x.BID == made.Id);
        // The table names gear by its BID, but the result needs the id of one rarity. Runes,
        // catalysts and currencies have no artifact and keep the id from the table.
        var result = gear == null ? made : ToAmount(gear, made.Value);

        var recipe = CreateRecipe(row, made.Id, result, row.GetInt("work"), game);
        recipe.Id = row.Id;
        recipe.TemplateId = row.Id;
        recipe.RecipeType = RecipeTypes.ItemRecipe;
        recipe.HouseType = row.Group;
        recipe.Types = row.GetReference("tab", "tabs");
        recipe.Ingredients = row.GetItemsWithRarity("takes");
        return recipe;
    }

    /// <summary>
    /// Adds the merges. Gear is merged where it is made, from each rarity to the next one. Catalysts are merged in the
    /// laboratory and never fail.
    /// </summary>
    static void AddMergeRecipes(SourceTables tables, GameTables game)
    {
        // ToLookup takes its snapshot now, so the merges added below never count as makers. The
        // first record under an id is taken as the maker.
        var makers = game.Config.CraftRecipes.ToLookup(x => x.Result[0].Id);
        // Pairs each artifact with the next one of the same BID: three rarities give first to
        // second and second to third, and a single rarity gives no merge. This relies on the
        // artifacts being stored from lowest to highest. The maker is looked up by the lowest
        // rarity, because that is what a craft recipe makes at first.
        foreach (var rarities in game.Config.ItemArtifacts.GroupBy(x => x.BID))
        foreach (var (copy, better) in rarities.Zip(rarities.Skip(1)))
            AddMergeRecipe(rarities.Key, copy.ID, ToAmount(better), makers[rarities.First().ID].FirstOrDefault());
        foreach (var row in tables["catalysts"])
            if (row.GetReference("merged from", "catalysts") is { } copy)
                AddMergeRecipe(row.Id, copy, ItemType.CATALYST.Of(row.Id), maker: null);

        void AddMergeRecipe(string item, string copy, ShortItemDto result, CraftRecipeDto maker)
        {
            // The merges row is chosen by the rarity of the result, not of the copies that go in.
            var (level, rarity) = GetLevelAndRarity(result, game);
            var row = tables.GetRow("merges", rarity.ToString().ToLowerInvariant());
            // Work grows with the level of the result: 20 in the row and level 3 give 60.
            var recipe = CreateRecipe(row, item, result, row.GetInt("work") * level, game);
            recipe.Id = "merge_" + result.Id;
            recipe.TemplateId = recipe.Id;
            recipe.RecipeType = RecipeTypes.Merge;
            recipe.ChanceMerge = result.Type == ItemType.CATALYST ? 100 : row.GetInt("chance");
            // Items that no recipe makes, and catalysts, which pass no maker, fall back to the
            // laboratory and its tab.
            recipe.HouseType = maker?.HouseType ?? Laboratory;
            recipe.Types = maker?.Types ?? MergeTab;
            recipe.Ingredients =
            [
                new()
                {
                    // Copies are of the same type as the result, so gear merges from gear and
                    // catalysts from catalysts.
                    Type = result.Type,
                    Id = copy,
                    Value = row.GetInt("copies"),
                },
            ];
            game.Config.CraftRecipes.Add(recipe);
        }
    }

    static CraftRecipeDto CreateRecipe(SourceRow row, string itemId, ShortItemDto result, int work, GameTables game)
    {
        var (level, rarity) = GetLevelAndRarity(result, game);
        // Experience is a tenth of the work, rounded down but at least 1: 45 gives 4 and 7 gives
        // 1. It is set before mastery, so steps that shorten the craft do not lower it. The icon
        // is null for an id that has none in game.Icons.
        return new()
        {
            Name = row.RequireText(itemId + ".name"),
            Description = row.RequireText(itemId + ".text"),
            Icon = game.Icons.GetValueOrDefault(itemId),
            Level = level,
            Rarity = rarity,
            Result = [result],
            UsageRequirements = row.GetItems("needs"),
            ProgressNeed = work,
            ExpPerCraft = Math.Max(1, work / 10),
            SpeedUpCost = game.SpeedUpPricePerHour,
        };
    }

    /// <summary>
    /// Searches gear, runes, catalysts and currencies in turn, and the first match decides.
    /// Anything else counts as level 1 and common.
    /// </summary>
    static (int Level, Rarity Rarity) GetLevelAndRarity(ShortItemDto result, GameTables game)
    {
        if (game.Config.ItemArtifacts.Find(x => x.ID == result.Id) is { } item)
            return (item.Level, item.Rarity);
        if (game.Config.GetRuneConfig(result.Id) is { } rune)
            return (rune.Level, rune.Rarity);
        if (game.Config.CatalystTemplates.Find(x => x.Id == result.Id) is { } catalyst)
            return (catalyst.Level, catalyst.Rarity);
        if (game.Config.CurrencyTemplate.Find(x => x.Id == result.Id) is { } currency)
            return (currency.Level, currency.rarity);
        return (1, Rarity.Common);
    }

    /// <summary>Adds the benefit of the next mastery step to a recipe.</summary>
    static void ApplyMasteryStep(
        CraftRecipeDto recipe,
        RecipeSkill skill,
        SourceRow step,
        SourceRow row,
        GameTables game
    )
    {
        var type = step.GetEnum<RecipeUpgradeType>("brings");
        var percent = step.GetInt("percent");
        // Each step starts where the last one ended: steps of 5 and 10 crafts cover 0 to 5 and 5
        // to 15. The old UpgradeData is read before it is replaced, so it holds the latest step
        // only, while the other changes to the recipe add up.
        var begins = recipe.UpgradeData?.MaxProgress ?? 0;
        string sign = type is RecipeUpgradeType.CraftTime or RecipeUpgradeType.CraftCost ? "-" : "+";
        recipe.UpgradeData = new()
        {
            Type = type,
            Order = (recipe.UpgradeData?.Order ?? 0) + 1,
            MinProgress = begins,
            MaxProgress = begins + step.GetInt("crafts"),
            MainIcon = step.Icon,
            SmallIcon = step.Icon,
            DescriptionKey = step.RequireText("mastery." + type),
            UpgradeValue = percent > 0 ? $"{sign}{percent}%" : "",
            UpgradeReward = step.GetItems("gift").FirstOrDefault(),
        };
        var upgrade = recipe.UpgradeData;
        switch (type)
        {
            case RecipeUpgradeType.CraftTime:
                // Steps compound and round down: 95 less 10 percent is 85, and a second such step
                // gives 76.
                recipe.ProgressNeed = recipe.ProgressNeed * (100 - percent) / 100;
                break;
            // No amount may fall below 1, so with single ingredients the step would save nothing.
            // This case must stay above the general one to be reached.
            case RecipeUpgradeType.CraftCost when recipe.Ingredients.TrueForAll(x => x.Value == 1):
                row.ReportError("Its mastery saves ingredients, but the recipe needs only one of each.");
                break;
            case RecipeUpgradeType.CraftCost:
                // Rounding down favours the player: 5 less 10 percent is 4, and 2 becomes 1.
                recipe.Ingredients.ForEach(x => x.Value = Math.Max(1, x.Value * (100 - percent) / 100));
                break;
            case RecipeUpgradeType.SellCost:
                skill.PriceBonus += percent;
                break;
            case RecipeUpgradeType.DoubleCraftChance:
                skill.DoubleChance += percent;
                break;
            case RecipeUpgradeType.RarityChance:
                skill.RarityChance += percent;
                break;
            case RecipeUpgradeType.ResultCount:
                // The extra piece is added before the batch multiplies: 1 piece with a batch of 5
                // becomes 2, then 10, and the text shows "+9". The old count has to be kept for
                // that.
                long countBefore = recipe.Result[0].Value;
                recipe.Result[0].Value++;
                MultiplyBatch(recipe, step.GetInt("batch", 1));
                upgrade.UpgradeValue = $"+{recipe.Result[0].Value - countBefore}";
                break;
            case RecipeUpgradeType.NewRecipe:
                upgrade.NewRecipeId = row.GetReference("leads to", "recipes");
                if (upgrade.NewRecipeId == null)
                    row.ReportError("Its mastery unlocks a new recipe. Write its id in the column \"leads to\".");
                break;
            // Looks up from the current result, so two such steps raise it by two rarities. Level
            // needs no change, because the rarities of an item share it.
            case RecipeUpgradeType.GuaranteedRarity when game.Config.FindNextRarity(recipe.Result[0].Id) is { } better:
                upgrade.NewItem = ToAmount(better);
                recipe.Result[0].Id = better.ID;
                recipe.Rarity = better.Rarity;
                break;
            case RecipeUpgradeType.GuaranteedRarity:
                row.ReportError("Its mastery raises the rarity, but there is no higher rarity.");
                break;
        }
    }

    /// <summary>Makes one craft do the work of several, with the ingredients and the time for all of them.</summary>
    static void MultiplyBatch(CraftRecipeDto recipe, int batch)
    {
        // Result, ingredients, work and experience grow by the same factor, which keeps their
        // proportions. A batch of 1 changes nothing.
        recipe.Result[0].Value *= batch;
        recipe.Ingredients.ForEach(part => part.Value *= batch);
        recipe.ProgressNeed *= batch;
        recipe.ExpPerCraft *= batch;
    }

    static ShortItemDto ToAmount(ItemArtifactDTO item, long count = 1) => ItemType.ITEM.Of(item.ID, count);
}
