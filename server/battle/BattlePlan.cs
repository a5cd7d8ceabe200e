namespace Korvo.LocalServer;

/// <summary>All that is known of a battle before it begins. With the players' commands it decides everything that happens.</summary>
/// <param name="Parties">Team one, and team two if a player leads it.</param>
public sealed record BattlePlan(string Id, BattleType Type, string MissionId, string Scene, List<Round> Rounds, List<Party> Parties, int Seed);

/// <param name="Enemies">Who fights for team two without being led.</param>
/// <param name="Special">A rule that only this round has; may be null.</param>
public sealed record Round(ArenaMap Map, List<Fighter> Enemies, BattleModification Special = null);

/// <summary>A player, and the heroes from whom he chooses.</summary>
/// <param name="Limit">How many of them may fight at a time.</param>
public sealed record Party(int Player, List<Fighter> Heroes, int Limit, string Avatar = null, string Frame = null)
{
    public List<Spell> Spells { get; init; } = [];

    /// <summary>The emblem of his clan: shape, sign and the colours of both. Empty without one.</summary>
    public int[] Emblem { get; init; } = [];
}
