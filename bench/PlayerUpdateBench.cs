namespace Korvo.Bench;

using Korvo.App;
using Korvo.ContentBuilder.Tables;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>
/// Measures how long the main thread takes to apply the full state of a late-game player. The game does this at each
/// login and after large changes.
/// </summary>
static class PlayerUpdateBench
{
    public static void Run()
    {
        using var game = new Game();
        // An update that fails halfway would look fast.
        Faults.Reported += (error, during) => throw new InvalidOperationException(during, error);
        var tables = TablesStep.BuildTables(ContentBuilder.Program.FindContentFolder()).Game;
        string state = Json.Write(LatePlayer.CreatePlayerRecord(tables));
        var config = Json.Read<DynamicConfig>(Json.Write(tables.Config));

        // Parsed in advance, because the game does this on another thread. Each record can be used only once, and each
        // action runs 40 times, including the warm-up.
        var newcomers = new Queue<Player>(Enumerable.Range(0, 50).Select(_ => CreatePlayer(tables)));
        var records = new Queue<PlayerDTO>(Enumerable.Range(0, 100).Select(_ => Json.Read<PlayerDTO>(state)));
        var player = newcomers.Dequeue();
        Measure.Compare(
            32,
            ("the first update of a session", () => newcomers.Dequeue().FromDto(config, records.Dequeue())),
            ("each later update", () => player.FromDto(config, records.Dequeue()))
        );
        Console.WriteLine(
            $"  {player.ArtifactsStorage.AllItems.Count} kinds of items in the inventory, "
                + $"{player.ArtifactsStorage.EquippedItems.Count} equipped by {player.UnitStorage.BattleUnits.Count} heroes"
        );
    }

    /// <summary>Creates a player in a new client, which has the configuration but no player state yet.</summary>
    public static Player CreatePlayer(GameTables tables)
    {
        Game.GlobalContainer = new Container();
        Game.GlobalContainer.Install<CommonGameInstaller>();
        Game.GlobalContainer.Install<CommonInstaller>();
        Game.GlobalContainer.Install<InitialResourcesInstaller>();
        Game.GlobalContainer.Resolve<SpecialReactiveProperty<ClientConfigs>>().Value = Json.Read<ClientConfigs>(
            Json.Write(tables.Client)
        );
        Game.GlobalContainer.Resolve<SpecialReactiveProperty<Settings.UISettings>>().Value = new()
        {
            GearScoreSettings = { LevelMultiplier = 1, RarityMultiplier = 1 }, // any weights will do
        };
        Game.GlobalContainer.Resolve<SpecialReactiveProperty<ModelSettings>>().Value = BuiltContent.ModelParts;
        Game.GlobalContainer.Resolve<DynamicConfig>().UpdateConfig(Json.Read<DynamicConfig>(Json.Write(tables.Config)));
        return Game.GlobalContainer.Resolve<Player>();
    }
}
