namespace Korvo.LocalServer;

/// <summary>
/// All that is known of a battle before it begins. With the players' commands it decides everything that happens.
/// </summary>
/// <param name="Parties">Team one, and team two if a player leads it.</param>
public sealed record BattlePlan(
    string Id,
    BattleType Type,
    string? MissionId,
    string Scene,
    List<Round> Rounds,
    List<Party> Parties,
    int Seed
);
