namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal AidPurse Aid => Get<AidPurse>();
}

/// <summary>What a player has earned by giving to his clan, and the credits that he has spent on asking.</summary>
sealed class AidPurse
{
    public long Honour;

    /// <summary>The credits that he has spent.</summary>
    public long Spent;

    /// <summary>The day on which he spent them, counted from 1970.</summary>
    public long Day;
}
