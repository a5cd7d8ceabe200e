namespace Korvo.LocalServer;

/// <summary>Everything that is fixed before a battle. The rest depends only on the players' commands.</summary>
/// <param name="Parties">The party of team one and, if a player leads it, that of team two.</param>
public sealed record BattlePlan(
    string Id,
    BattleType Type,
    string? MissionId,
    string Scene,
    List<Round> Rounds,
    List<Party> Parties,
    int Seed
);
