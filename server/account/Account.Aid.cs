namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal AidPurse Aid => Get<AidPurse>();
}

/// <summary>The player's balance in the aid of his clan: the honour for giving, and the credits for requests.</summary>
sealed class AidPurse
{
    public long Honour;

    /// <summary>The credits that the player has spent on <see cref="Day"/>.</summary>
    public long Spent;

    /// <summary>The last day on which the player has spent credits, as days since 1970.</summary>
    public long Day;
}
