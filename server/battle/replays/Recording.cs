namespace Korvo.LocalServer;

using System.IO.Compression;
using System.Text;
using Newtonsoft.Json;

/// <summary>
/// A recorded battle. It contains only the plan and the players' commands. The simulation creates the same battle from
/// them, as long as its code and its tables are unchanged.
/// </summary>
sealed class Recording
{
    public required string Id;

    /// <summary>Another version of the simulation would create another battle.</summary>
    [JsonProperty("Rules")]
    public required string SimulationVersion;

    /// <summary>When the battle ended or its player left it, in Unix milliseconds.</summary>
    [JsonProperty("Milliseconds")]
    public long EndTime;

    /// <summary>How many steps of the battle are recorded.</summary>
    public int Steps;

    /// <summary>The player's side.</summary>
    [JsonProperty("Side")]
    public int SideIndex;

    public bool IsWon;

    /// <summary>A compressed <see cref="ReplayData"/>.</summary>
    public required string Packed;

    static string GetSimulationVersion(GameContent content) =>
        $"{content.TablesHash}-{typeof(Battle).Module.ModuleVersionId:n}";

    /// <summary>Whether the simulation still creates the same battle. Check this before playing.</summary>
    public bool CanPlay(GameContent content) => SimulationVersion == GetSimulationVersion(content);

    public static Recording Create(Turn turn, Battle battle, Side side) =>
        new()
        {
            Id = battle.Plan.Id,
            SimulationVersion = GetSimulationVersion(turn.Content),
            EndTime = turn.Now.ToUnixTimeMilliseconds(),
            Steps = battle.StepId,
            SideIndex = battle.Sides.IndexOf(side),
            IsWon = battle.IsWonBy(side),
            Packed = Compress(battle),
        };

    /// <summary>Simulates a complete battle again, and returns it after each step.</summary>
    public IEnumerable<Battle> Replay(GameContent content)
    {
        var (battle, commands) = CreateBattle(content);
        while (battle.Status != BattleStatus.End)
        {
            ExecuteDueCommands(battle, commands);
            battle.Step();
            yield return battle;
        }
    }

    /// <summary>
    /// Simulates the battle up to the moment when the player left it. A debug battle continues as a normal one.
    /// </summary>
    public Battle Resume(GameContent content)
    {
        var (battle, commands) = CreateBattle(content);
        while (battle.StepId < Steps)
        {
            ExecuteDueCommands(battle, commands);
            battle.Step();
        }
        ExecuteDueCommands(battle, commands); // Those that the players have given since the last step.
        return battle;
    }

    (Battle Battle, Queue<BattleCommand> Commands) CreateBattle(GameContent content)
    {
        var (plan, commands) = Decompress();
        return (new(plan, content.Tables.Battle), new(commands));
    }

    static void ExecuteDueCommands(Battle battle, Queue<BattleCommand> commands)
    {
        while (commands.TryPeek(out var command) && command.Step == battle.StepId)
            commands.Dequeue().Execute(battle);
    }

    static string Compress(Battle battle)
    {
        var zipped = new MemoryStream();
        var data = new ReplayData(battle.Plan, battle.Commands);
        using (var zip = new GZipStream(zipped, CompressionLevel.Fastest))
            zip.Write(Encoding.UTF8.GetBytes(Json.Write(data)));
        return Convert.ToBase64String(zipped.ToArray());
    }

    ReplayData Decompress()
    {
        using var zip = new GZipStream(new MemoryStream(Convert.FromBase64String(Packed)), CompressionMode.Decompress);
        return Json.Read<ReplayData>(new StreamReader(zip));
    }

    /// <summary>Everything that determines the course of a battle.</summary>
    sealed record ReplayData(BattlePlan Plan, List<BattleCommand> Commands);
}
