namespace Korvo.Game.DTO;

/// <summary>How a characteristic is named, sorted, formatted and compared.</summary>
public sealed class CharacteristicDto
{
    public string Id;
    public string Name;
    public string Description;
    public string Icon;
    public string DisplayFormatKey;
    public UpgradeDirection UpgradeDirection;
    public int SortOrder;
    public bool IsHidden;
    public float DefaultValue;

    /// <summary>The ids of the characteristics from which the client computes this one, separated by ";".</summary>
    public string DependsOnCharacteristics;
    public bool IsCanBeReplacedByLabel;

    public bool IsDependent => !string.IsNullOrEmpty(DependsOnCharacteristics);
}

/// <summary>Whether lower or higher values of a characteristic are better.</summary>
public enum UpgradeDirection
{
    LowerBetter,
    HighestBetter,
}
