/*
 * Turns the forge tables into client settings for the hand-forging minigame and into the server's
 * list of forged recipes. Build shows the materials, has AddWork check and show the forgeable
 * things, and has AddStages write the stages with their steps. It then picks matching recipes from
 * the shared configuration, so the gear and the crafting recipes must already be there when it
 * runs. Problems are reported through Complain on the row concerned.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Builds the items that players can forge by hand, their materials, and the explanations of each stage.
/// </summary>
static class ForgeTables
{
    /// <summary>Hits and air do not cool metal below this temperature. The thermometer begins there.</summary>
    const int Coldest = 200;

    /// <summary>Below this temperature, the game treats the metal as not yet fused.</summary>
    const int TooColdToForge = 180;

    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["forge-materials"])
        {
            string piece = row.Text("piece");
            if (piece == null)
                row.Complain("It has no piece. Name a template in content/scenes/forge.");
            // Sounds takes the first and last part of a word, so "AnvilPut:wood-put" gives the
            // type AnvilPut and the event wood-put, while a word without a colon serves as both.
            game.Show(
                "MiniGameItemsConfig",
                "Items",
                new
                {
                    BaseId = row.Id,
                    Prefab = row.Made(piece, "scenes/forge"),
                    SoundEvents = Sounds(row),
                }
            );
        }
        foreach (var row in tables["forge-works"])
            AddWork(row, game);
        foreach (var row in tables["forge-sounds"])
            game.Show("MiniGameItemsConfig", "DefaultSounds", new { Type = row.Id, SoundEvent = row.Sound("sound") });
        game.Set("AudioConfig", "CityBanks", new[] { "Forge" });
        AddStages(tables, game);

        var things = tables["forge-works"].Select(row => row.Id).ToHashSet();
        // Forgeable things count as pieces too, so one forged thing may be an ingredient of
        // another.
        HashSet<string> pieces = [.. things, .. tables["forge-materials"].Select(row => row.Id)];
        // A recipe is kept if it makes an item, is its own template, has a forgeable thing as its
        // first result and needs nothing that lacks a piece. A recipe with an empty list of
        // ingredients passes the last test.
        game.Server.ForgedRecipes =
        [
            .. game
                .Config.CraftRecipes.Where(recipe =>
                    recipe.RecipeType == RecipeTypes.ItemRecipe
                    && recipe.Id == recipe.TemplateId
                    && things.Contains(BaseOf(recipe.Result[0].Id))
                    && recipe.Ingredients.TrueForAll(x => pieces.Contains(BaseOf(x.Id)))
                )
                .Select(recipe => recipe.TemplateId),
        ];
        var forged = game.Config.CraftRecipes.FindAll(recipe => game.Server.ForgedRecipes.Contains(recipe.Id));
        foreach (var row in tables["forge-works"])
            if (!forged.Exists(recipe => BaseOf(recipe.Result[0].Id) == row.Id))
                row.Complain(
                    "No recipe makes it of things that have a piece in forge-materials.txt or forge-works.txt."
                );

        // The forge tables name gear by its base id, while recipes name one rarity of it. Ids that
        // belong to no gear, such as those of materials, come back unchanged.
        string BaseOf(string id) => game.Config.ItemArtifacts.Find(item => item.ID == id)?.BID ?? id;
    }

    static void AddWork(Row row, GameTables game)
    {
        if (game.Config.ItemArtifacts.Find(item => item.BID == row.Id) == null)
            row.Complain($"No piece of equipment is called \"{row.Id}\".");
        if (row.Decimal("work", 0.05f) >= 0.055f)
            row.Complain("One strike does so much that no heat would be green on the thermometer.");
        game.Server.ForgedRarities[row.Id] = row.One<Rarity>("best");
        int cools = row.Number("cools", 15);
        // At 200 degrees, a strike that cools by 20 leaves 180, which can still be forged, but 21
        // would leave 179. The default of 15 passes.
        if (cools > Coldest - TooColdToForge)
            row.Complain("A strike could make the metal too cold to be forged.");
        // The leeway also sets the default of "useless": 100 gives 300 unless the row has its own
        // number.
        int leeway = row.Number("leeway", 100);
        // Force scales progress and rarity together: force 2 with work 0.05 gives the indexes 0.1
        // and 0.2.
        float force = row.Decimal("force", 1);
        // The single state entry begins at progress 0, so one series of stages covers the whole
        // work. Its name must be a series that AddStages writes.
        game.Show(
            "MiniGameItemsConfig",
            "MainItems",
            new
            {
                BaseId = row.Id,
                Prefab = ForgeStep.PieceOf(row.Id),
                SoundEvents = Array.Empty<object>(),
                StatesByCraftProgress = new[] { new { ProgressBorderValue = 0, StatesTemplate = row.Text("stages") } },
                PerfectHeatDegreeValue = row.Number("best heat", 900),
                HeatRarityChangeDegreeValue = leeway,
                HeatProgressChangeDegreeValue = row.Number("useless", 3 * leeway),
                PersonalProgressIndex = force * row.Decimal("work", 0.05f),
                PersonalRarityIndex = force * 0.1f,
                HitCoolingDegreeValue = cools,
                LowestHeatBorderValue = Coldest,
                HitPointFailHitValue = row.Decimal("beside", 1),
            }
        );
    }

    /// <summary>Parses sounds such as "AnvilPut:wood-put", for materials that do not sound like metal.</summary>
    static IEnumerable<object> Sounds(Row row) =>
        row.Words("sounds")
            .Select(word => word.Split(':'))
            .Select(pair => new { Type = pair[0], SoundEvent = pair[^1] })
            .ToList();

    static void AddStages(TableFolder tables, GameTables game)
    {
        // Steps are grouped by the id of their stage. A lookup returns an empty sequence for an
        // unknown key, so a stage without steps gets an empty list instead of an exception.
        var steps = tables["forge-steps"].ToLookup(row => row.Group);
        foreach (var stage in tables["forge-stages"])
            game.Show(
                "MiniGameStatesConfigConfig",
                "States",
                new
                {
                    StateId = stage.Id,
                    StateNameKey = stage.Key($"forge.{stage.Id}.name"),
                    HitDescriptionKey = stage.Key($"forge.{stage.Id}.advice"),
                    IsNeedUseHint = true,
                    IsUseTemperatureBar = stage.Yes("thermometer"),
                }
            );
        // The series exist only as words in the "in" column. A stage that names two series is
        // written into both, and the stages of a series keep the order of their table.
        foreach (string series in tables["forge-stages"].SelectMany(stage => stage.Words("in")).Distinct())
            game.Show(
                "MiniGameStatesTemplateConfig",
                "_templates",
                new
                {
                    TemplateId = series,
                    States = tables["forge-stages"]
                        .Where(stage => stage.Words("in").Contains(series))
                        .Select(stage => new { State = stage.Id, StatePart = steps[stage.Id].Select(Step).ToList() })
                        .ToList(),
                }
            );
        foreach (var row in tables["forge-works"])
            if (!tables["forge-stages"].Exists(stage => stage.Words("in").Contains(row.Text("stages"))))
                row.Complain($"forge-stages.txt knows no stages for \"{row.Text("stages")}\".");
    }

    /// <summary>
    /// The word "ore&gt;anvil" gives the item type ore and the drop place anvil. Without "&gt;",
    /// the same word is used for both.
    /// </summary>
    static object Step(Row step) =>
        new
        {
            StateDescriptionKey = step.Key($"forge.step.{step.Id}"),
            PlaceToGlow = step.Text("place", "None"),
            IsUseHint = step.Yes("advice"),
            ResourceGlowInstructions = step.Words("pieces")
                .Select(word => word.Split('>'))
                .Select(way => new { ItemType = way[0], PlaceToDrop = way[^1] }),
        };
}
