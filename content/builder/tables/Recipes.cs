namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Recipes with their mastery, and merges. A recipe that is mastered in steps becomes one record for each step,
/// which already has the benefits of the steps before it.
/// </summary>
static class Recipes
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["recipes"]) AddSteps(row, Recipe(row, game), tables, game);
        foreach (var row in tables["merges"]) game.Config.CraftRecipes.Add(Merge(row, game));
    }

    static CraftRecipeDto Recipe(Row row, GameTables game)
    {
        var result = row.Amounts("makes").FirstOrDefault() ?? new();
        var item = game.Config.ItemArtifacts.Find(x => x.BID == result.Id);
        return new()
        {
            Id = row.Id,
            TemplateId = row.Id,
            Level = item?.Level ?? 1,
            HouseType = row.Group,
            Types = row.Reference("tab", "tabs"),
            Rarity = item?.Rarity ?? Rarity.Common,
            UsageRequirements = row.Amounts("needs"),
            Ingredients = row.AmountsWithRarity("takes"),
            ProgressNeed = row.Number("work"),
            Result = [item == null ? result : new() { Type = ItemType.ITEM, Id = item.ID, Value = result.Value }],
            Name = row.Key(result.Id + ".name"),
            Description = row.Key(result.Id + ".text"),
            RecipeType = RecipeTypes.ItemRecipe,
            SpeedUpCost = game.HourOfWork,
            ExpPerCraft = Math.Max(1, row.Number("work") / 10),
        };
    }

    static void AddSteps(Row row, CraftRecipeDto recipe, TableFolder tables, GameTables game)
    {
        var series = row.Text("mastery");
        var steps = tables["mastery"].Where(x => series != null && x.Group == series).ToList();
        if (series != null && steps.Count == 0) row.Complain($"mastery.txt has no group \"{series}\".");
        var begin = 0;
        for (var i = 0; i < steps.Count; i++)
        {
            var (step, current) = (steps[i], Copy(recipe, i));
            var (type, percent) = (step.One<RecipeUpgradeType>("brings"), step.Number("percent"));
            current.UpgradeData = new()
            {
                Type = type, Order = i + 1, MinProgress = begin, MaxProgress = begin += step.Number("crafts"),
                MainIcon = step.Text("icon"), SmallIcon = step.Text("icon"), DescriptionKey = step.Key("mastery." + type),
                UpgradeValue = percent == 0 ? "" : $"{percent}%",
            };
            game.Config.CraftRecipes.Add(current);

            // What the step brings holds from the next record on.
            recipe = Copy(recipe, i + 1);
            if (type == RecipeUpgradeType.CraftTime) recipe.ProgressNeed = recipe.ProgressNeed * (100 - percent) / 100;
            if (type == RecipeUpgradeType.CraftCost)
                recipe.Ingredients = [.. recipe.Ingredients.Select(x => new ShortItemDtoWithRarity { Type = x.Type, Id = x.Id, MinimalRarity = x.MinimalRarity, Value = Math.Max(1, x.Value * (100 - percent) / 100) })];
            if (type == RecipeUpgradeType.NewRecipe)
            {
                current.UpgradeData.NewRecipeId = row.Reference("leads to", "recipes");
                if (current.UpgradeData.NewRecipeId == null) row.Complain("Its mastery opens a new recipe; the column \"leads to\" should name it.");
            }
            if (type == RecipeUpgradeType.GuaranteedRarity && game.Config.ItemArtifacts.Find(x => x.ID == recipe.Result[0].Id) is { } item)
            {
                var better = game.Config.ItemArtifacts.Find(x => x.BID == item.BID && x.Rarity == item.Rarity + 1);
                if (better == null) row.Complain($"Its mastery makes a better {item.BID}, but there is none.");
                else
                {
                    current.UpgradeData.NewItem = new() { Type = ItemType.ITEM, Id = better.ID, Value = 1 };
                    (recipe.Result, recipe.Rarity) = ([current.UpgradeData.NewItem], better.Rarity);
                }
            }
        }
        game.Config.CraftRecipes.Add(recipe);
    }

    /// <summary>The record for a step: the first has the id of the recipe itself.</summary>
    static CraftRecipeDto Copy(CraftRecipeDto recipe, int step)
    {
        var copy = Protocol.Json.Read<CraftRecipeDto>(Protocol.Json.Write(recipe));
        copy.Id = step == 0 ? recipe.TemplateId : $"{recipe.TemplateId}_{step + 1}";
        return copy;
    }

    static CraftRecipeDto Merge(Row row, GameTables game)
    {
        var rarity = row.One<Rarity>("to");
        var item = row.Reference("item", Items.Tables);
        var result = game.Config.ItemArtifacts.Find(x => x.BID == item && x.Rarity == rarity);
        var copies = game.Config.GetArtifactWithLowerRarity(item, rarity);
        if (result == null || copies == null) row.Complain($"{item} does not exist as {rarity} and one below.");
        return new()
        {
            Id = row.Id,
            TemplateId = row.Id,
            Level = result?.Level ?? 1,
            HouseType = row.Group,
            Types = row.Reference("tab", "tabs"),
            Rarity = rarity,
            UsageRequirements = row.Amounts("needs"),
            Ingredients = [new() { Type = ItemType.ITEM, Id = copies?.ID, Value = row.Number("copies") }],
            ProgressNeed = row.Number("work"),
            Result = [new() { Type = ItemType.ITEM, Id = result?.ID, Value = 1 }],
            Name = row.Key(item + ".name"),
            Description = row.Key(item + ".text"),
            RecipeType = RecipeTypes.Merge,
            SpeedUpCost = game.HourOfWork,
            ExpPerCraft = Math.Max(1, row.Number("work") / 10),
            ChanceMerge = row.Number("chance"),
        };
    }
}
