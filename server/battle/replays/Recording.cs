namespace Korvo.LocalServer;

using System.IO.Compression;
using System.Text;

/// <summary>
/// A battle that can be watched again. Only its plan and the players' commands are kept: the simulator makes the same
/// battle of them, as long as it and its tables are the same.
/// </summary>
sealed class Recording
{
    /// <summary>The id of the battle.</summary>
    public required string Id;

    /// <summary>Which simulator and which tables it was fought with.</summary>
    public required string Rules;

    /// <summary>When it was over, or its player left it.</summary>
    public long Milliseconds;

    /// <summary>How far it had come by then.</summary>
    public int Steps;

    /// <summary>The side that the player was on.</summary>
    public int Side;

    public bool IsWon;

    /// <summary>A <see cref="Course"/>, zipped.</summary>
    public required string Packed;

    public static string RulesOf(GameContent content) =>
        $"{content.RulesHash}-{typeof(Battle).Module.ModuleVersionId:n}";

    public static Recording Of(Turn turn, Battle battle, Side side) =>
        new()
        {
            Id = battle.Plan.Id,
            Rules = RulesOf(turn.Content),
            Milliseconds = turn.Now.ToUnixTimeMilliseconds(),
            Steps = battle.StepId,
            Side = battle.Sides.IndexOf(side),
            IsWon = battle.IsWonBy(side),
            Packed = Pack(battle),
        };

    /// <summary>The battle after each of its steps.</summary>
    public IEnumerable<Battle> Replay(GameContent content)
    {
        var (plan, commands) = Unpack();
        var battle = new Battle(plan, content.Rules.Battle);
        var next = 0;
        while (battle.Status != BattleStatus.End)
        {
            for (; next < commands.Count && commands[next].Step == battle.StepId; next++)
                commands[next].Repeat(battle);
            battle.Step();
            yield return battle;
        }
    }

    /// <summary>The battle as it was left, with all that the player had done until then.</summary>
    public Battle Resume(GameContent content)
    {
        var (plan, commands) = Unpack();
        var battle = new Battle(plan, content.Rules.Battle);
        foreach (var command in commands)
        {
            GoTo(command.Step);
            command.Repeat(battle);
        }
        GoTo(Steps);
        return battle;

        void GoTo(int step)
        {
            while (battle.StepId < step)
                battle.Step();
        }
    }

    static string Pack(Battle battle)
    {
        var zipped = new MemoryStream();
        var course = new Course(battle.Plan, battle.Commands);
        using (var zip = new GZipStream(zipped, CompressionLevel.Fastest))
            zip.Write(Encoding.UTF8.GetBytes(Json.Write(course)));
        return Convert.ToBase64String(zipped.ToArray());
    }

    Course Unpack()
    {
        using var zip = new GZipStream(new MemoryStream(Convert.FromBase64String(Packed)), CompressionMode.Decompress);
        return Json.Read<Course>(new StreamReader(zip));
    }

    /// <summary>All that decides a battle.</summary>
    sealed record Course(BattlePlan Plan, List<BattleCommand> Commands);
}
