namespace Korvo.Logging;

/// <summary>What analytics learns when a time stone speeds up a craft or a merge.</summary>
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
