/*
 * Finds an investment's name and icon by id and reports a miss through the return value. The
 * search follows the stored order of the list, not SortOrder.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The names and icons of clan investments.</summary>
public sealed class InvestmentsVisualConfig
{
    public List<InvestmentVisualConfig> Investments = [];

    public bool TryGetInvestment(string id, out InvestmentVisualConfig config)
    {
        config = Investments.Find(x => x.Id == id);
        return config != null;
    }
}

public sealed class InvestmentVisualConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public int SortOrder;
    public ContentReference Icon;
}
