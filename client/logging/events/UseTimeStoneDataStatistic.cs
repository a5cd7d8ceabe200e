namespace Korvo.Logging;

/// <summary>The values of the analytics event for a time stone that speeds up a craft or a merge.</summary>
public sealed class UseTimeStoneDataStatistic
{
    public enum Type
    {
        Craft = 0,
        Merge = 1,
    }

    public string TimeStoneTemplateId;
    public string TargetItemTemplateId;
    public string TargetItemRarity;
    public int BoostTimeSec;
    public int SpareTimeSec;
    public Type CraftType;
}
