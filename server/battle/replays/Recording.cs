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
    public string Id;

    /// <summary>Which simulator and which tables it was fought with.</summary>
    public string Rules;

    /// <summary>When it was over.</summary>
    public long Milliseconds;

    /// <summary>The side that the player was on.</summary>
    public int Side;

    /// <summary>A <see cref="Course"/>, zipped.</summary>
    public string Packed;

    public static string RulesOf(GameContent content) =>
        $"{content.RulesHash}-{typeof(Battle).Module.ModuleVersionId:n}";

    public static string Pack(Battle battle)
    {
        var zipped = new MemoryStream();
        var course = new Course(battle.Plan, battle.Commands);
        using (var zip = new GZipStream(zipped, CompressionLevel.Fastest))
            zip.Write(Encoding.UTF8.GetBytes(Json.Write(course)));
        return Convert.ToBase64String(zipped.ToArray());
    }

    public Course Unpack()
    {
        using var zip = new GZipStream(new MemoryStream(Convert.FromBase64String(Packed)), CompressionMode.Decompress);
        return Json.Read<Course>(new StreamReader(zip));
    }

    /// <summary>All that decides a battle.</summary>
    public sealed record Course(BattlePlan Plan, List<BattleCommand> Commands);
}
