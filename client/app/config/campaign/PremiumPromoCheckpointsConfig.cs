/*
 * Stores reminders that are looked up by id and that can be sorted by their hours, as each entry
 * defines its own ordering.
 */
namespace Korvo.Settings.Content;

/// <summary>The reminders about the end of a premium account.</summary>
public sealed class PremiumPromoCheckpointsConfig
{
    public List<PremiumPromoCheckpointConfig> Checkpoints = [];

    public bool FindCheckPointById(string id, out PremiumPromoCheckpointConfig config)
    {
        config = Checkpoints.Find(x => x.Id == id);
        return config != null;
    }
}

public sealed class PremiumPromoCheckpointConfig : ConfigEntry, IComparable<PremiumPromoCheckpointConfig>
{
    public string Id;
    public int HoursFromExpiration;
    public string LocalizationKey;
    public string SuperPremimLocalizationKey;

    /// <summary>
    /// Sorts ascending, so an entry with 3 hours comes before one with 24. Entries with equal hours
    /// compare as 0 even if their ids differ.
    /// </summary>
    public int CompareTo(PremiumPromoCheckpointConfig other) =>
        HoursFromExpiration.CompareTo(other.HoursFromExpiration);
}
