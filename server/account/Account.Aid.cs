namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal AidBalance Aid => Get<AidBalance>();
}

/// <summary>The honour that the player has earned by helping his clan, and his credits for requests.</summary>
sealed class AidBalance
{
    public long Honour;

    /// <summary>The credits that the player has spent on <see cref="Day"/>.</summary>
    public long Spent;

    /// <summary>The last day on which the player has spent credits, as days since 1970.</summary>
    public long Day;
}
