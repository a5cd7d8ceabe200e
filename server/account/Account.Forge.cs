namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>How often each recipe has been begun by hand and finished or given up.</summary>
    public Dictionary<string, int> ForgeRuns => Get<Dictionary<string, int>>();

    public Smith Smith => Get<Smith>();
}

/// <summary>The player at the forge.</summary>
public sealed class Smith
{
    /// <summary>The second at which his last piece can have been ready.</summary>
    public long BusyUntil;
}
