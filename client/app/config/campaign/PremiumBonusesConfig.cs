namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The descriptions of what premium accounts and rubies offer.</summary>
public sealed class PremiumBonusesConfig
{
    public PremiumBonusItemsConfig Bonuses = new();
    public PremiumBonusItemsConfig SuperPremiumBonuses = new();
    public PremiumBonusItemsConfig RubiesBonuses = new();
}

/// <summary>The large descriptions, and the small ones below them.</summary>
public sealed class PremiumBonusItemsConfig : ConfigEntry
{
    public List<PremiumBonusItemConfig> MajorBonuses = [];
    public List<PremiumBonusItemConfig> OtherBonuses = [];
}

public sealed class PremiumBonusItemConfig : ConfigEntry
{
    public string Id;
    public ContentReference Icon;
    public string HeaderKey;
    public string DescriptionKey;
}
