namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>How often each recipe has been begun by hand and finished or given up.</summary>
    public Dictionary<string, int> ForgeRuns => Get<Dictionary<string, int>>();
}
