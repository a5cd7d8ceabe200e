namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How the investments of a clan look.</summary>
public sealed class InvestmentsVisualConfig
{
    public List<InvestmentVisualConfig> Investments = [];

    public bool TryGetInvestment(string id, out InvestmentVisualConfig config)
    {
        config = Investments.Find(x => x.Id == id);
        return config != null;
    }
}

/// <summary>The look of one investment.</summary>
public sealed class InvestmentVisualConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public int SortOrder;
    public ContentReference Icon;
}
