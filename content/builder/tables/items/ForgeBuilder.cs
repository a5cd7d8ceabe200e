/*
 * Prepares the forging game: pieces and their sounds, the heat and strength settings of each
 * forged item, and the stages with their steps. Build adds the client rows first and then works
 * out which craft recipes can be forged by hand, which it stores in game.Server.ForgedRecipes.
 * That search reads the recipes and artifacts in the config, so both must be complete before Build
 * runs. Items, stages and steps are linked by names in the tables, and Build and its helpers
 * report names that lead nowhere.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Builds the items that players can forge by hand, their materials, and the explanations of each stage.
/// </summary>
static class ForgeBuilder
{
    /// <summary>Hits and air do not cool metal below this temperature. The thermometer begins there.</summary>
    const int MinTemperature = 200;

    /// <summary>Below this temperature, the game treats the metal as not yet fused.</summary>
    const int MinFusedTemperature = 180;

    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["forge-materials"])
        {
            // An empty cell gets its own message because it can say where the names of the
            // templates are found.
            string piece = row.GetText("piece");
            if (piece == null)
                row.ReportError("The column \"piece\" is empty. Write the name of a template in content/scenes/forge.");
            game.AddClientRow(
                "MiniGameItemsConfig",
                "Items",
                new
                {
                    BaseId = row.Id,
                    Prefab = row.RequireContent(piece, "scenes/forge"),
                    SoundEvents = CreateSounds(row),
                }
            );
        }
        foreach (var row in tables["forge-works"])
            AddForgedItem(row, game);
        foreach (var row in tables["forge-sounds"])
            game.AddClientRow(
                "MiniGameItemsConfig",
                "DefaultSounds",
                new { Type = row.Id, SoundEvent = row.GetSound("sound") }
            );
        game.SetClientValue("AudioConfig", "CityBanks", new[] { "Forge" });
        AddStages(tables, game);

        var things = tables["forge-works"].Select(row => row.Id).ToHashSet();
        // Forged items count as pieces too, so one forged item can be an ingredient of another.
        HashSet<string> pieces = [.. things, .. tables["forge-materials"].Select(row => row.Id)];
        // A recipe can be forged if it makes an item, its id is that of its template, its first
        // result is in forge-works, and every ingredient is a forged item or a forge material. One
        // foreign ingredient rules it out. The recipe must have a result, since Result[0] is read
        // without a check.
        game.Server.ForgedRecipes =
        [
            .. game
                .Config.CraftRecipes.Where(recipe =>
                    recipe.RecipeType == RecipeTypes.ItemRecipe
                    && recipe.Id == recipe.TemplateId
                    && things.Contains(GetBaseItemId(recipe.Result[0].Id))
                    && recipe.Ingredients.TrueForAll(x => pieces.Contains(GetBaseItemId(x.Id)))
                )
                .Select(recipe => recipe.TemplateId),
        ];
        // The set holds template ids but is searched by recipe id. That works because the filter
        // above only lets through recipes where the two are equal.
        var forged = game.Config.CraftRecipes.FindAll(recipe => game.Server.ForgedRecipes.Contains(recipe.Id));
        // Each forged item needs at least one recipe that passed the filter; otherwise players
        // could never forge it.
        foreach (var row in tables["forge-works"])
            if (!forged.Exists(recipe => GetBaseItemId(recipe.Result[0].Id) == row.Id))
                row.ReportError("No recipe makes it only from items in forge-materials.txt and forge-works.txt.");

        // Gear variants are reduced to their base id, which is what the forge tables use. An id
        // that belongs to no artifact, such as that of a material, is returned unchanged.
        string GetBaseItemId(string id) => game.Config.ItemArtifacts.Find(item => item.ID == id)?.BID ?? id;
    }

    static void AddForgedItem(SourceRow row, GameTables game)
    {
        // The row id is a base id, so it is compared with BID; one row covers all variants of the
        // item.
        if (game.Config.ItemArtifacts.Find(item => item.BID == row.Id) == null)
            row.ReportError($"There is no gear \"{row.Id}\".");
        // The limit applies to the cell itself, before "force" is multiplied in. An empty cell
        // counts as 0.05 and passes.
        if (row.GetFloat("work", 0.05f) >= 0.055f)
            row.ReportError(
                "The number in the column \"work\" is too high: no temperature would be green on the thermometer."
            );
        game.Server.ForgedRarities[row.Id] = row.GetEnum<Rarity>("best");
        int cools = row.GetInt("cools", 15);
        // The limit is 200 - 180 = 20. A strike at the lowest heat of 200 with "cools" 20 leaves
        // 180, which still counts as fused; with 21 it would leave 179.
        if (cools > MinTemperature - MinFusedTemperature)
            row.ReportError(
                "The number in the column \"cools\" is too high: one strike could make the metal too cold to forge."
            );
        // This is also the base for the default of "useless", which is three times as much: 300 if
        // both cells are empty, and 150 for a leeway of 50.
        int leeway = row.GetInt("leeway", 100);
        // Force scales progress and rarity alike. With force 2 and "work" 0.05, a progress index
        // of 0.1 and a rarity index of 0.2 result.
        float force = row.GetFloat("force", 1);
        // The only entry in StatesByCraftProgress starts at 0, so one series of stages serves the
        // whole work. Its name must be one of the series that AddStages writes.
        game.AddClientRow(
            "MiniGameItemsConfig",
            "MainItems",
            new
            {
                BaseId = row.Id,
                Prefab = ForgeStep.GetPieceName(row.Id),
                SoundEvents = Array.Empty<object>(),
                StatesByCraftProgress = new[]
                {
                    new { ProgressBorderValue = 0, StatesTemplate = row.GetText("stages") },
                },
                PerfectHeatDegreeValue = row.GetInt("best heat", 900),
                HeatRarityChangeDegreeValue = leeway,
                HeatProgressChangeDegreeValue = row.GetInt("useless", 3 * leeway),
                PersonalProgressIndex = force * row.GetFloat("work", 0.05f),
                PersonalRarityIndex = force * 0.1f,
                HitCoolingDegreeValue = cools,
                LowestHeatBorderValue = MinTemperature,
                HitPointFailHitValue = row.GetFloat("beside", 1),
            }
        );
    }

    /// <summary>Parses sounds such as "AnvilPut:wood-put", for materials that do not sound like metal.</summary>
    static IEnumerable<object> CreateSounds(SourceRow row) =>
        row.GetWords("sounds")
            .Select(word => word.Split(':'))
            .Select(pair => new { Type = pair[0], SoundEvent = pair[^1] })
            .ToList();

    static void AddStages(SourceTables tables, GameTables game)
    {
        // The group of a step is the id of its stage. A stage without steps is no error here: the
        // lookup returns an empty sequence and StatePart becomes an empty list.
        var steps = tables["forge-steps"].ToLookup(row => row.Group);
        foreach (var stage in tables["forge-stages"])
            game.AddClientRow(
                "MiniGameStatesConfigConfig",
                "States",
                new
                {
                    StateId = stage.Id,
                    StateNameKey = stage.RequireText($"forge.{stage.Id}.name"),
                    HitDescriptionKey = stage.RequireText($"forge.{stage.Id}.advice"),
                    IsNeedUseHint = true,
                    IsUseTemperatureBar = stage.GetBool("thermometer"),
                }
            );
        // A stage lists in its "in" column all series it belongs to, and each series becomes one
        // template. If the first stage is in "blade axe" and the second in "axe", then blade has
        // only the first and axe has both, in the order of the table.
        foreach (string series in tables["forge-stages"].SelectMany(stage => stage.GetWords("in")).Distinct())
            game.AddClientRow(
                "MiniGameStatesTemplateConfig",
                "_templates",
                new
                {
                    TemplateId = series,
                    States = tables["forge-stages"]
                        .Where(stage => stage.GetWords("in").Contains(series))
                        .Select(stage => new
                        {
                            State = stage.Id,
                            StatePart = steps[stage.Id].Select(CreateStep).ToList(),
                        })
                        .ToList(),
                }
            );
        // Only this check connects the two tables: the "stages" cell of a forged item has to be
        // one of the words in the "in" column of some stage.
        foreach (var row in tables["forge-works"])
            if (!tables["forge-stages"].Exists(stage => stage.GetWords("in").Contains(row.GetText("stages"))))
                row.ReportError($"There are no stages for \"{row.GetText("stages")}\" in forge-stages.txt.");
    }

    /// <summary>
    /// A word such as "hilt&gt;anvil" gives the piece hilt and the place anvil. Without the sign,
    /// the first and last part are the same, so the word serves as both piece and place.
    /// </summary>
    static object CreateStep(SourceRow step) =>
        new
        {
            StateDescriptionKey = step.RequireText($"forge.step.{step.Id}"),
            PlaceToGlow = step.GetText("place", "None"),
            IsUseHint = step.GetBool("advice"),
            ResourceGlowInstructions = step.GetWords("pieces")
                .Select(word => word.Split('>'))
                .Select(way => new { ItemType = way[0], PlaceToDrop = way[^1] }),
        };
}
