namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The player's statistics, by the ids of the table "statistics".</summary>
    public Dictionary<string, long> Counts => Get<Dictionary<string, long>>();

    /// <summary>The ids of achievements whose reward was collected, and of other one-time rewards.</summary>
    public List<string> GiftsTaken => Get<List<string>>();
}
