namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How money, materials and tokens look and sound.</summary>
public sealed class CurrenciesConfig
{
    public List<CurrencyConfig> Currencies = [];

    public bool TryGetCurrency(string id, out CurrencyConfig config)
    {
        config = Currencies.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>The look of one currency.</summary>
public sealed class CurrencyConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public bool IsNeedHideLevel;
    public ContentReference Icon;
    public ContentReference IconSmall;
    public EventReference CollectSoundEvent;
    public EventReference EndCollectSoundEvent;
}
