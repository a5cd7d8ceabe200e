/*
 * Finds the texts, icons and sounds of a currency by VisualId; materials and tokens share the same
 * list, so their ids must differ from those of currencies.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The texts, icons and sounds of currencies, which include materials and tokens.</summary>
public sealed class CurrenciesConfig
{
    public List<CurrencyConfig> Currencies = [];

    /// <summary>
    /// The search stops at the first match; without one, config is null and the result is false.
    /// </summary>
    public bool TryGetCurrency(string id, out CurrencyConfig config)
    {
        config = Currencies.Find(x => x.VisualId == id);
        return config != null;
    }
}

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
