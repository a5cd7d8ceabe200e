namespace Korvo.Settings.Content;

/// <summary>Selects the reminders by the duration of the premium account.</summary>
public sealed class PremiumPromoCheckpointsGroupsConfig
{
    public List<PremiumPromoCheckpointsGroupConfig> Checkpoints = [];
    public List<PremiumPromoCheckpointsGroupConfig> SuperPremiumCheckpoints = [];

    public List<string> ReturnCheckpointsByDuration(int duration) => FindByDuration(Checkpoints, duration);

    public List<string> ReturnSuperPremiumCheckpointsByDuration(int duration) =>
        FindByDuration(SuperPremiumCheckpoints, duration);

    static List<string> FindByDuration(List<PremiumPromoCheckpointsGroupConfig> groups, int duration) =>
        groups.Find(x => x.MinDuration < duration && (x.MaxDuration == 0 || x.MaxDuration >= duration))?.Checkpoints;
}

/// <summary>The reminders for a range of durations, in hours. A maximum of 0 means no limit.</summary>
public sealed class PremiumPromoCheckpointsGroupConfig : ConfigEntry
{
    public string GroupId;
    public List<string> Checkpoints = [];
    public int MinDuration;
    public int MaxDuration;
}
