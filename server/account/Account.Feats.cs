namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>
    /// How often the player has done each thing that is counted, by the ids of the table "statistics".
    /// </summary>
    public Dictionary<string, long> Counts => Get<Dictionary<string, long>>();

    /// <summary>The achievements whose reward the player has, and the other gifts that are given once.</summary>
    public List<string> GiftsTaken => Get<List<string>>();
}
