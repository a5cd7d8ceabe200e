namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>What premium accounts and rubies are said to give.</summary>
public sealed class PremiumBonusesConfig
{
    public PremiumBonusItemsConfig Bonuses = new();
    public PremiumBonusItemsConfig SuperPremiumBonuses = new();
    public PremiumBonusItemsConfig RubiesBonuses = new();
}

/// <summary>Bonuses told large and bonuses told small.</summary>
public sealed class PremiumBonusItemsConfig : ConfigEntry
{
    public List<PremiumBonusItemConfig> MajorBonuses = [];
    public List<PremiumBonusItemConfig> OtherBonuses = [];
}

/// <summary>One bonus.</summary>
public sealed class PremiumBonusItemConfig : ConfigEntry
{
    public string Id;
    public ContentReference Icon;
    public string HeaderKey;
    public string DescriptionKey;
}
