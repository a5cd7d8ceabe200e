/*
 * Builds the crafting recipes of the config from the tables of recipes, mastery and merges. For a
 * recipe with n mastery steps, Build makes n + 1 records: each starts afresh from Craft, Improve
 * applies the steps already reached, and Step describes the one to come. Merges become one record
 * each. Craft and Merge both fill the common fields through Recipe. Item artifacts, icons and the
 * hour price must be in the game tables beforehand.
 */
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
        var series = tables["mastery"].ToLookup(x => x.Group);
        foreach (var row in tables["recipes"])
        {
            // An unknown name is reported, then yields no steps, so the recipe still gets its
            // single plain record.
            if (row.Text("mastery") is { } name && !series.Contains(name)) row.Complain($"mastery.txt has no group \"{name}\".");
            var steps = series[row.Text("mastery", "")].ToList();
            // Runs once more than there are steps, because the unimproved recipe is a record too.
            for (var i = 0; i <= steps.Count; i++)
            {
                // A new object in each round is essential: Improve changes the recipe and its
                // ingredients in place, and a shared one would pile up the benefits.
                var recipe = Craft(row, game);
                foreach (var step in steps.Take(i)) Improve(recipe, step, game);
                // With two steps, "sword" is followed by "sword_2" and "sword_3". TemplateId keeps
                // the row's id and so ties them together.
                if (i > 0) recipe.Id += $"_{i + 1}";
                // Comes after Improve, since Step looks for the rarity above the one reached so
                // far. The last record has no step left and gets no UpgradeData.
                if (i < steps.Count) recipe.UpgradeData = Step(steps, i, row, recipe, game);
                game.Config.CraftRecipes.Add(recipe);
            }
        }
        foreach (var row in tables["merges"]) game.Config.CraftRecipes.Add(Merge(row, game));
    }

    static CraftRecipeDto Craft(Row row, GameTables game)
    {
        // Only the first entry of "makes" counts. If no artifact matches it, it is itself the
        // result, and Recipe falls back to level 1 and common.
        var made = row.Amounts("makes").FirstOrDefault() ?? new();
        var item = game.Config.ItemArtifacts.Find(x => x.BID == made.Id);
        var recipe = Recipe(row, RecipeTypes.ItemRecipe, made.Id, item, game);
        recipe.Ingredients = row.AmountsWithRarity("takes");
        recipe.Result = [item == null ? made : Item(item, made.Value)];
        return recipe;
    }

    static CraftRecipeDto Merge(Row row, GameTables game)
    {
        var name = row.Reference("item", Items.Tables);
        var item = game.Config.ItemArtifacts.Find(x => x.BID == name && x.Rarity == row.One<Rarity>("to"));
        // A merge turns copies of one rarity into a piece of the rarity in "to", so both must
        // exist. Otherwise the recipe is returned without the ingredients and result set below.
        var copy = game.Config.GetArtifactWithLowerRarity(name, row.One<Rarity>("to"));
        var recipe = Recipe(row, RecipeTypes.Merge, name, item, game);
        recipe.ChanceMerge = row.Number("chance");
        if (item == null || copy == null) row.Complain($"{name} does not exist as {row.Text("to")} and one rarity below.");
        else
        {
            recipe.Ingredients = [new() { Type = ItemType.ITEM, Id = copy.ID, Value = row.Number("copies") }];
            recipe.Result = [Item(item)];
        }
        return recipe;
    }

    /// <summary>
    /// Experience is a tenth of the work, rounded down but at least 1: 45 gives 4, and 5 gives 1.
    /// It comes from the row, so shorter craft times from mastery leave it unchanged.
    /// </summary>
    static CraftRecipeDto Recipe(Row row, RecipeTypes type, string thing, ItemArtifactDTO item, GameTables game) => new()
    {
        Id = row.Id,
        TemplateId = row.Id,
        RecipeType = type,
        HouseType = row.Group,
        Types = row.Reference("tab", "tabs"),
        Name = row.Key(thing + ".name"),
        Description = row.Key(thing + ".text"),
        Icon = game.Icons.GetValueOrDefault(thing ?? ""),
        Level = item?.Level ?? 1,
        Rarity = item?.Rarity ?? Rarity.Common,
        UsageRequirements = row.Amounts("needs"),
        ProgressNeed = row.Number("work"),
        ExpPerCraft = Math.Max(1, row.Number("work") / 10),
        SpeedUpCost = game.HourOfWork,
    };

    /// <summary>The next step of mastery, as the workshop announces it.</summary>
    static RecipeUpgradeDto Step(List<Row> steps, int index, Row row, CraftRecipeDto recipe, GameTables game)
    {
        var step = steps[index];
        // Progress counts on across steps: with 10, 20 and 30 crafts, the third runs from 30 to
        // 60.
        var (type, crafts) = (step.One<RecipeUpgradeType>("brings"), steps.Take(index).Sum(x => x.Number("crafts")));
        var upgrade = new RecipeUpgradeDto
        {
            Type = type, Order = index + 1, MinProgress = crafts, MaxProgress = crafts + step.Number("crafts"),
            MainIcon = step.Text("icon"), SmallIcon = step.Text("icon"), DescriptionKey = step.Key("mastery." + type),
            UpgradeValue = step.Text("percent") is { } percent ? percent + "%" : "",
        };
        if (type == RecipeUpgradeType.NewRecipe)
        {
            // The new recipe is named in the recipe's row, not in the step, because several
            // recipes can use the same mastery group.
            upgrade.NewRecipeId = row.Reference("leads to", "recipes");
            if (upgrade.NewRecipeId == null) row.Complain("Its mastery opens a new recipe; the column \"leads to\" should name it.");
        }
        if (type == RecipeUpgradeType.GuaranteedRarity)
        {
            if (Better(recipe, game) is { } better) upgrade.NewItem = Item(better);
            else row.Complain("Its mastery makes the next rarity, but there is none.");
        }
        return upgrade;
    }

    /// <summary>Gives a recipe what a step of its mastery has brought.</summary>
    static void Improve(CraftRecipeDto recipe, Row step, GameTables game)
    {
        // Reductions compound: two steps of 20 percent take 100 to 80 and then 64. Multiply before
        // dividing, as rest / 100 alone is 0 in whole numbers for any rest below 100.
        var rest = 100 - step.Number("percent");
        switch (step.One<RecipeUpgradeType>("brings"))
        {
            case RecipeUpgradeType.CraftTime:
                recipe.ProgressNeed = recipe.ProgressNeed * rest / 100;
                break;
            case RecipeUpgradeType.CraftCost:
                // An ingredient never drops below 1, so no reduction makes it free.
                foreach (var ingredient in recipe.Ingredients) ingredient.Value = Math.Max(1, ingredient.Value * rest / 100);
                break;
            // Without a better rarity the recipe stays as it is; Step reports that case.
            case RecipeUpgradeType.GuaranteedRarity when Better(recipe, game) is { } better:
                (recipe.Result, recipe.Rarity) = ([Item(better)], better.Rarity);
                break;
        }
    }

    /// <summary>
    /// Finds the result's artifact, then the one with the same BID one rarity up. Returns null if
    /// the result is no artifact or has nothing above it. Needs a filled Result, which Craft
    /// provides.
    /// </summary>
    static ItemArtifactDTO Better(CraftRecipeDto recipe, GameTables game) =>
        game.Config.ItemArtifacts.Find(x => x.ID == recipe.Result[0].Id) is { } item
            ? game.Config.ItemArtifacts.Find(x => x.BID == item.BID && x.Rarity == item.Rarity + 1) : null;

    static ShortItemDto Item(ItemArtifactDTO item, long count = 1) => new() { Type = ItemType.ITEM, Id = item.ID, Value = count };
}
