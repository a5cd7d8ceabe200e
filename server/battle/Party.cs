namespace Korvo.LocalServer;

/// <summary>A player, and the heroes from whom he chooses.</summary>
/// <param name="Limit">How many of them may fight at a time.</param>
public sealed record Party(int Player, List<Fighter> Heroes, int Limit, string Avatar = "", string Frame = "")
{
    /// <summary>What the other player calls him.</summary>
    public string Name { get; init; } = "";
    public List<Spell> Spells { get; init; } = [];

    /// <summary>The emblem of his clan: shape, sign and the colours of both. Empty without one.</summary>
    public int[] Emblem { get; init; } = [];
}
