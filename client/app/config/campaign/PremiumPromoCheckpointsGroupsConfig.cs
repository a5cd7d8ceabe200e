namespace Korvo.Settings.Content;

/// <summary>Which reminders come, by how long the premium account lasts.</summary>
public sealed class PremiumPromoCheckpointsGroupsConfig
{
    public List<PremiumPromoCheckpointsGroupConfig> Checkpoints = [];
    public List<PremiumPromoCheckpointsGroupConfig> SuperPremiumCheckpoints = [];

    public List<string> ReturnCheckpointsByDuration(int duration) => Find(Checkpoints, duration);

    public List<string> ReturnSuperPremiumCheckpointsByDuration(int duration) =>
        Find(SuperPremiumCheckpoints, duration);

    static List<string> Find(List<PremiumPromoCheckpointsGroupConfig> groups, int duration) =>
        groups.Find(x => x.MinDuration < duration && (x.MaxDuration == 0 || x.MaxDuration >= duration))?.Checkpoints;
}

/// <summary>The reminders for one range of durations, in hours; a longest duration of 0 means no end.</summary>
public sealed class PremiumPromoCheckpointsGroupConfig : ConfigEntry
{
    public string GroupId;
    public List<string> Checkpoints = [];
    public int MinDuration;
    public int MaxDuration;
}
