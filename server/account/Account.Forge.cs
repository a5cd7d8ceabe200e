namespace Korvo.LocalServer;

public sealed partial class Account
{
    public Smith Smith => Get<Smith>();
}

/// <summary>The player at the forge, who works on one piece at a time.</summary>
public sealed class Smith
{
    /// <summary>How many pieces he has finished or given up.</summary>
    public int Pieces;

    /// <summary>The second since which he can have been at work on the next one.</summary>
    public long FreeSince;
}
