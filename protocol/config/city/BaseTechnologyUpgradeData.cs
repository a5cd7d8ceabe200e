namespace Korvo.Game.DTO;

/// <summary>An improvement by one level of a technology, as the research screens show it.</summary>
[Discriminator(nameof(UpgradeType))]
public class BaseTechnologyUpgradeData
{
    public TechnologyUpgradeType UpgradeType;
}

/// <summary>The type of the record for an improvement.</summary>
public enum TechnologyUpgradeType
{
    Simple,
    Stat,
}

/// <summary>An improvement that is shown as an icon or a text.</summary>
[Variant(TechnologyUpgradeType.Simple)]
public sealed class SimpleUpgradeData : BaseTechnologyUpgradeData
{
    public string Name;
    public string Description;
    public string Icon;

    public bool IsTextMode => string.IsNullOrEmpty(Icon);
    public bool IsNeedShowDescription => !string.IsNullOrEmpty(Description);
}

/// <summary>An improvement that is shown as a list of characteristics.</summary>
[Variant(TechnologyUpgradeType.Stat)]
public sealed class CharacteristicUpgradesData : BaseTechnologyUpgradeData
{
    public List<CharacteristicData> Characteristics = [];

    public CharacteristicUpgradesData() => UpgradeType = TechnologyUpgradeType.Stat;
}

/// <summary>One line of a list of characteristics.</summary>
public sealed class CharacteristicData
{
    public string Name;
    public string Icon;
    public string Value;
    public string ValueIcon;
    public string DisplayFormat;
    public float Indent = 60;
    public bool HideValue;

    public Vector2 SizeForIndent => new(0, Indent);
}
