namespace Korvo.LocalServer;

/// <summary>A player who takes part in a battle, and the heroes that he can choose from.</summary>
/// <param name="Limit">How many of the heroes may fight at the same time.</param>
public sealed record Party(int Player, List<Fighter> Heroes, int Limit, string Avatar = "", string Frame = "")
{
    /// <summary>The name that the opponent sees.</summary>
    public string Name { get; init; } = "";
    public List<Spell> Spells { get; init; } = [];

    /// <summary>The emblem of the player's clan: shape, sign and the colours of both. Empty without a clan.</summary>
    public int[] Emblem { get; init; } = [];
}
