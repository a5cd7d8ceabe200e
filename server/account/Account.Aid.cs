namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal AidBalance Aid => Get<AidBalance>();
}

/// <summary>The player's balance in the aid of his clan: the honour for giving, and the credits for requests.</summary>
sealed class AidBalance
{
    public long Honour;

    /// <summary>The credits that the player has spent on <see cref="Day"/>.</summary>
    public long Spent;

    /// <summary>The last day on which the player has spent credits, as days since 1970.</summary>
    public long Day;
}
